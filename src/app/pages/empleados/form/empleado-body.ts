/*
 * Splits an employee record into parts that form controls can edit, and joins them again for a
 * save. hydrateFrom keeps the record in the model and copies dates, photo, places and nested
 * answers out of it; buildPayload then lays those copies over the model, so for these fields the
 * copy decides and the model serves at most as a fallback. conContratoDe refreshes the work fields
 * of a form that is already filled. The conversions return new objects and leave the form or
 * record they are given unchanged.
 */
import { instantOf, localMidnightIso } from '@core/days/days';
import { idOf } from '@core/names/references';
import { ciudadLabel } from '@pages/configuracion/catalogos';
import type { Ciudad } from '@pages/configuracion/catalogos';
import type { ContratoEmpleado } from '../contrato-empleado';
import type { Empleado } from '../empleado';

/* From the stored employee to the form and back. Everything the form doesn't show travels along untouched. */

const DAYS = ['fecha_nacimiento', 'doc_fecha_exp', 'fecha_ingreso', 'fecha_terminacion'] as const;
/**
 * hydrateFrom reduces these to identifiers. role_id is the one that buildPayload doesn't leave out
 * when empty, so a null role is sent as null.
 */
const REFERENCES = ['ciudad_id', 'cargo_id', 'role_id', 'centro_costo_ciudad'] as const;

/** A place: picked from the cities, or typed. */
export type Lugar = Ciudad | string | null;

export interface EmpleadoForm {
  /** The record as it was read, with what the plain fields changed in it. */
  model: Partial<Empleado>;
  /**
   * An empty string means no photo, and the body then has no foto_url.
   */
  foto: string;
  /**
   * Keyed by field name, plus 'pension', whose date is nested in pensionado.fecha and so can't be
   * handled in the loop over DAYS.
   */
  dias: Record<(typeof DAYS)[number] | 'pension', Date | null>;
  docLugar: Lugar;
  lugarNacimiento: Lugar;
  emergencia: { nombre: string; parentesco: string; telefono: string };
  discapacidad: boolean;
  discapacidadCual: string;
  pensionado: boolean;
}

/** "Cali — Valle del Cauca" */
export const lugarLabel = (lugar: Lugar): string => (typeof lugar === 'string' ? lugar : ciudadLabel(lugar, ' — '));

/**
 * The 'pension' among these is a text of the model, not the date of the same name in dias.
 */
const EMPTY_TEXTS = [
  ...['cedula', 'nombres', 'apellidos', 'doc_lugar_exp', 'direccion', 'barrio', 'ciudad_texto', 'email', 'telefono', 'celular'],
  ...['telefono_laboral', 'eps', 'arl', 'arl_nivel', 'afp', 'pension', 'cesantias', 'caja_compensacion', 'cargo_texto'],
  ...['contrato_tipo', 'fecha_terminacion_motivo', 'foto_url', 'notas'],
];

/** What a new employee starts with. */
export const empty = (): Partial<Empleado> => ({
  ...Object.fromEntries(EMPTY_TEXTS.map((field) => [field, ''])),
  doc_tipo: 'cc',
  estado: 'activo',
  centro_trabajo: [],
  contacto_emergencia: { nombre: '', parentesco: '', telefono: '' },
});

/** Fills the form with a record. */
export function hydrateFrom(empleado: Partial<Empleado>): EmpleadoForm {
  // Any of these groups may be missing; the form then gets false and empty texts. Only an exact
  // 'si' ticks a box.
  const { discapacidad, pensionado, contacto_emergencia: contacto } = empleado;
  // Spread after the record, so that identifiers replace populated objects. The copy is shallow:
  // lists such as historial are still shared with the record passed in.
  const references = Object.fromEntries(REFERENCES.map((field) => [field, idOf(empleado[field])]));
  return {
    model: { ...empleado, ...references },
    foto: empleado.foto_url ?? '',
    dias: {
      ...(Object.fromEntries(DAYS.map((field) => [field, instantOf(empleado[field])])) as EmpleadoForm['dias']),
      pension: instantOf(pensionado?.fecha),
    },
    docLugar: empleado.doc_lugar_exp ?? null,
    lugarNacimiento: empleado.lugar_nacimiento ?? null,
    emergencia: { nombre: contacto?.nombre ?? '', parentesco: contacto?.parentesco ?? '', telefono: contacto?.telefono ?? '' },
    discapacidad: discapacidad?.tiene === 'si',
    discapacidadCual: discapacidad?.cual ?? '',
    pensionado: pensionado?.es === 'si',
  };
}

