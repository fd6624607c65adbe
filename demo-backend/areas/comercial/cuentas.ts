/*
 * Counts the figures of the commercial area from the stored records and changes none of them. The
 * small tests at the top decide what is open, overdue or of a given month, and the summaries below
 * build on them. Months follow Colombia's clock, while the rate of success and the reasons for
 * losing look back over the last 365 days. The results depend on the current time, so the same
 * records can give other figures tomorrow.
 */
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { MetasMes } from '@pages/comercial/estrategia';
import { Actividad, estaCerrada, FechaClave, GANADA, PERDIDA, ResumenEmbudo } from '@pages/comercial/oportunidad';
import type { OportunidadGuardada } from '../../company/comercial';
import type { Company } from '../../company/company';
import { sum } from '../../core/sum';
import { ETAPAS, MOTIVOS_PERDIDA } from './catalogos';

/* Board, goals, campaigns, agenda and the manager's page show the same figures: they are counted here. */

const DAY_MS = 86_400_000;
/**
 * A sliding window of 365 days, not a calendar year.
 */
const YEAR_MS = 365 * DAY_MS;

/**
 * An opportunity without a value counts as 0 instead of spoiling the sum.
 */
export const valorDe = (oportunidades: readonly OportunidadGuardada[]): number =>
  sum(oportunidades, ({ valor_mensual }) => valor_mensual ?? 0);

export const estaAbierta = ({ etapa }: OportunidadGuardada): boolean => !estaCerrada(etapa);

/** The instant at which it was won or lost. */
export const cerradaEn = ({ ganada_at, perdida_at }: OportunidadGuardada): string => ganada_at ?? perdida_at ?? '';

/** A month (YYYY-MM) by Colombia's clock. */
export const esDelMes = (instant: string | null | undefined, mes: string): boolean =>
  !!instant && monthInColombia(Date.parse(instant)) === mes;

/**
 * An empty instant parses to NaN, and no comparison with NaN holds, so a closed opportunity
 * without a date is left out.
 */
const esDelAnio = (instant: string): boolean => Date.now() - Date.parse(instant) < YEAR_MS;

/**
 * Compared by the instant and not by the day: an activity of this morning is overdue by the
 * afternoon. One that is done or has no date never is.
 */
export const estaVencida = ({ realizada, fecha }: Actividad): boolean => !realizada && !!fecha && Date.parse(fecha) < Date.now();

/** Days from today to a day. */
export const diasHasta = (dia: string): number => Math.round((Date.parse(dia.slice(0, 10)) - Date.parse(todayInColombia())) / DAY_MS);

/**
 * Both lists come from the caller, who thereby decides whose funnel is counted.
 */
export function resumenEmbudo(oportunidades: readonly OportunidadGuardada[], actividades: readonly Actividad[]): ResumenEmbudo {
  const abiertas = oportunidades.filter(estaAbierta);
  // The stage is checked along with the date, so an opportunity that has a winning date but isn't
  // won doesn't count.
  const ganadasMes = oportunidades.filter(({ etapa, ganada_at }) => etapa === GANADA && esDelMes(ganada_at, monthInColombia()));
  const cerradas = oportunidades.filter((one) => !estaAbierta(one) && esDelAnio(cerradaEn(one)));
  const ganadas = cerradas.filter(({ etapa }) => etapa === GANADA).length;
  // Used to skip overdue activities of opportunities that are closed or not in the given list.
  const ids = new Set(abiertas.map(({ _id }) => _id));
  // The rate of success is a whole percentage: 3 won of 7 closed gives 42.86, shown as 43. With
  // nothing closed it is null, which differs from a rate of 0. An overdue activity tied to no
  // opportunity is counted too.
  return {
    abiertas: abiertas.length,
    valor_embudo: valorDe(abiertas),
    ganadas_mes: ganadasMes.length,
    valor_ganado_mes: valorDe(ganadasMes),
    tasa_exito: cerradas.length ? Math.round((ganadas * 100) / cerradas.length) : null,
    actividades_vencidas: actividades.filter((one) => estaVencida(one) && (!one.oportunidad_id || ids.has(one.oportunidad_id))).length,
  };
}

/** The commercial block of the manager's page. */
export function resumenGerente({ oportunidades }: Company): { abiertas: number; valor_mensual: number; acciones_vencidas: number } {
  // An action due today has 0 days left and isn't late yet; it is from tomorrow on. Here
  // opportunities are counted by their next action, not activities.
  const abiertas = oportunidades.filter(estaAbierta);
  return {
    abiertas: abiertas.length,
    valor_mensual: valorDe(abiertas),
    acciones_vencidas: abiertas.filter(({ proxima_fecha }) => !!proxima_fecha && diasHasta(proxima_fecha) < 0).length,
  };
}

