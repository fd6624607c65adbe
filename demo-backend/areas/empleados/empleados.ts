import { mismoDocumento } from '@core/names/documents';
import { CAMPOS_LABORALES } from '@company/contrato-empleado';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList, answerPicker, embed, Fields, ListOptions, merge, pick, Query, References, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesEmployee, seesPerson } from '../../core/scope';
import { cuidarCedula, cuidarIngreso, cuidarRol, cuidarUltimo } from './alcance';
import { abrirContrato, anotarInactividad, comprobarContrato } from './contratos';

/** What everybody signed in may know of everybody, for pickers. */
const PICKER_FIELDS = ['nombres', 'apellidos', 'cedula', 'codigo', 'cargo_id', 'cargo_texto', 'ciudad_id', 'foto_url'];

/** Set by other routes: a save of the whole record that carries them doesn't change them. */
const ELSEWHERE = ['historial', 'contratos', 'un_id', 'accesos_apps', 'master_centros_costo', 'master_cc_todos', 'is_superadmin'];
/** Copied from the contracts as soon as there is one; the state can be changed until the next of them. */
const FROM_CONTRACT = CAMPOS_LABORALES.filter((field) => field !== 'estado');
/** The console leaves them out to say that they are empty. */
const ABSENT_IS_EMPTY = ['foto_url', 'ciudad_id', 'cargo_id', 'centro_costo_ciudad'];

const NONE = '__none__';
/** No picker asks for so many. */
const MATRIZ = 5000;

export function referencesOf({ cargos, centrosCosto, ciudades, roles, unidades }: Company): References {
  return {
    cargo_id: cargos,
    centro_costo_ciudad: centrosCosto,
    ciudad_id: ciudades,
    role_id: roles,
    un_id: unidades,
    master_centros_costo: centrosCosto,
  };
}

/** The employee as every answer gives it. */
export const empleadoItem = (company: Company, id: string): { item: Empleado } => ({
  item: embed(company.empleados.need(id), referencesOf(company)),
});

