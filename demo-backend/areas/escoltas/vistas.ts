/*
 * Turns stored escort orders into what the office and its board read. For the board, `contar`
 * works out the tracking and open alarms of an order once, and the counters, the alarm list and
 * the rows on the road all come from that single pass. `enOficina` replaces tokens with links and
 * also serves a single order by itself, while `enCamino` adds what the tracked line tells.
 */
import { todayInColombia } from '@core/days/colombia';
import { AlarmaTablero, enRuta, IndicadoresEscoltas, ServicioEscolta, TableroEscoltas } from '@pages/escoltas/servicio-escolta';
import type { Company } from '../../company/company';
import type { ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import { alDia } from './candidatos';
import { alarmasDe, porUrgencia, Seguimiento, seguimientoDe } from './alarmas';
import { conPasos, kmDe } from './recorrido';

type Ours = Pick<Demo, 'company' | 'link'>;

/** Whether the client's link leads anywhere at this moment. */
export const seSigue = ({ seguimiento }: ServicioGuardado, now = Date.now()): boolean =>
  !!seguimiento?.activo && Date.parse(seguimiento.vence_at) > now;

/** What no answer carries: spread in, since an order as the office reads it has no such field. */
const SIN_CLAVES = { token_calificacion: undefined };

/** An order as the office reads it: with links in place of their tokens. */
export function enOficina({ company, link }: Ours, servicio: ServicioGuardado): ServicioEscolta {
  // `seguimiento` is taken out of the spread because it holds the client's token, which goes out
  // only inside the link, and only while the link is active. Whatever `alDia` gives for an escort
  // wins over the stored fields of the same name.
  const { escoltas, seguimiento, ...fields } = servicio;
  const activo = seSigue(servicio);
  return {
    ...fields,
    ...SIN_CLAVES,
    escoltas: escoltas.map(({ token, ...escolta }) => ({
      ...escolta,
      ...alDia(company, escolta),
      enlace: link(`/escolta?t=${token}`),
    })),
    enlace_cliente: { activo },
    ...(activo && seguimiento ? { enlace_seguimiento: link(`/seguimiento?t=${seguimiento.token}`) } : {}),
  };
}

/** What is known of an order from the road. */
export const enCamino = (servicio: ServicioGuardado, { line, ultimo_reporte_at }: Seguimiento) => ({
  puntos: conPasos(servicio.puntos, line),
  km: kmDe(line.filter(({ at }) => at <= (servicio.primera_entrega_at ?? '9'))),
  ultima_pos: line.at(-1) ?? null,
  ultimo_reporte_at,
});

interface Contado {
  servicio: ServicioGuardado;
  seguimiento: Seguimiento;
  alarmas: AlarmaTablero[];
}

/**
 * Covers orders in every state, because the counters also need the scheduled and finished ones.
 */
function contar(company: Company): Contado[] {
  return company.serviciosEscolta.all().map((servicio) => {
    const seguimiento = seguimientoDe(company, servicio);
    const { _id: servicio_id, numero, cliente_nombre: cliente, vehiculo } = servicio;
    // Relieved escorts are left out, and copying just name and phone keeps their tokens out of the
    // alarm rows.
    const escoltas = servicio.escoltas.filter(({ relevado_at }) => !relevado_at).map(({ nombre, celular }) => ({ nombre, celular }));
    const abiertas = alarmasDe(company, servicio, seguimiento).filter(({ abierta }) => abierta);
    const alarmas = abiertas.map((alarma) => ({ ...alarma, servicio_id, numero, cliente, placa: vehiculo?.placa, escoltas }));
    return { servicio, seguimiento, alarmas };
  });
}

/**
 * Counts orders, not alarms: one order with two open alarms of the same type adds 1.
 */
function indicadores(contados: readonly Contado[]): IndicadoresEscoltas {
  const today = todayInColombia();
  // Both sides are days in Colombia, five hours behind UTC: 03:00Z on 2 March still belongs to 1
  // March. A missing moment is never today.
  const isToday = (at: string | null | undefined): boolean => !!at && todayInColombia(Date.parse(at)) === today;
  const count = (test: (contado: Contado) => boolean): number => contados.filter(test).length;
  const withAlarm = (wanted: string) => count(({ alarmas }) => alarmas.some(({ tipo }) => tipo === wanted));
  return {
    en_curso: count(({ servicio }) => enRuta(servicio.estado)),
    sin_posicion: withAlarm('sin_posicion'),
    sin_reporte: withAlarm('sin_reporte'),
    detenidos: count(({ servicio }) => servicio.estado === 'detenido'),
    por_aprobar: count(({ servicio }) => servicio.estado === 'por_aprobar'),
    programados: count(({ servicio }) => servicio.estado === 'programado' && isToday(servicio.salida_programada)),
    finalizados: count(({ servicio }) => servicio.estado === 'finalizado' && isToday(servicio.fin_at)),
  };
}

/** What is on the road, and what calls for somebody. */
export function tableroDe(demo: Ours): TableroEscoltas {
  const contados = contar(demo.company);
  // `flatMap` builds a new array, so the sort in place below leaves each order's own alarms in
  // their order.
  const alarmas = contados.flatMap((contado) => contado.alarmas);
  return {
    indicadores: indicadores(contados),
    alarmas: alarmas.sort(porUrgencia),
    activos: contados
      .filter(({ servicio }) => enRuta(servicio.estado))
      .map(({ servicio, seguimiento, alarmas: suyas }) => ({
        ...enOficina(demo, servicio),
        ...enCamino(servicio, seguimiento),
        con_alarma: suyas.length > 0,
      })),
  };
}
