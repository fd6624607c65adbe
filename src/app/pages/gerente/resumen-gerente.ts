/*
 * Describes the manager's summary and turns it into cards for the screen. Each block of the
 * summary is optional, and the two builders make cards only for blocks that are present, in the
 * order in which they are written. Inside a present block a missing number is tolerated: it counts
 * as 0 in the detail and is left to the page as a figure. The builders keep no state, so the same
 * summary gives the same cards.
 */
import { pesos } from '@core/names/words';

interface NovedadGrave {
  tipo?: string | null;
  puesto?: string | null;
  fecha?: string | null;
  texto?: string | null;
}

interface LicitacionPorCerrar {
  cierre?: string | null;
  entidad?: string | null;
  nombre?: string | null;
  /** "se_presenta" when the company takes part; anything else is still being studied. */
  estado?: string | null;
  valor?: number | null;
}

type Cifra = number | null | undefined;
/**
 * Makes each name optional and nullable: Cifras<'hoy'> is { hoy?: number | null }.
 */
type Cifras<Nombre extends string> = Partial<Record<Nombre, Cifra>>;

/** The company today, as its manager reads it. A block that the person may not see, or that nobody counts yet, is missing. */
export interface ResumenGerente {
  actualizado: string;
  personal?: Cifras<'activos' | 'ingresos_mes' | 'retiros_mes'>;
  /**
   * A bare number instead of a block, so 0 is a real answer and must not be taken for a missing
   * one.
   */
  puestos?: number;
  turnos?: Cifras<'sin_cubrir_hoy' | 'sin_cubrir_7d'>;
  ausencias?: Cifras<'hoy' | 'solicitudes_pendientes'> & { por_tipo?: Cifras<'incapacidad' | 'vacaciones'> | null };
  novedades?: Cifras<'ultimas_24h'> & { graves?: NovedadGrave[] | null };
  casos?: Cifras<'abiertos' | 'vencidos' | 'criticos'>;
  escoltas?: Cifras<'en_curso' | 'alarmas' | 'hoy'>;
  cursos?: Cifras<'vencidos' | 'vencen_30d'>;
  facturacion?: Cifras<'facturado_mes' | 'facturas_mes' | 'cartera' | 'cartera_vencida' | 'facturas_vencidas'>;
  comercial?: Cifras<'abiertas' | 'valor_mensual' | 'acciones_vencidas'>;
  licitaciones?: { por_cerrar?: LicitacionPorCerrar[] | null };
  /**
   * Neither builder reads this list; it makes no card, and the page shows its entries separately.
   */
  contratos?: { por_vencer?: { puesto?: string | null; vence?: string | null }[] | null };
}

/** A figure, a word on it, and the screen where that work is done. */
export interface TarjetaGerente {
  label: string;
  /**
   * A number is still to be grouped by the page; a string is shown as it stands.
   */
  figure: string | Cifra;
  detail?: string;
  /** Red asks for something now. */
  mark?: 'rojo' | 'verde' | '' | false;
  /**
   * Left out when the card leads nowhere, as with the courses.
   */
  path?: string;
}

/**
 * Zero, null and undefined all give no mark; 1 gives "rojo".
 */
const rojo = (cuantos: Cifra): 'rojo' | '' => (cuantos ? 'rojo' : '');
/** What nobody counted is none. */
const cuenta = (cuantos: Cifra): number => cuantos ?? 0;

/**
 * Each entry has the form `block && card`, so a missing block leaves undefined in the list and is
 * filtered out at the end. An empty block is truthy and still gives a card: `cursos: {}` has no
 * figure and the detail "0 vencen en 30 días".
 */
