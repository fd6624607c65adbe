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

/** The company today, as its manager reads it. A block that the person may not see, or that nobody counts yet, is missing. */
export interface ResumenGerente {
  actualizado: string;
  personal?: { activos: number; ingresos_mes: number; retiros_mes: number };
  puestos?: number;
  turnos?: { sin_cubrir_hoy: number; sin_cubrir_7d: number };
  ausencias?: { hoy: number; por_tipo?: { incapacidad?: number | null; vacaciones?: number | null }; solicitudes_pendientes: number };
  novedades?: { ultimas_24h: number; graves?: NovedadGrave[] };
  casos?: { abiertos: number; vencidos: number; criticos: number };
  escoltas?: { en_curso: number; alarmas: number; hoy: number };
  cursos?: { vencidos: number; vencen_30d: number };
  facturacion?: { facturado_mes: number; facturas_mes: number; cartera: number; cartera_vencida: number; facturas_vencidas: number };
  comercial?: { abiertas: number; valor_mensual: number; acciones_vencidas: number };
  licitaciones?: { por_cerrar: LicitacionPorCerrar[] };
  contratos?: { por_vencer: { puesto?: string | null; vence?: string | null }[] };
}

/** A figure, a word on it, and the screen where that work is done. */
export interface TarjetaGerente {
  label: string;
  figure: string | number;
  detail?: string;
  /** Red asks for something now. */
  mark?: 'rojo' | 'verde' | '' | false;
  path?: string;
}

const rojo = (cuantos: number): 'rojo' | '' => (cuantos ? 'rojo' : '');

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
  const { incapacidad, vacaciones } = ausencias?.por_tipo ?? {};
  const graves = novedades?.graves?.length ?? 0;
  const tarjetas: (TarjetaGerente | false | undefined)[] = [
    personal && {
      ...{ label: 'Personal activo', figure: personal.activos, path: '/empleados' },
      detail: `+${personal.ingresos_mes} ingresos · −${personal.retiros_mes} retiros en el mes`,
    },
    typeof puestos === 'number' && { label: 'Puestos activos', figure: puestos, path: '/unidades-negocio' },
    turnos && {
      ...{ label: 'Turnos sin cubrir hoy', figure: turnos.sin_cubrir_hoy, path: '/programacion' },
      ...{ detail: `${turnos.sin_cubrir_7d} en los próximos 7 días`, mark: rojo(turnos.sin_cubrir_hoy) },
    },
    ausencias && {
      ...{ label: 'Ausentes hoy', figure: ausencias.hoy, path: '/ausencias' },
      detail: `${incapacidad ?? 0} incapacitados · ${vacaciones ?? 0} en vacaciones · ${ausencias.solicitudes_pendientes} solicitudes`,
    },
    novedades && {
      ...{ label: 'Novedades 24 h', figure: novedades.ultimas_24h, path: '/novedades' },
      ...{ detail: `${graves} graves`, mark: rojo(graves) },
    },
    casos && {
      ...{ label: 'Casos abiertos', figure: casos.abiertos, path: '/operacion' },
      ...{ detail: `${casos.vencidos} vencidos · ${casos.criticos} alta o crítica`, mark: rojo(casos.vencidos) },
    },
    escoltas && {
      ...{ label: 'Escoltas en ruta', figure: escoltas.en_curso, path: '/escoltas' },
      ...{ detail: `${escoltas.alarmas} alarmas · ${escoltas.hoy} programados hoy`, mark: rojo(escoltas.alarmas) },
    },
    cursos && {
      ...{ label: 'Cursos vencidos', figure: cursos.vencidos },
      ...{ detail: `${cursos.vencen_30d} vencen en 30 días`, mark: rojo(cursos.vencidos) },
    },
  ];
  return tarjetas.filter((tarjeta) => !!tarjeta);
}

export function negocio({ facturacion, comercial }: ResumenGerente): TarjetaGerente[] {
  const tarjetas: (TarjetaGerente | undefined)[] = [
    facturacion && {
      ...{ label: 'Facturado en el mes', figure: pesos(facturacion.facturado_mes), path: '/facturacion' },
      ...{ detail: `${facturacion.facturas_mes} facturas`, mark: 'verde' },
    },
    facturacion && {
      ...{ label: 'Cartera', figure: pesos(facturacion.cartera), path: '/facturacion' },
      detail: `${pesos(facturacion.cartera_vencida)} vencida · ${facturacion.facturas_vencidas} facturas`,
      mark: rojo(facturacion.cartera_vencida),
    },
    comercial && {
      ...{ label: 'Oportunidades abiertas', figure: comercial.abiertas, path: '/comercial/embudo' },
      detail: `${pesos(comercial.valor_mensual)}/mes · ${comercial.acciones_vencidas} con la acción vencida`,
    },
  ];
  return tarjetas.filter((tarjeta) => !!tarjeta);
}
