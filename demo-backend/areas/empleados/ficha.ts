/*
 * Serves what hangs under an employee: plain collections, equipment, recorded events, notes and
 * history entries. The plain ones are handed to `collectionRoutes` with a path and their
 * references; the rest have handlers of their own. Notes are records in a collection that point to
 * the person, while history entries lie inside the employee's record, so adding one updates the
 * employee and answers with the whole record. Texts for both pass through `needText` before
 * anything is stored.
 */
import type { EntradaHistorial } from '@company/historial-empleado';
import type { DeEmpleado } from '../../company/employees';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Collection, collectionRoutes } from '../../core/collection';
import { References, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { empleadoItem } from './empleados';

const read = 'employees.read';
const write = 'employees.update';

/** The plain records that hang under a person, his or her history, and the notes about it. */
export function fichaRoutes(demo: Demo): void {
  const { api, company } = demo;
  const { empleados, parentescos, elementos, unidades, eventos, observaciones } = company;

  // The name becomes the last part of the path, so `family` is served under
  // `/employees/:employee_id/family`. Records without references to resolve can leave the last
  // argument out.
  const under = <T extends DeEmpleado<{ _id: string }>>(name: string, records: Collection<T>, references: References = {}): void => {
    collectionRoutes(demo, { path: `/employees/:employee_id/${name}`, records, references, read, write });
  };
  under('documents', company.documentos);
  under('family', company.familiares, { parentesco_id: parentescos });
  under('references', company.referencias, { parentesco_id: parentescos });
  under('health', company.examenes);

  collectionRoutes(demo, {
    path: '/dotaciones',
    records: company.dotaciones,
    references: { un_id: unidades, 'items.elemento_id': elementos },
    sort: '-fecha_entrega',
    // This path names no person, so whether a delivery is shown depends on the employee it belongs
    // to.
    visible: ({ employee_id }, user) => seesEmployee(user, employee_id, company),
    read,
    write,
  });

  // The times come from `toISOString`, whose texts sort as the times do: '2031-01-01T…' stands
  // before '2030-01-01T…' here. `toSorted` returns a new array and leaves the one it was given as
  // it was.
  const newestFirst = <T extends DeEmpleado<{ created_at: string }>>(records: readonly T[]): T[] =>
    records.toSorted((a, b) => b.created_at.localeCompare(a.created_at));
  api.get('/employees/:id/history', read, ({ params }) => {
    const items = newestFirst(eventos.filter(({ employee_id }) => employee_id === params.id));
    return { items, total: items.length };
  });
  api.get('/employees/:id/observaciones', read, ({ params }) => {
    const items = newestFirst(observaciones.filter(({ employee_id }) => employee_id === params.id));
    return { items, total: items.length };
  });
  api.post('/employees/:id/observaciones', write, ({ params, body, user }) => {
    const texto = needText(body['texto'], 'La observación está vacía.');
    const created_at = new Date().toISOString();
    // The id is taken from the employee found, not straight from the path, so a note is tied to a
    // person who exists.
    return { item: observaciones.add({ employee_id: empleados.need(params.id)._id, texto, created_at, created_by_nombre: nameOf(user) }) };
  });
  api.delete('/employees/:id/observaciones/:sid', write, ({ params }) => {
    // The id of a note is enough to find it, so the person in the path has to be compared as well;
    // otherwise a note could be removed under somebody else's address.
    if (observaciones.need(params.sid).employee_id !== params.id) throw notFound();
    observaciones.remove(params.sid);
  });

  api.post('/employees/:id/historial', write, ({ params, body, user }) => {
    // Built before the employee is looked up, so a blank title or content stops the request first.
    // Empty file names go before the cut at ten: of twelve with three empty, nine stay.
    const entrada: EntradaHistorial = {
      titulo: needText(body['titulo'], 'Falta el título.'),
      contenido: needText(body['contenido'], 'Falta el contenido.'),
      archivos: Array.isArray(body['archivos']) ? body['archivos'].map(textOf).filter(Boolean).slice(0, 10) : [],
      fecha: new Date().toISOString(),
      autor_nombre: nameOf(user),
    };
    const { historial } = empleados.need(params.id);
    // Added at the end of a new array, so the entries stand oldest first; a record without a
    // history starts one.
    empleados.update(params.id, { historial: [...(historial ?? []), entrada] });
    return empleadoItem(company, params.id);
  });
}

function needText(value: unknown, otherwise: string): string {
  const text = textOf(value).trim();
  if (!text) throw refuse(422, otherwise, { code: 'validation_error' });
  return text;
}

const nameOf = ({ employee }: SignedIn): string => `${employee.nombres} ${employee.apellidos}`;
