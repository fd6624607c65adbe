/*
 * Turns a typed quotation and a set of rates into prices, costs and margins. simular leads:
 * servicioDe reads each item into numbers or refuses it, costs common to all services are added
 * up, and then each service gets its share, its price and its margin. All items must be read
 * before the first is priced, since the share depends on the total of people. Amounts are rounded
 * line by line and totals add the rounded figures, so a printed quotation adds up. Nothing is kept
 * between calls.
 */
import { CotizacionForm, ItemCotizacion, MODALIDADES, ResultadoItem, SimulacionCotizacion, SIN_TARIFA } from '@pages/comercial/cotizacion';
import type { LineaDotacion, LineaGasto, LineaSupervisor, LineaVariable, ParametrosComerciales } from '@pages/comercial/estrategia';
import { refuse } from '../core/refusal';
import { sum } from '../core/sum';
import { Read, readNumber, readOptional } from '../core/typed';

/*
 * What a quotation comes to: the one place where prices are made, for what the screen shows while somebody types,
 * for what is stored, printed and billed.
 */

export type Parametros = Read<ParametrosComerciales>;

/** A row of the template, all of it filled. */
export type Linea<Fila> = Required<Read<Fila>>;

export interface Plantilla {
  /**
   * Pay per person, used where an item states none.
   */
  devengado: number;
  /**
   * Rotation for round-the-clock posts that name none. It has to be a key of ROTACIONES, or those
   * services are refused.
   */
  esquema: string;
  dotacion: Linea<LineaDotacion>[];
  gastos: Linea<LineaGasto>[];
  variables: Linea<LineaVariable>[];
  supervisores: Linea<LineaSupervisor>[];
}

/** The rates and costs of a time. A quotation that was sent keeps those that it was priced with. */
export interface Tarifas {
  _id: string;
  parametros: Parametros;
  plantilla: Plantilla;
}

/**
 * The sector under SIN_TARIFA has no regulated minimum and is priced from costs, whatever
 * modalidad the form carries.
 */
export const SECTORES = {
  general: 'Comercial, industrial y oficial',
  residencial_456: 'Residencial estratos 4, 5 y 6',
  [SIN_TARIFA]: 'Residencial estratos 1, 2 y 3',
} as const;

export const TIPOS = { vigilancia: 'Vigilancia fija', movil: 'Vigilancia móvil', escolta: 'Escolta a personas' } as const;
export const MEDIOS = { sin_arma: 'Sin arma', con_arma: 'Con arma', canino: 'Con canino' } as const;
export const DIAS = {
  LD: 'Lunes a domingo',
  LS: 'Lunes a sábado',
  LV: 'Lunes a viernes',
  FS: 'Sábados, domingos y festivos',
} as const;

/** Days in a month. */
const DIAS_MES: Readonly<Record<keyof typeof DIAS, number>> = { LD: 30.42, LS: 26.07, LV: 21.73, FS: 10.1 };

/** People that a 24-hour post takes. */
export const ROTACIONES: Readonly<Record<string, number>> = {
  '2x2x2 con relevante': 4,
  '4x2 (12 horas)': 3.8,
  '6x1 (8 horas)': 4.2,
};

/** Hours that a person works in a month, where there is no rotation. */
const HORAS_PERSONA = 190;
/** Night is from 19:00 to 6:00. */
const [NOCHE_DESDE, NOCHE_HASTA, RECARGO_NOCTURNO] = [19, 6, 0.35];
/**
 * A full day in daytime hours: 24 plus 35 percent more for the 11 hours from 19 to 6, which is
 * 27.85.
 */
const PESO_24H = 24 + 11 * RECARGO_NOCTURNO;

const PRESTACIONES_PCT = 21.83;
const SENA_ICBF_PCT = 5;
/**
 * By risk level, with level 1 at index 0.
 */
const ARL_PCT: readonly number[] = [0.522, 1.044, 2.436, 4.35, 6.96];

/**
 * One decimal: 1 of 3 gives 33.3. A whole of 0 gives 0 and not NaN, which keeps an empty quotation
 * readable.
 */
const percent = (part: number, whole: number): number => (whole ? Math.round((part * 1000) / whole) / 10 : 0);
/**
 * Own keys only, so a typed "toString" doesn't pass as an entry of the table.
 */
const isKey = <Table extends object>(table: Table, key: unknown): key is keyof Table & string =>
  typeof key === 'string' && Object.hasOwn(table, key);

interface Servicio {
  descripcion: string;
  tipo: keyof typeof TIPOS;
  medio: keyof typeof MEDIOS;
  dias: keyof typeof DIAS;
  horas: number;
  inicio: number;
  /**
   * Set only for 24 hours from Monday to Sunday; other services count people by hours.
   */
  rotacion: string | null;
  /** Of one service. */
  personas: number;
  /**
   * May be a fraction, such as 1.5 services.
   */
  cantidad: number;
  /**
   * Null where nobody typed a price, which leaves the choice to simular.
   */
  valor: number | null;
  devengado: number;
}

