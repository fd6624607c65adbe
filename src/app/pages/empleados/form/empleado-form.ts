import { CAMPOS_LABORALES, FichaLaboral } from '@company/contrato-empleado';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';

/*
 * The form edits the record itself. Fields that it doesn't show travel along, and a new one only needs its
 * place in the record, in a tab and, for the backend's refusals, in `validacion.ts`.
 */

/** Parts of the record in which fields stand, so that they have to be there. */
type Parte = 'contacto_emergencia' | 'discapacidad' | 'pensionado';

/** An employee in the form: references are identifiers. */
export type EmpleadoForm = Partial<Omit<Empleado, Parte>> & { [Field in Parte]: NonNullable<Empleado[Field]> };

const TEXTOS = [
  ...['cedula', 'nombres', 'apellidos', 'doc_lugar_exp', 'lugar_nacimiento', 'direccion', 'barrio', 'ciudad_texto', 'email'],
  ...['telefono', 'celular', 'telefono_laboral', 'eps', 'arl', 'arl_nivel', 'afp', 'pension', 'cesantias', 'caja_compensacion'],
  ...['cargo_texto', 'contrato_tipo', 'fecha_terminacion_motivo', 'foto_url', 'notas'],
];
const DIAS = ['doc_fecha_exp', 'fecha_nacimiento', 'fecha_ingreso', 'fecha_terminacion'];

/** What a new employee starts with. */
export const empty = (): EmpleadoForm => ({
  ...Object.fromEntries(TEXTOS.map((field) => [field, ''])),
  ...Object.fromEntries(DIAS.map((field) => [field, null])),
  doc_tipo: 'cc',
  estado: 'activo',
  centro_trabajo: [],
  contacto_emergencia: { nombre: '', parentesco: '', telefono: '' },
  discapacidad: {},
  pensionado: {},
});

/** Fills the form with a record. */
export const hydrateFrom = (empleado: Empleado): EmpleadoForm => ({
  ...empleado,
  ciudad_id: idOf(empleado.ciudad_id),
  cargo_id: idOf(empleado.cargo_id),
  role_id: idOf(empleado.role_id),
  centro_costo_ciudad: idOf(empleado.centro_costo_ciudad),
  contacto_emergencia: { ...empleado.contacto_emergencia },
  discapacidad: { ...empleado.discapacidad },
  pensionado: { ...empleado.pensionado },
});

/** The whole record, as it is saved. */
export function buildPayload(form: EmpleadoForm): Partial<Empleado> {
  const { contacto_emergencia, discapacidad, pensionado } = form;
  return sinReferenciasVacias({
    ...form,
    contacto_emergencia: Object.fromEntries(Object.entries(contacto_emergencia).filter(([, text]) => text)),
    discapacidad: discapacidad.tiene === 'si' ? { tiene: 'si', cual: discapacidad.cual ?? null } : { tiene: 'no', cual: null },
    pensionado: pensionado.es === 'si' ? { es: 'si', fecha: pensionado.fecha ?? null } : { es: 'no', fecha: null },
  });
}

const VACIAS_FUERA: readonly string[] = ['foto_url', 'ciudad_id', 'cargo_id', 'centro_costo_ciudad'];

/** These the backend clears when they are left out. */
export function sinReferenciasVacias(body: Partial<Empleado>): Partial<Empleado> {
  return Object.fromEntries(Object.entries(body).filter(([field, value]) => value || !VACIAS_FUERA.includes(field)));
}

/** With the first contract, once it has a first day: it is created together with the employee. */
export function conPrimerContrato(body: Partial<Empleado>): Partial<Empleado> {
  if (!body.fecha_ingreso) return body;
  const contrato: Omit<ContratoEmpleado, '_id'> = {
    cargo_id: body.cargo_id ?? null,
    cargo_texto: body.cargo_texto || null,
    area_oficina: body.area_oficina || null,
    centro_costo_ciudad: body.centro_costo_ciudad ?? null,
    contrato_tipo: body.contrato_tipo || null,
    salario: body.salario ?? null,
    fecha_ingreso: body.fecha_ingreso,
    fecha_retiro: body.fecha_terminacion ?? null,
    motivo_retiro: (body.fecha_terminacion && body.fecha_terminacion_motivo) || null,
  };
  return { ...body, contratos: [contrato as ContratoEmpleado] };
}

/** These texts are replaced, never erased: an emptied field gets back what was stored. */
export function conTextosBorrados(form: EmpleadoForm, stored: Partial<Empleado>): EmpleadoForm {
  const { discapacidad } = form;
  return {
    ...form,
    doc_lugar_exp: form.doc_lugar_exp || stored.doc_lugar_exp,
    lugar_nacimiento: form.lugar_nacimiento || stored.lugar_nacimiento,
    discapacidad: discapacidad.cual === '' ? { ...discapacidad, cual: stored.discapacidad?.cual } : discapacidad,
  };
}

/** The fields that follow the contracts, as the form holds them. Nobody is without a state. */
export function fichaLaboralDe(empleado: Empleado): Partial<FichaLaboral> {
  const form = hydrateFrom(empleado);
  const told = CAMPOS_LABORALES.filter((field) => field !== 'estado' || form.estado);
  return Object.fromEntries(told.map((field) => [field, form[field] ?? null]));
}