export function operacionHoy({
  personal,
  puestos,
  turnos,
  ausencias,
  novedades,
  casos,
  escoltas,
  cursos,
}: ResumenGerente): TarjetaGerente[] {
  // The fallback covers both a missing `ausencias` and a null `por_tipo`; destructuring either
  // directly would throw.
  const { incapacidad, vacaciones } = ausencias?.por_tipo ?? {};
  // Counted from the list, since no number is sent for it: three entries give "3 graves" and a red
  // mark, null or an empty list gives 0 and none.
  const graves = novedades?.graves?.length ?? 0;
  // `puestos` is tested by its type because `0 && card` would yield 0 and lose the card of a
  // company with no active posts.
  const tarjetas: (TarjetaGerente | false | undefined)[] = [
    personal && {
      label: 'Personal activo',
      figure: personal.activos,
      path: '/empleados',
      detail: `+${cuenta(personal.ingresos_mes)} ingresos · −${cuenta(personal.retiros_mes)} retiros en el mes`,
    },
    typeof puestos === 'number' && { label: 'Puestos activos', figure: puestos, path: '/unidades-negocio' },
    turnos && {
      label: 'Turnos sin cubrir hoy',
      figure: turnos.sin_cubrir_hoy,
      path: '/programacion',
      detail: `${cuenta(turnos.sin_cubrir_7d)} en los próximos 7 días`,
      mark: rojo(turnos.sin_cubrir_hoy),
    },
    ausencias && {
      label: 'Ausentes hoy',
      figure: ausencias.hoy,
      path: '/ausencias',
      detail: `${cuenta(incapacidad)} incapacitados · ${cuenta(vacaciones)} en vacaciones · ${cuenta(ausencias.solicitudes_pendientes)} solicitudes`,
    },
    novedades && {
      label: 'Novedades 24 h',
      figure: novedades.ultimas_24h,
      path: '/novedades',
      detail: `${graves} graves`,
      mark: rojo(graves),
    },
    casos && {
      label: 'Casos abiertos',
      figure: casos.abiertos,
      path: '/operacion',
      detail: `${cuenta(casos.vencidos)} vencidos · ${cuenta(casos.criticos)} alta o crítica`,
      mark: rojo(casos.vencidos),
    },
    escoltas && {
      label: 'Escoltas en ruta',
      figure: escoltas.en_curso,
      path: '/escoltas',
      detail: `${cuenta(escoltas.alarmas)} alarmas · ${cuenta(escoltas.hoy)} programados hoy`,
      mark: rojo(escoltas.alarmas),
    },
    cursos && {
      label: 'Cursos vencidos',
      figure: cursos.vencidos,
      detail: `${cuenta(cursos.vencen_30d)} vencen en 30 días`,
      mark: rojo(cursos.vencidos),
    },
  ];
  // TypeScript infers from `!!tarjeta` that what remains is a card, so no cast is needed.
  return tarjetas.filter((tarjeta) => !!tarjeta);
}

/**
 * Billing gives two cards or none. Amounts go through pesos() here, so the page receives them as
 * text: 1,500,000 becomes "$ 1.500.000". The month's billing is green whatever its amount, while
 * the receivables turn red by the overdue money, not by the number of overdue invoices.
 */
export function negocio({ facturacion, comercial }: ResumenGerente): TarjetaGerente[] {
  const tarjetas: (TarjetaGerente | undefined)[] = [
    facturacion && {
      label: 'Facturado en el mes',
      figure: pesos(facturacion.facturado_mes),
      path: '/facturacion',
      detail: `${cuenta(facturacion.facturas_mes)} facturas`,
      mark: 'verde',
    },
    facturacion && {
      label: 'Cartera',
      figure: pesos(facturacion.cartera),
      path: '/facturacion',
      detail: `${pesos(facturacion.cartera_vencida)} vencida · ${cuenta(facturacion.facturas_vencidas)} facturas`,
      mark: rojo(facturacion.cartera_vencida),
    },
    comercial && {
      label: 'Oportunidades abiertas',
      figure: comercial.abiertas,
      path: '/comercial/embudo',
      detail: `${pesos(comercial.valor_mensual)}/mes · ${cuenta(comercial.acciones_vencidas)} con la acción vencida`,
    },
  ];
  return tarjetas.filter((tarjeta) => !!tarjeta);
}