/** A service as it was typed, or a sentence on why it has no price. */
function servicioDe(item: ItemCotizacion, index: number, { plantilla }: Tarifas): Servicio {
  const donde = `Servicio ${index + 1}`;
  const { tipo, medio, dias } = item;
  if (!isKey(TIPOS, tipo) || !isKey(MEDIOS, medio) || !isKey(DIAS, dias)) {
    throw refuse(422, `${donde}: escoja el servicio, el medio y los días.`, { code: 'bad_service' });
  }
  const horas = readNumber(item.horas, `${donde}, horas al día`, { min: 1, max: 24 });
  const rotacion = horas === 24 && dias === 'LD' ? item.esquema || plantilla.esquema : null;
  // Without a rotation, 12 hours from Monday to Saturday are 12 × 26.07 / 190, about 1.65 people.
  const gente = rotacion === null ? (horas * DIAS_MES[dias]) / HORAS_PERSONA : ROTACIONES[rotacion];
  // Only a rotation missing from the table gets here: hours are at least 1, so the other formula
  // can't give 0.
  if (!gente) {
    throw refuse(422, `${donde}: la rotación «${rotacion ?? ''}» ya no existe. Escoja otra.`, { code: 'bad_service' });
  }
  const cantidad = readNumber(item.cantidad, `${donde}, cantidad de servicios`);
  // simular divides by the quantity and by the total of people, so zero has to stop here.
  if (!cantidad) throw refuse(422, `${donde}: la cantidad tiene que ser mayor que cero.`, { code: 'bad_service' });
  // A 24-hour service starts at 0 whatever hour was typed, as the start changes neither its night
  // hours nor its text.
  return {
    descripcion: item.descripcion,
    tipo,
    medio,
    dias,
    horas,
    rotacion,
    cantidad,
    inicio: horas === 24 ? 0 : readNumber(item.hora_inicio, `${donde}, hora de inicio`, { max: 23 }),
    personas: gente,
    valor: readOptional(item.valor_unitario, `${donde}, valor mensual`),
    devengado: readOptional(item.devengado, `${donde}, devengado`) ?? plantilla.devengado,
  };
}

/** The regulated minimum for one service and month; 0 where none is set. */
function tarifaMinima({ tipo, medio, dias, horas, inicio }: Servicio, sector: string, parametros: Parametros): number {
  // Zero stands for "no minimum", and simular then falls back on a price from costs.
  if (sector === SIN_TARIFA || tipo === 'escolta') return 0;
  // Counts the hours that begin at night, wrapping past midnight: 12 hours from 18:00 give 11.
  // Part of an hour counts as a whole one.
  const nocturnas = Array.from({ length: Math.ceil(horas) }, (_, hour) => (inicio + hour) % 24).filter(
    (hour) => hour >= NOCHE_DESDE || hour < NOCHE_HASTA,
  ).length;
  // Share of a full post, 24 hours every day being 1. Twelve hours from 18:00 are (12 + 11 × 0.35)
  // / 27.85, about 0.57, and fewer days in the month lower it in proportion.
  const parte = ((horas + nocturnas * RECARGO_NOCTURNO) / PESO_24H) * (DIAS_MES[dias] / DIAS_MES.LD);
  const ays = {
    sin_arma: parametros.tarifa_ays_sin_arma,
    con_arma: parametros.tarifa_ays_con_arma,
    canino: parametros.tarifa_ays_canino,
  }[medio];
  // In residential strata 4 to 6 one surcharge replaces that of the medio, so arms or a dog don't
  // change the minimum.
  const recargo = sector === 'residencial_456' ? parametros.tarifa_ays_residencial : ays;
  return Math.round(parametros.smmlv * parametros.tarifa_decreto_factor * (1 + recargo / 100) * parte);
}

function detalleDe({ tipo, medio, dias, horas, inicio, rotacion }: Servicio): string {
  // The end may pass midnight: 18 + 12 = 30 is shown as 06:00.
  const reloj = (hour: number): string => `${String(Math.floor(hour) % 24).padStart(2, '0')}:00`;
  const horario = horas === 24 ? '24 horas' : `${String(horas).replace('.', ',')} horas, de ${reloj(inicio)} a ${reloj(inicio + horas)}`;
  return [TIPOS[tipo], MEDIOS[medio].toLowerCase(), horario, DIAS[dias].toLowerCase(), rotacion].filter(Boolean).join(' · ');
}