/**
 * Looks at one level only. An emergency contact with nothing filled in becomes {}, which is itself
 * kept in the body.
 */
const without = <T extends object>(record: T, isGone: (value: unknown, field: string) => boolean): T =>
  Object.fromEntries(Object.entries(record).filter(([field, value]) => !isGone(value, field))) as T;

/** The first contract travels with the new employee, if it has begun. */
function primerContrato({ model, dias }: EmpleadoForm): Partial<ContratoEmpleado> {
  // Texts use || because a new form holds '' where the contract needs null; the salary uses ??, so
  // 0 stays 0. A reason for leaving counts only together with a day of leaving.
  return {
    cargo_id: model.cargo_id ?? null,
    cargo_texto: model.cargo_texto || null,
    area_oficina: model.area_oficina ?? null,
    centro_costo_ciudad: model.centro_costo_ciudad ?? null,
    contrato_tipo: model.contrato_tipo || null,
    salario: model.salario ?? null,
    fecha_ingreso: localMidnightIso(dias.fecha_ingreso) ?? undefined,
    fecha_retiro: localMidnightIso(dias.fecha_terminacion),
    motivo_retiro: (dias.fecha_terminacion && model.fecha_terminacion_motivo) || null,
  };
}

/** The whole record, as a save sends it. */
export function buildPayload(form: EmpleadoForm): Partial<Empleado> {
  const { model, dias, emergencia } = form;
  // The order matters: whatever follows the model overrides it. An erased place or description
  // falls back to the stored one, while unticking the disability sends cual as null. Contracts are
  // added only without an _id and with a day of entry; otherwise the spread adds nothing.
  const body = {
    ...model,
    foto_url: form.foto,
    ...Object.fromEntries(DAYS.map((field) => [field, localMidnightIso(dias[field])])),
    doc_lugar_exp: lugarLabel(form.docLugar) || model.doc_lugar_exp,
    lugar_nacimiento: lugarLabel(form.lugarNacimiento) || model.lugar_nacimiento,
    contacto_emergencia: without(emergencia, (value) => !value),
    discapacidad: form.discapacidad
      ? { tiene: 'si' as const, cual: form.discapacidadCual || (model.discapacidad?.cual ?? null) }
      : { tiene: 'no' as const, cual: null },
    pensionado: form.pensionado ? { es: 'si' as const, fecha: localMidnightIso(dias.pension) } : { es: 'no' as const, fecha: null },
    ...(!model._id && dias.fecha_ingreso && { contratos: [primerContrato(form) as ContratoEmpleado] }),
  };
  // For these, any empty value means absence and the key goes. Elsewhere only undefined is
  // dropped: ciudad_id null disappears, but fecha_terminacion null is sent.
  const leftOutEmpty = ['foto_url', 'ciudad_id', 'cargo_id', 'centro_costo_ciudad'];
  return without(body, (value, field) => value === undefined || (!value && leftOutEmpty.includes(field)));
}

/** Work fields that the backend took from the current contract; whatever else is being typed stays. */
export function conContratoDe(form: EmpleadoForm, empleado: Empleado): EmpleadoForm {
  // Fields that the contract no longer gives become null instead of keeping their old value.
  return {
    ...form,
    model: {
      ...form.model,
      cargo_id: idOf(empleado.cargo_id),
      cargo_texto: empleado.cargo_texto ?? null,
      area_oficina: empleado.area_oficina ?? null,
      centro_costo_ciudad: idOf(empleado.centro_costo_ciudad),
      contrato_tipo: empleado.contrato_tipo ?? null,
      salario: empleado.salario ?? null,
      fecha_terminacion_motivo: empleado.fecha_terminacion_motivo ?? null,
      estado: empleado.estado,
    },
    dias: { ...form.dias, fecha_ingreso: instantOf(empleado.fecha_ingreso), fecha_terminacion: instantOf(empleado.fecha_terminacion) },
  };
}