/** What a month has brought, and the open funnel. */
export function logrosDe(company: Company, mes: string): Omit<MetasMes, 'meta'> {
  const { oportunidades, actividades, cotizaciones, llamadasProspectos } = company;
  // A finished activity belongs to the month of its own date, whenever it was marked as done.
  const hechas = actividades.filter(({ realizada, fecha }) => !!realizada && esDelMes(fecha, mes));
  const ganadas = oportunidades.filter(({ etapa, ganada_at }) => etapa === GANADA && esDelMes(ganada_at, mes));
  // The funnel is the one of now, even when `mes` is a past month: only the achievements depend on
  // the month.
  const abiertas = oportunidades.filter(estaAbierta);
  // Calls add up two sources: activities of that type and the calls made to prospects. Meetings
  // count as visits. Quotations go by the instant of sending, so one that is sent again a month
  // later moves to that month.
  return {
    logro: {
      llamadas:
        hechas.filter(({ tipo }) => tipo === 'llamada').length + llamadasProspectos.filter(({ fecha }) => esDelMes(fecha, mes)).length,
      visitas: hechas.filter(({ tipo }) => tipo === 'visita' || tipo === 'reunion').length,
      cotizaciones: cotizaciones.filter(({ enviada_at }) => esDelMes(enviada_at, mes)).length,
      contratos: ganadas.length,
      valor: valorDe(ganadas),
    },
    embudo: Object.entries(ETAPAS)
      .filter(([etapa]) => !estaCerrada(etapa))
      .map(([etapa, nombre]) => {
        // A stage without opportunities stays in the list with 0, so the funnel has the same steps
        // each time.
        const suyas = abiertas.filter((one) => one.etapa === etapa);
        return { etapa, nombre, n: suyas.length, valor: valorDe(suyas) };
      }),
  };
}

/** What has come of a campaign. */
export function cuentasDeCampana(id: string, { oportunidades }: Company) {
  // Counts over all time. The value is that of the won ones alone, and those still open are the
  // total less won and lost.
  const suyas = oportunidades.filter(({ campana_id }) => campana_id === id);
  const ganadas = suyas.filter(({ etapa }) => etapa === GANADA);
  return {
    oportunidades: suyas.length,
    ganadas: ganadas.length,
    perdidas: suyas.filter(({ etapa }) => etapa === PERDIDA).length,
    valor: valorDe(ganadas),
  };
}

/** So long a date stays on the agenda after it has passed, and so early it comes there. */
const [PASADOS, PROXIMOS] = [-60, 120];

/** The dates of opportunities that nobody should miss, the nearest first. */
export function fechasClave(oportunidades: readonly OportunidadGuardada[]): FechaClave[] {
  // An open opportunity can give up to three entries and a closed one a single entry. They are
  // sorted by days left, so the longest overdue come first.
  return oportunidades
    .flatMap((one) => {
      const proveedor = one.proveedor_actual ? `Hoy con ${one.proveedor_actual}` : 'Sin proveedor conocido';
      const fechas: [string, string | null | undefined, string][] = estaAbierta(one)
        ? [
            ['Próxima acción', one.proxima_fecha, one.proxima_accion ?? 'Sin acción escrita'],
            ['Vence su contrato actual', one.vence_contrato_actual, proveedor],
            ['Recibe ofertas desde', one.recibe_ofertas_desde, proveedor],
          ]
        : [['Volver a presentarse', one.volver_presentar, one.motivo_perdida ?? 'Oportunidad perdida']];
      return fechas.flatMap(([nombre, fecha, detalle]): FechaClave[] => {
        if (!fecha) return [];
        // Both days are read as midnight UTC, so the difference is in whole days: on 2027-03-07,
        // the day 2027-03-10 gives 3.
        const dias = diasHasta(fecha);
        // Both limits are included: a date 60 days past or 120 days ahead is still shown.
        if (dias < PASADOS || dias > PROXIMOS) return [];
        // Due soon runs from today to `aviso_dias`, or 30 days if none is set: 30 is in and 31 is
        // not. A past date is marked as overdue instead, so the two marks exclude each other.
        const en_aviso = dias >= 0 && dias <= (one.aviso_dias ?? 30);
        return [
          {
            id: one._id,
            empresa: one.empresa,
            nombre,
            fecha,
            dias,
            vencida: dias < 0,
            en_aviso,
            detalle,
            responsable: one.responsable_nombre,
          },
        ];
      });
    })
    .sort((a, b) => (a.dias ?? 0) - (b.dias ?? 0));
}

export function motivosDePerdida(oportunidades: readonly OportunidadGuardada[]): { nombre: string; n: number; valor: number }[] {
  // Counted by the day of closing, not by the day on which the opportunity was created.
  const perdidas = oportunidades.filter((one) => one.etapa === PERDIDA && esDelAnio(cerradaEn(one)));
  // Goes through the catalogue, so a loss whose type isn't listed there appears in no row. Reasons
  // that nobody gave are dropped, and equal counts keep the order of the catalogue.
  return Object.entries(MOTIVOS_PERDIDA)
    .map(([tipo, nombre]) => {
      const suyas = perdidas.filter(({ motivo_perdida_tipo }) => motivo_perdida_tipo === tipo);
      return { nombre, n: suyas.length, valor: valorDe(suyas) };
    })
    .filter(({ n }) => n > 0)
    .sort((a, b) => b.n - a.n);
}
