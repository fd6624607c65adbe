/*
 * Registers the routes through which staff list, create, correct, decide on and delete candidates.
 * A command on a stored candidate starts with needFor, which looks it up, hides it if its cost
 * centre is out of the user's sight and refuses it if its state doesn't permit the action. The
 * change then goes through cambiar, which stores it with an entry in the history and announces it.
 * Single and bulk creation share crear, so both apply the same checks. Hiring and the transfer of
 * the personal file are left to contratar and pasarHojaDeVida.
 */
import { mismoDocumento } from '@core/names/documents';
import { GENEROS } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import { Candidato, DatosBasicos, DOCUMENTOS_CANDIDATO, permite } from '@pages/candidatos/candidato';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList, embed, Fields, isRecord, merge, only, pick, References, textOf } from '../../core/records';
import { forbidden, notFound, Refusal, refuse } from '../../core/refusal';
import { seesCentre } from '../../core/scope';
import { darAcceso } from './acceso';
import { contratar, empleadoActivo, yaEsEmpleado } from './contratar';
import { pasarHojaDeVida } from './hoja-de-vida';

const read = 'candidatos.read';
const write = 'candidatos.update';

/** What staff may write. */
const BASICOS = ['doc_tipo', 'cedula', 'nombres', 'apellidos', 'email', 'telefono_inicial', 'centro_costo_id', 'genero'];
const PICKER_FIELDS = ['nombres', 'apellidos', 'cedula'];
/**
 * A longer bulk load is refused whole, before its first row is created.
 */
const MAX_CARGA = 200;

const ahora = (): string => new Date().toISOString();
/**
 * Returns the refusal without throwing it, so callers have to write throw. Its 422 is one of the
 * statuses that the bulk load turns into a row error.
 */
const invalido = (text: string): Refusal => refuse(422, text, { code: 'validation_error' });