export function empleadosRoutes({ api, auth, company }: Demo): void {
  const { empleados, cargos } = company;
  const references = referencesOf(company);

  const orNone =
    (field: 'cargo_id' | 'centro_costo_ciudad') =>
    (empleado: Empleado, wanted: string): boolean =>
      wanted === NONE ? !empleado[field] : idOf(empleado[field]) === wanted;
  const options: ListOptions<Empleado> = {
    search: ['cedula', 'nombres', 'apellidos', 'email', 'celular', 'telefono'],
    filters: {
      cargo_id: orNone('cargo_id'),
      centro_costo_ciudad: orNone('centro_costo_ciudad'),
      pensionado: ({ pensionado }, wanted) => pensionado?.es === wanted,
    },
    references,
    sort: 'apellidos',
  };

  /** Whoever may change somebody sees what there is to change. */
  const readsAll = (user: SignedIn): boolean => auth.allows(user, ['employees.read', 'employees.update']);
  // The courses are filtered by it.
  const pickerFields = (user: SignedIn): string[] =>
    auth.allows(user, 'cursos.read') ? [...PICKER_FIELDS, 'centro_costo_ciudad'] : PICKER_FIELDS;
  const fieldsFor = <T extends object>(user: SignedIn, record: T): T => (readsAll(user) ? record : (pick(record, pickerFields(user)) as T));
  /** Pickers offer everybody; the area itself shows the people of the cost centres that one has. */
  const visible = (user: SignedIn): Empleado[] => (readsAll(user) ? empleados.filter((one) => seesPerson(user, one)) : empleados.all());

  /** The matrix of courses asks for everybody at once, and has courses for the people of the own cost centres alone. */
  const porEscoger = (user: SignedIn, { limit }: Query): Empleado[] =>
    Number(limit) >= MATRIZ && auth.allows(user, 'cursos.read')
      ? empleados.filter(({ _id }) => seesEmployee(user, _id, company))
      : visible(user);

  api.get('/employees', 'signed in', ({ query, user }) =>
    readsAll(user)
      ? answerList(visible(user), query, options)
      : answerPicker(porEscoger(user, query), query, options, pickerFields(user), ['estado']),
  );

  api.get('/employees/by-ids', 'signed in', ({ query, user }) => {
    const wanted = (query['ids'] ?? '').split(',').map((id) => id.trim());
    const found = visible(user).filter(({ _id }) => wanted.includes(_id));
    return { items: found.map((one) => fieldsFor(user, embed(one, references))), total: found.length };
  });

  api.get('/employees/armamento-aptos', 'signed in', ({ query }) => {
    const able = empleados.filter(({ estado, cargo_id }) => estado === 'activo' && !!cargos.get(idOf(cargo_id) ?? '')?.maneja_armamento);
    return answerPicker(able, query, options, PICKER_FIELDS);
  });

  api.get('/employees/:id', 'signed in', ({ params, user }) => ({ item: fieldsFor(user, empleadoItem(company, params.id).item) }));

  api.post('/employees', 'employees.create', ({ body, user }) => {
    // Before anybody is created: a refusal leaves nothing behind.
    const contratos = Array.isArray(body['contratos']) ? (body['contratos'] as ContratoEmpleado[]).map(comprobarContrato) : [];
    const fresh = { accesos_apps: { portal_empleados: true }, historial: [], contratos: [] };
    const created = merge<Partial<Empleado>>(fresh, body, { references, fixed: ELSEWHERE });
    comprobar(company, { ...created, _id: '' } as Empleado, undefined, user);
    const { _id, estado } = empleados.add(created as Empleado);
    if (estado !== 'activo') anotarInactividad(company, _id);
    anotar(company, user, _id, 'Creación', 'Se creó la hoja de vida.');
    for (const contrato of contratos) abrirContrato(company, _id, contrato);
    return empleadoItem(company, _id);
  });

  api.put('/employees/:id', 'employees.update', ({ params, body, user }) => {
    const stored = empleados.need(params.id);
    const whole: Fields = { ...Object.fromEntries(ABSENT_IS_EMPTY.map((field) => [field, null])), ...body };
    const fixed = stored.contratos?.length ? [...ELSEWHERE, ...FROM_CONTRACT] : ELSEWHERE;
    const next = comprobar(company, merge(stored, whole, { references, fixed }), stored, user);
    if (next.estado !== 'activo' && stored.estado === 'activo') anotarInactividad(company, params.id);
    empleados.update(params.id, next);
    auth.endLost(params.id);
    anotar(company, user, params.id, 'Actualización', 'Se actualizaron los datos de la hoja de vida.');
    return empleadoItem(company, params.id);
  });

  api.delete('/employees/:id', 'employees.delete', ({ params, user }) => {
    const stored = empleados.need(params.id);
    cuidarIngreso(company, user, stored);
    cuidarUltimo(company, stored);
    empleados.remove(params.id);
  });
}

/** Refuses what may not be stored; `stored` is the record before the save. */
export function comprobar(company: Company, sent: Empleado, stored: Empleado | undefined, user: SignedIn): Empleado {
  const next = company.empleados.sound(sent);
  const missing = (['cedula', 'nombres', 'apellidos'] as const).filter((field) => !textOf(next[field]).trim());
  if (missing.length) {
    const detail = Object.fromEntries(missing.map((field) => [field, 'Es obligatorio.']));
    throw refuse(422, 'Faltan datos obligatorios.', { code: 'validation_error', detail });
  }
  const cedula = textOf(next.cedula).trim();
  if (company.empleados.find((other) => other._id !== next._id && mismoDocumento(other.cedula, cedula))) {
    throw refuse(409, 'Ya existe un empleado con esa cédula.', { code: 'duplicate_key', detail: { cedula } });
  }
  cuidarCedula(user, next, stored);
  if (stored) {
    cuidarIngreso(company, user, stored, next);
    cuidarUltimo(company, stored, next);
  }
  if (idOf(next.role_id) !== idOf(stored?.role_id)) cuidarRol(company, user, next.role_id);
  return next;
}

/** Adds to what the system recorded about a person. */
export function anotar({ eventos }: Company, { employee }: SignedIn, employee_id: string, tipo: string, descripcion: string): void {
  const actor_nombre = capitalizePersonName(`${employee.nombres} ${employee.apellidos}`);
  eventos.add({ employee_id, tipo, descripcion, actor_nombre, created_at: new Date().toISOString() });
}