/** Percent of each peso of the price that goes to what is paid by percentages. */
const variablesDe = ({ variables }: Plantilla, aiu_pct: number, iva_pct: number): number => {
  /** What a peso of the price means for each thing of which a percentage is paid. */
  const porPeso = { valor: 1, aiu: aiu_pct / 100, total: 1 + (aiu_pct * iva_pct) / 10_000 };
  // With AIU at 10 and IVA at 19, a peso of price means 0.1 of AIU and 1.019 of total, so 1
  // percent paid on the total costs 1.019 percent of the price.
  return sum(variables, ({ pct, base }) => pct * porPeso[base]);
};

/** From rates that leave nothing of the price, no price can be worked out: they are refused before they are stored. */
export function exigirPosibles({ parametros, plantilla }: Pick<Tarifas, 'parametros' | 'plantilla'>): void {
  const { cotizacion_aiu, cotizacion_iva, costeo_margen_objetivo } = parametros;
  // The same limit as queda in simular, here with the default AIU and IVA of the rates.
  if (variablesDe(plantilla, cotizacion_aiu, cotizacion_iva) + costeo_margen_objetivo >= 100) throw sinPrecio();
}

const sinPrecio = () => refuse(422, 'El margen que se busca y los costos variables suman más que el precio.', { code: 'bad_margin' });