/** Recruiting: each command in its states, for the candidates of the cost centres that one sees. */
export function candidatosRoutes(demo: Demo): void {
  const { api, auth, company, events } = demo;
  const { candidatos, centrosCosto, ciudades, empleados, parentescos } = company;
  const personas = only(empleados, ['nombres', 'apellidos']);
  const references: References = {
    centro_costo_id: only(centrosCosto, ['label']),
    centros_costo_interes: only(centrosCosto, ['label']),
    ciudad_id: ciudades,
    ciudad_nacimiento_id: ciudades,
    doc_ciudad_exp_id: ciudades,
    'family.parentesco_id': parentescos,
    'references.parentesco_id': parentescos,
    created_by: personas,
    reabierto_por: personas,
    decidido_por: personas,
  };

  // A candidate of a cost centre that the user doesn't see is answered as not found, not as
  // forbidden, so the answer doesn't reveal that the identifier exists.
  const need = (id: string, user: SignedIn): Candidato => {
    const candidato = candidatos.need(id);
    if (!seesCentre(user, candidato.centro_costo_id)) throw notFound();
    return candidato;
  };
  /** The candidate, if the state allows what is asked. */
  const needFor = (accion: Parameters<typeof permite>[1], id: string, user: SignedIn): Candidato => {
    // Visibility comes before state: a 409 about the state is given only for a candidate that the
    // user may see.
    const candidato = need(id, user);
    if (!permite(candidato.estado, accion)) {
      throw refuse(409, 'El estado del candidato no permite esta acción.', { code: 'estado_invalido' });
    }
    return candidato;
  };
  // Appends to the history of the record it is handed, so pass the candidate as it is stored. An
  // empty change still writes the entry.
  const cambiar = (
    user: SignedIn,
    { _id, historial = [] }: Candidato,
    titulo: string,
    change: Partial<Candidato>,
    contenido = '',
  ): void => {
    const autor_nombre = capitalizePersonName(`${user.employee.nombres} ${user.employee.apellidos}`);
    // historial stands after the spread because change may be a whole merged candidate, whose old
    // history would otherwise replace the new entry.
    candidatos.update(_id, { ...change, historial: [...historial, { titulo, contenido, fecha: ahora(), autor_nombre }] });
    events.emit('candidatos:update', { _id });
  };

  /** One open application for each person. */
  const comprobarUnico = (cedula: string | null | undefined, own?: string): void => {
    // An application counts as open while its state permits 'vincular'. On creation own is
    // undefined and leaves nobody out; on a correction or reopening it keeps the candidate from
    // clashing with itself.
    const vigente = candidatos.find((one) => one._id !== own && mismoDocumento(one.cedula, cedula) && permite(one.estado, 'vincular'));
    if (vigente) throw refuse(409, 'Ya existe un candidato vigente con esta cédula.', { code: 'candidato_duplicado' });
  };
  /** Refuses what may not be stored. */
  const comprobar = (next: Partial<DatosBasicos>, user: SignedIn, own?: string): void => {
    // Expects the complete record, not just the changed fields. Malformed data is refused with 422
    // first, then a centre out of sight with 403, and conflicts with other records come last.
    const { cedula, doc_tipo, email, genero, centro_costo_id } = next;
    // A missing number becomes an empty text and fails on length. Dots fail too: '1.061.000' is
    // refused, '1061000' passes.
    if (!/^[0-9A-Za-z-]{3,20}$/.test(cedula ?? '')) throw invalido('El número de documento no es válido.');
    if (!next.nombres?.trim() || !next.apellidos?.trim()) throw invalido('Faltan los nombres o los apellidos.');
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email ?? '')) throw invalido('El correo no es válido.');
    // hasOwn looks at the table's own keys only, so an inherited name such as 'toString' is no
    // document type.
    if (!Object.hasOwn(DOCUMENTOS_CANDIDATO, doc_tipo ?? '')) throw invalido('El tipo de documento no es válido.');
    // The gender may be left out; it is checked only when given.
    if (genero && !Object.hasOwn(GENEROS, genero)) throw invalido('El género no es válido.');
    if (!centrosCosto.get(idOf(centro_costo_id) ?? '')) throw invalido('Falta el centro de costo.');
    if (!seesCentre(user, centro_costo_id)) throw forbidden();
    comprobarUnico(cedula, own);
    if (empleadoActivo(company, cedula)) throw yaEsEmpleado();
  };
  const crear = (body: Fields, user: SignedIn): Candidato => {
    // The default 'cc' is the base of the merge, so a doc_tipo in the body takes its place.
    const datos = merge<Partial<DatosBasicos>>({ doc_tipo: 'cc' }, soloBasicos(body), { references });
    comprobar(datos, user);
    // Stored before the history is written and access is given, since both work on a candidate
    // that has its identifier. What the body can't set, such as estado and origen, is fixed here.
    const candidato = candidatos.add({ ...datos, estado: 'creado', origen: 'rrhh', created_by: user.employee._id, updated_at: ahora() });
    cambiar(user, candidato, 'Candidato creado', {});
    darAcceso(demo, candidato);
    events.emit('candidatos:insert', { _id: candidato._id });
    return candidato;
  };

  // Open to whoever is signed in, but in two shapes: with the read permission whole candidates,
  // without it just the names and the document number.
  api.get('/candidatos', 'signed in', ({ query, user }) => {
    // Filtered before paging, so total counts only candidates that the user sees.
    const visible = candidatos.filter(({ centro_costo_id }) => seesCentre(user, centro_costo_id));
    const sort = '-created_at';
    if (auth.allows(user, read)) return answerList(visible, query, { search: [...PICKER_FIELDS, 'email'], references, sort });
    // Only paging and search are passed on, and the search leaves the email out, because this user
    // isn't shown the other fields and shouldn't find candidates by them.
    const { page, limit, search } = query;
    const { items, total } = answerList(visible, { page, limit, search }, { search: PICKER_FIELDS, sort });
    return { items: items.map((one) => pick(one, PICKER_FIELDS)), total };
  });
  api.get('/candidatos/:id', read, ({ params, user }) => ({ item: embed(need(params.id, user), references) }));

  api.post('/candidatos', 'candidatos.create', ({ body, user }) => ({ item: embed(crear(body, user), references) }));
  // Rows succeed or fail one by one. Of three rows whose second has a bad email, two are created,
  // errors holds row 2 and total is 3.
  api.post('/candidatos/bulk', 'candidatos.create', ({ body, user }) => {
    // Entries that aren't records are dropped before counting, so row and total refer to what is
    // left.
    const items = Array.isArray(body['items']) ? body['items'].filter(isRecord) : [];
    if (!items.length || items.length > MAX_CARGA) throw invalido(`Envíe entre 1 y ${MAX_CARGA} candidatos.`);
    const created: { _id: string }[] = [];
    const errors: { row: number; cedula: string; detail: string }[] = [];
    for (const [index, item] of items.entries()) {
      try {
        // The centre of the whole load stands after the spread and overrides one that a row
        // brings.
        created.push({ _id: crear({ ...item, centro_costo_id: body['centro_costo_id'] }, user)._id });
      } catch (error) {
        // A refusal becomes a row error, except for 403: the centre is the same for all rows, so
        // the first row to reach that check ends the load before anything is created. Unexpected
        // errors end it too.
        if (!(error instanceof Refusal) || error.status === 403) throw error;
        errors.push({ row: index + 1, cedula: textOf(item['cedula']), detail: error.message });
      }
    }
    return { created, errors, total: items.length };
  });

  api.patch('/candidatos/:id/datos-basicos', write, ({ params, body, user }) => {
    const candidato = needFor('editar', params.id, user);
    const next = merge(candidato, soloBasicos(body), { references });
    // Judges the merged result, so a body with a single field is checked together with the stored
    // ones.
    comprobar(next, user, candidato._id);
    cambiar(user, candidato, 'Datos corregidos', next);
  });
  api.post('/candidatos/:id/reenviar-correo', write, ({ params, user }) => {
    const candidato = needFor('reenviar', params.id, user);
    // Access comes before the history entry: if it throws, no sending is recorded.
    darAcceso(demo, candidato);
    cambiar(user, candidato, 'Correo de acceso reenviado', {});
  });
  api.patch('/candidatos/:id/reabrir', write, ({ params, user }) => {
    const candidato = needFor('reabrir', params.id, user);
    // Another application of the same person may have been opened since this one was closed.
    comprobarUnico(candidato.cedula, candidato._id);
    // A candidate never reopened has no count yet, so the first time gives 1.
    const veces_reabierto = (candidato.veces_reabierto ?? 0) + 1;
    const reabierto = { fecha_reapertura: ahora(), reabierto_por: user.employee._id, veces_reabierto };
    cambiar(user, candidato, 'Formulario reabierto', { estado: 'en_progreso', ...reabierto });
    darAcceso(demo, candidato);
  });

  // A function, so that each decision gets its own moment.
  const decision = (user: SignedIn) => ({ fecha_decision: ahora(), decidido_por: user.employee._id });
  api.patch('/candidatos/:id/rechazar', write, ({ params, body, user }) => {
    const candidato = needFor('rechazar', params.id, user);
    const decision_motivo = textOf(body['motivo']).trim();
    // Measured after trimming: ten spaces count as nothing.
    if (decision_motivo.length < 10) throw invalido('El motivo debe tener al menos 10 caracteres.');
    cambiar(user, candidato, 'Rechazado', { estado: 'rechazado', decision_motivo, ...decision(user) }, decision_motivo);
  });
  api.patch('/candidatos/:id/aprobar', write, ({ params, body, user }) => {
    // Uses need, without the state check, so that an approved candidate gets the answer about an
    // existing employee and not one about the state. The state is checked right after.
    const { estado, cedula } = need(params.id, user);
    // Who comes second learns that the first one hired the person.
    if (estado === 'aprobado' || empleadoActivo(company, cedula)) throw yaEsEmpleado();
    const candidato = needFor('aprobar', params.id, user);
    // Hiring goes first: if it refuses, the candidate keeps its state and gets no history entry,
    // and the identifier is needed for the change.
    const employee_id = contratar(demo, user, candidato, body);
    cambiar(user, candidato, 'Aprobado', { estado: 'aprobado', employee_id, ...decision(user) });
    return { employee_id };
  });
  // Links to an employee who already works here. Unlike approval it opens no contract and leaves
  // the employee's own record alone, adding only missing family, studies, references and
  // documents, which migrado counts.
  api.patch('/candidatos/:id/vincular-empleado', write, ({ params, user }) => {
    const candidato = needFor('vincular', params.id, user);
    const empleado = empleadoActivo(company, candidato.cedula);
    if (!empleado) throw refuse(409, 'No hay un empleado activo con esta cédula. Créelo en Empleados o apruebe al candidato.');
    const migrado = pasarHojaDeVida(company, candidato, empleado._id);
    const { nombres, apellidos } = empleado;
    cambiar(user, candidato, 'Vinculado a un empleado', { estado: 'aprobado', employee_id: empleado._id, ...decision(user) });
    return { migrado, employee: { nombres, apellidos } };
  });
  api.delete('/candidatos/:id', write, ({ params, user }) => {
    const { _id } = needFor('eliminar', params.id, user);
    candidatos.remove(_id);
    events.emit('candidatos:delete', { _id });
  });
}

/**
 * Keeps the fields of the whitelist and silently drops the rest, so a body can't set estado,
 * employee_id or historial.
 */
const soloBasicos = (body: Fields): Fields => Object.fromEntries(Object.entries(body).filter(([field]) => BASICOS.includes(field)));
