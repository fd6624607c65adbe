import { dayDmy, toIsoDay } from '@core/days/days';
import { Estado, Opcion } from '@core/names/words';

export type EstadoProceso = 'apertura' | 'citado' | 'descargos' | 'decision' | 'recurso' | 'cerrado' | 'archivado' | 'anulado';
export type Gravedad = 'leve' | 'grave' | 'gravisima';

/** A row of the list. */
export interface FilaProceso {
  _id: string;
  consecutivo: string;
  created_at: string;
  nombre: string;
  cedula: string;
  cargo: string;
  hechos: string;
  /** Of the defence hearing. */
  fecha_diligencia?: string | null;
  estado: EstadoProceso;
  estado_nombre: string;
  resultado?: string;
}

/** A rule that the worker is said to have broken. */
export interface FaltaImputada {
  codigo?: string | null;
  /** Article of the rule. */
  norma?: string | null;
  descripcion?: string;
  gravedad: Gravedad;
}

/** The stages, each stored by itself. Days are YYYY-MM-DD. */
export interface EtapasProceso {
  cargos: {
    fecha_hechos?: string | null;
    fecha_conocimiento?: string | null;
    hechos?: string;
    faltas: FaltaImputada[];
    sancion_posible?: string;
  };
  citacion: {
    fecha_notificacion?: string | null;
    fecha_diligencia?: string | null;
    /** HH:MM */
    hora?: string | null;
    modalidad?: 'presencial' | 'virtual';
    lugar?: string;
    dirige?: string;
    /** Proof that the worker was called: the backend's, whatever a save brings along. */
    recibida_at?: string | null;
    recibida_medio?: string | null;
  };
  descargos: {
    fecha?: string | null;
    acompanantes?: string;
    asistio?: boolean;
    renuncia_termino?: boolean;
    acta?: string;
  };
  decision: {
    resultado?: string | null;
    fecha?: string | null;
    fecha_notificacion?: string | null;
    dias?: string | null;
    inicio?: string | null;
    motivacion?: string;
  };
  recurso: {
    fecha?: string | null;
    /** Empty: not answered yet. */
    resultado?: 'confirma' | 'revoca' | 'modifica' | null;
    fecha_resolucion?: string | null;
    nuevo_resultado?: string | null;
    nuevos_dias?: string | null;
    argumentos?: string;
    motivacion?: string;
  };
}

export type EtapaProceso = keyof EtapasProceso;

export interface PruebaProceso {
  _id: string;
  nombre: string;
  url: string;
  aportada_por: 'empresa' | 'trabajador';
  fecha: string;
}

/** As it is stored: the charges lie beside the other stages' objects. */
export interface ProcesoDisciplinario extends Partial<EtapasProceso['cargos']>, Partial<Omit<EtapasProceso, 'cargos'>> {
  _id: string;
  consecutivo?: string;
  estado: EstadoProceso;
  pruebas?: PruebaProceso[];
  historial?: { texto: string; fecha: string; autor: string }[];
}

export type DocumentoProceso = 'citacion' | 'acta' | 'decision' | 'recurso';

export interface PlazosProceso {
  /** Days between learning of the facts and opening the process. */
  inmediatez_dias?: number | null;
  inmediatez_referencia: number;
  dias_descargos: number;
  diligencia_desde?: string | null;
  suspension_max: number;
  recurso_hasta?: string | null;
  dias_recurso: number;
}

/** A process with what the backend works out of it. */
export interface VistaProceso {
  proceso: ProcesoDisciplinario;
  estado_nombre: string;
  empleado: { nombre: string; cedula: string; cargo: string; puesto?: string | null };
  pasos: { clave: string; nombre: string; ok: boolean }[];
  plazos: PlazosProceso;
  /** How often the worker has broken each charged rule by now. */
  faltas_info: { codigo: string; vez: number; sancion?: string | null }[];
  docs: Partial<Record<DocumentoProceso, boolean>>;
  /** What can be decided, key by key. */
  resultados: Record<string, string>;
}

export interface CierreProceso {
  requiere_retiro?: boolean;
  retiro_aviso?: string;
  retiro_id?: string;
  ausencia_id?: string;
}