/** Prices, costs and margins of a quotation, as they are with these rates. What can't be priced is refused with a sentence. */
export function simular(form: Partial<CotizacionForm>, tarifas: Tarifas): SimulacionCotizacion {
  const { parametros, plantilla } = tarifas;
  const { sector } = form;
  if (!isKey(SECTORES, sector)) throw refuse(422, 'Escoja el tipo de cliente.', { code: 'bad_quotation' });
  // Overrides what the form says, since there is no decree price to choose in that sector.
  const modalidad = sector === SIN_TARIFA ? 'costeo' : form.modalidad;
  if (!isKey(MODALIDADES, modalidad)) throw refuse(422, 'Escoja cómo se cotiza.', { code: 'bad_quotation' });
  const aiu_pct = readOptional(form.aiu_pct, 'AIU', { max: 100 }) ?? 0;
  const iva_pct = readOptional(form.iva_pct, 'IVA', { max: 100 }) ?? 0;
  // Anything but a list counts as no services, and the answer is then a quotation of zeros.
  const servicios = (Array.isArray(form.items) ? form.items : []).map((item, index) => servicioDe(item, index, tarifas));

  const gente = sum(servicios, ({ personas, cantidad }) => personas * cantidad);
  // What each expense is multiplied by. "fijo" is 1 however many services there are, and 0 without
  // any, so an empty quotation costs nothing.
  const porBase = {
    personas: gente,
    servicios: sum(servicios, ({ cantidad }) => cantidad),
    armas: sum(servicios, ({ medio, cantidad }) => (medio === 'con_arma' ? cantidad : 0)),
    fijo: servicios.length ? 1 : 0,
  };
  // Treated as one more expense. It is monthly, so it goes in times 12 to match the division by 12
  // below.
  const seguro = { concepto: 'Seguro de vida', base: 'personas', factor: 1, valor_anual: parametros.seguro_vida_mensual * 12 } as const;
  const operacionales = [...plantilla.gastos, seguro].map(({ concepto, base, factor, valor_anual }) => {
    const cantidad = Math.round(porBase[base] * 100) / 100;
    // The quantity shown is rounded, but the money uses the exact one. An expense of 1,200,000 a
    // year per person, for 4 people, is 400,000 a month.
    return { concepto, base, factor, cantidad, valor_anual, mensual: Math.round((valor_anual * factor * porBase[base]) / 12) };
  });

  // Percent of payroll. The exemption takes out health and SENA_ICBF_PCT, and a risk level outside
  // the table adds nothing.
  const seguridadPct =
    parametros.aporte_pension_empresa +
    parametros.aporte_caja +
    (ARL_PCT[parametros.costeo_arl_nivel - 1] ?? 0) +
    (parametros.exonerado_aportes ? 0 : parametros.aporte_salud_empresa + SENA_ICBF_PCT);
  const cargas = 1 + (seguridadPct + PRESTACIONES_PCT) / 100;
  const supervisores = plantilla.supervisores.map(({ cargo, cantidad, salario }) => ({
    cargo,
    cantidad,
    salario,
    total: servicios.length ? Math.round(cantidad * salario * cargas) : 0,
  }));
  const compartido = sum(operacionales, ({ mensual }) => mensual) + sum(supervisores, ({ total }) => total);
  // Per person and month, from amounts for a year.
  const dotacionPersona = sum(plantilla.dotacion, ({ valor, cantidad }) => valor * cantidad) / 12;

  const variablesPct = variablesDe(plantilla, aiu_pct, iva_pct);
  // What is left of each peso for direct costs: with 10 percent variable and a margin of 15, it is
  // 0.75.
  const queda = 1 - (variablesPct + parametros.costeo_margen_objetivo) / 100;

  const partes = servicios.map((servicio) => {
    const personas = servicio.personas * servicio.cantidad;
    const nomina = Math.round(servicio.devengado * personas);
    const seguridad = Math.round((nomina * seguridadPct) / 100);
    const prestaciones = Math.round((nomina * PRESTACIONES_PCT) / 100);
    const dotacion = Math.round(dotacionPersona * personas);
    // By people: a service with 4 of 10 bears 40 percent of supervisors and expenses.
    const gastos = Math.round((compartido * personas) / gente);
    const directo = nomina + seguridad + prestaciones + dotacion + gastos;
    const decreto = tarifaMinima(servicio, sector, parametros);
    // A function, so that impossible percentages are refused only when a price has to be worked
    // out. A typed or regulated price goes through.
    const sugerido = (): number => {
      if (queda <= 0) throw sinPrecio();
      // Direct costs of 12,345,678 for one service, with 0.75 left, give 16,460,904 and so
      // 16,461,000. Rounding up keeps it from eating into the margin.
      return Math.ceil(directo / servicio.cantidad / queda / 1000) * 1000;
    };
    // A typed price wins, even 0, as ?? skips only null. Then comes the decree, where it applies
    // and isn't 0, and last the price from costs.
    const valor_unitario = servicio.valor ?? ((modalidad === 'decreto' && decreto) || sugerido());
    const valor_total = Math.round(valor_unitario * servicio.cantidad);
    // Depends on the price, so it can't be part of directo.
    const variables = Math.round((valor_total * variablesPct) / 100);
    const costo = directo + variables;
    // Here nomina includes social security and benefits, while the summary shows the three apart.
    const item: ResultadoItem = {
      descripcion: servicio.descripcion,
      detalle: detalleDe(servicio),
      decreto,
      valor_unitario,
      cantidad: servicio.cantidad,
      valor_total,
      costo: {
        personas: Math.round(personas * 10) / 10,
        costo,
        margen: percent(valor_total - costo, valor_total),
        nomina: nomina + seguridad + prestaciones,
        dotacion,
        gastos,
        variables,
        utilidad: valor_total - costo,
      },
    };
    return { item, nomina, seguridad, prestaciones, operacionales: dotacion + gastos, variables, costo };
  });

  const subtotal = sum(partes, ({ item }) => item.valor_total);
  // IVA is charged on the AIU part only: 10,000,000 at 10 and 19 percent gives a base of
  // 1,000,000, a tax of 190,000 and a total of 10,190,000.
  const base_iva = Math.round((subtotal * aiu_pct) / 100);
  const iva = Math.round((base_iva * iva_pct) / 100);
  const total = subtotal + iva;
  const total_costos = sum(partes, ({ costo }) => costo);
  // Measured against the price before IVA, which is no income of the company.
  const utilidad_bruta = subtotal - total_costos;
  // A loss pays no income tax, hence the floor at 0.
  const renta = Math.round((Math.max(0, utilidad_bruta) * parametros.costeo_renta_pct) / 100);
  // The same three bases as in variablesDe, now as amounts. Each concept is rounded on the whole
  // quotation, so their sum may differ by some pesos from the variables of the summary, which are
  // rounded by service.
  const bases = { valor: subtotal, aiu: base_iva, total };
  return {
    items: partes.map(({ item }) => item),
    subtotal,
    aiu_pct,
    base_iva,
    iva_pct,
    iva,
    total,
    resultado: {
      personas: Math.round(gente * 10) / 10,
      resumen: {
        valor: subtotal,
        base_aiu: base_iva,
        iva,
        total,
        nomina: sum(partes, ({ nomina }) => nomina),
        seguridad_social: sum(partes, ({ seguridad }) => seguridad),
        prestaciones: sum(partes, ({ prestaciones }) => prestaciones),
        operacionales: sum(partes, (parte) => parte.operacionales),
        variables: sum(partes, ({ variables }) => variables),
        variables_pct: Math.round(variablesPct * 100) / 100,
        total_costos,
        utilidad_bruta,
        margen_bruto: percent(utilidad_bruta, subtotal),
        renta_pct: parametros.costeo_renta_pct,
        renta,
        utilidad_neta: utilidad_bruta - renta,
        margen_neto: percent(utilidad_bruta - renta, subtotal),
        margen_objetivo: parametros.costeo_margen_objetivo,
      },
      operacionales,
      variables: plantilla.variables.map(({ concepto, base, pct }) => ({
        concepto,
        base,
        pct,
        valor_base: bases[base],
        monto: Math.round((bases[base] * pct) / 100),
      })),
      supervisores,
    },
  };
}
