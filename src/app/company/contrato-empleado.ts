import { dayOrInstant, toIsoDay } from '@core/days/days';
import { idOf, recordOf, Ref } from '@core/names/references';
import type { Opcion } from '@core/names/words';
import type { Cargo, CentroCosto } from './catalogos';
import type { Empleado } from './empleado';
import type { UnidadNegocio } from './unidad-negocio';

/** One period of employment ("vinculación"). Who comes back gets a new one; earlier ones stay as they were. */
export interface ContratoEmpleado {
  _id: string;
  cargo_id?: Ref<Cargo>;
  cargo_texto?: string | null;
  contrato_tipo?: string | null;
  fecha_ingreso: string;
  /** Without it the contract is the current one. */
  fecha_retiro?: string | null;
  motivo_retiro?: string | null;
  salario?: number | null;
  /** The sites of the period; the first is the main one. */
  un_ids?: Ref<UnidadNegocio>[];
  /** The main site alone, as older records have it. */
  un_id?: Ref<UnidadNegocio>;
  centro_costo_ciudad?: Ref<CentroCosto>;
  area_oficina?: string | null;
  observaciones?: string | null;
}

/** Offered, not required: people type others. The first one is stored without its accent. */
export const TIPOS_CONTRATO: readonly Opcion[] = [
  { label: 'Término Fijo Inferior a Un año', value: 'Termino Fijo Inferior a Un año' },
  ...['Término fijo', 'Indefinido', 'Obra labor', 'Aprendizaje', 'Prestación de servicios'].map((value) => ({ label: value, value })),
];

export const MOTIVOS_RETIRO: readonly Opcion[] = [
  { label: 'Renuncia', value: 'RENUNCIA' },
  { label: 'Terminación unilateral', value: 'TERMINACIÓN UNILATERAL' },
  { label: 'Terminación por justa causa', value: 'TERMINACIÓN POR JUSTA CAUSA' },
  { label: 'Fin de obra', value: 'FIN DE OBRA' },
  { label: 'Pensión', value: 'PENSIÓN' },
  { label: 'Fallecimiento', value: 'FALLECIMIENTO' },
  { label: 'Otro', value: 'OTRO' },
];

/** The sites of a contract, whichever of its two fields holds them. */
export function unidadesDe({ un_ids, un_id }: Pick<ContratoEmpleado, 'un_ids' | 'un_id'>): Ref<UnidadNegocio>[] {
  const units = (un_ids ?? []).filter(Boolean);
  return units.length ? units : un_id ? [un_id] : [];
}

/** What the sites are called, as far as they came whole; the single field speaks where none of the list did. */
export function nombresDeUnidades({ un_ids, un_id }: Pick<ContratoEmpleado, 'un_ids' | 'un_id'>): string[] {
  const named = (unidades: readonly Ref<UnidadNegocio>[]): string[] => unidades.flatMap((unidad) => recordOf(unidad)?.nombre ?? []);
  const names = named(un_ids ?? []);
  return names.length ? names : named([un_id]);
}

/** A contract as its forms edit it: references are identifiers, and the main site stands in both of its fields. */
export function contratoEditable(contrato: Partial<ContratoEmpleado>): Partial<ContratoEmpleado> {
  const un_ids = unidadesDe(contrato).flatMap((unidad) => idOf(unidad) ?? []);
  return {
    ...contrato,
    cargo_id: idOf(contrato.cargo_id),
    centro_costo_ciudad: idOf(contrato.centro_costo_ciudad),
    un_ids,
    un_id: un_ids[0] ?? null,
  };
}

/** Ended on a day before it began. Who leaves on the first day has worked that day, whatever the hours say. */
export function terminaAntesDeEmpezar({ fecha_ingreso, fecha_retiro }: Partial<ContratoEmpleado>): boolean {
  const [start, end] = [fecha_ingreso, fecha_retiro].map((fecha) => toIsoDay(dayOrInstant(fecha)));
  return !!start && !!end && end < start;
}

/** The contract that speaks for the person: the latest open one, else the latest of all. */
export function contratoPrincipal<Contrato extends ContratoEmpleado>(contratos: readonly Contrato[]): Contrato | undefined {
  const byStart = contratos.toSorted((a, b) => Date.parse(b.fecha_ingreso) - Date.parse(a.fecha_ingreso));
  return byStart.find(({ fecha_retiro }) => !fecha_retiro) ?? byStart[0];
}

/** What a person's file says about work: the backend copies it from the contracts. */
export const CAMPOS_LABORALES = [
  'cargo_id',
  'cargo_texto',
  'area_oficina',
  'centro_costo_ciudad',
  'contrato_tipo',
  'salario',
  'fecha_ingreso',
  'fecha_terminacion',
  'fecha_terminacion_motivo',
  'estado',
] as const satisfies readonly (keyof Empleado)[];

export type FichaLaboral = Pick<Empleado, (typeof CAMPOS_LABORALES)[number]>;

/** The same, worked out from the contracts. */
export function fichaLaboral(contratos: readonly ContratoEmpleado[]): FichaLaboral {
  const contrato = contratoPrincipal(contratos);
  return {
    cargo_id: contrato?.cargo_id ?? null,
    cargo_texto: contrato?.cargo_texto ?? null,
    area_oficina: contrato?.area_oficina ?? null,
    centro_costo_ciudad: contrato?.centro_costo_ciudad ?? null,
    contrato_tipo: contrato?.contrato_tipo ?? null,
    salario: contrato?.salario ?? null,
    fecha_ingreso: contrato?.fecha_ingreso ?? null,
    fecha_terminacion: contrato?.fecha_retiro ?? null,
    fecha_terminacion_motivo: contrato?.fecha_retiro ? (contrato.motivo_retiro ?? null) : null,
    estado: contrato && !contrato.fecha_retiro ? 'activo' : 'inactivo',
  };
}