const COLORES = {
  apertura: 'info',
  citado: 'warn',
  descargos: 'warn',
  decision: 'info',
  recurso: 'danger',
  cerrado: 'success',
  archivado: 'secondary',
  anulado: 'contrast',
} as const satisfies Record<EstadoProceso, Estado['severity']>;

/** The words are the backend's, the colour is ours. */
export const marcaProceso = (estado: string, label: string): Estado => ({
  label,
  severity: Object.hasOwn(COLORES, estado) ? COLORES[estado as EstadoProceso] : 'secondary',
});

export const estaTerminado = (estado: string | undefined): boolean => ['cerrado', 'archivado', 'anulado'].includes(estado ?? '');

export const FILTRO_ESTADOS: readonly Opcion[] = [
  { label: 'Abiertos', value: 'abiertos' },
  { label: 'Todos', value: '' },
  { label: 'Cerrados', value: 'cerrado' },
  { label: 'Archivados', value: 'archivado' },
  { label: 'Anulados', value: 'anulado' },
];

export const GRAVEDADES = { leve: 'Leve', grave: 'Grave', gravisima: 'Gravísima' } as const satisfies Record<Gravedad, string>;
export const MODALIDADES = { presencial: 'Presencial', virtual: 'Virtual' } as const;
export const APORTES = { empresa: 'Aporta la empresa', trabajador: 'Aporta el trabajador' } as const;
export const RESPUESTAS = { confirma: 'Confirma la decisión', revoca: 'Revoca (archiva)', modifica: 'Modifica' } as const;

/** When and where the worker is heard: one value, of which nobody chooses a part. */
export const DILIGENCIA = [
  'fecha_diligencia',
  'hora',
  'modalidad',
  'lugar',
] as const satisfies readonly (keyof EtapasProceso['citacion'])[];

export const diligenciaEnPalabras = ({ fecha_diligencia, hora, modalidad, lugar }: EtapasProceso['citacion']): string =>
  [dayDmy(fecha_diligencia), hora, modalidad && MODALIDADES[modalidad], lugar].filter(Boolean).join(' · ');

/** A stage as its section edits it: with what a new one begins with, and days without an hour. */
export function etapaDe<Etapa extends EtapaProceso>(proceso: ProcesoDisciplinario, etapa: Etapa): EtapasProceso[Etapa] {
  const { hechos, fecha_hechos, fecha_conocimiento, sancion_posible, faltas, citacion, descargos } = proceso;
  const etapas: EtapasProceso = {
    cargos: { hechos: hechos ?? '', fecha_hechos, fecha_conocimiento, sancion_posible: sancion_posible ?? '', faltas: faltas ?? [] },
    citacion: { ...citacion, modalidad: citacion?.modalidad ?? 'presencial' },
    descargos: { ...descargos, asistio: descargos?.asistio ?? true },
    decision: { ...proceso.decision },
    recurso: { ...proceso.recurso },
  };
  const isDay = (name: string): boolean => name.startsWith('fecha') || name === 'inicio';
  const campos = Object.entries(etapas[etapa]).map(([name, value]: [string, unknown]) => [
    name,
    isDay(name) ? toIsoDay(value) || null : value,
  ]);
  return Object.fromEntries(campos) as EtapasProceso[Etapa];
}

/** A suspension lasts whole days. Hidden days count for nothing. */
export function sonDiasEnteros({ decision, recurso }: Partial<EtapasProceso>): boolean {
  const dias = [
    decision?.resultado === 'suspension' ? decision.dias : null,
    recurso?.resultado === 'modifica' && recurso.nuevo_resultado === 'suspension' ? recurso.nuevos_dias : null,
  ];
  return dias.every((typed) => /^\s*\d*\s*$/.test(typed ?? ''));
}

/** What the person learns when a process was closed: what follows from its decision. */
export function efectoDelCierre({ requiere_retiro, retiro_aviso, retiro_id, ausencia_id }: CierreProceso): string {
  if (!requiere_retiro) return ausencia_id ? 'Se registró la suspensión en Ausencias.' : '';
  if (retiro_aviso) return retiro_aviso;
  return retiro_id
    ? 'Quedó abierto el retiro del trabajador en el módulo de Retiros: revise la fecha y la carta.'
    : 'Inicie el retiro del trabajador en el módulo de Retiros.';
}
