/*
 * Administers the organisations of the Domus app: their data, units, people and passwords, and
 * lists of what happened there. A request names its organisation in the path; the handlers take
 * units and people from the object that org builds for that id, and write through it or straight
 * to the collections. Forms are checked before anything is stored, so a refused one leaves no
 * half-made record. Answers with organisations, units or people pass through shown, which drops
 * the internal fields.
 */
import { documentoNormal } from '@core/names/documents';
import { emailErrorMessage, isValidEmail } from '@pages/domus/correo';
import { matchesAllWords } from '@core/lists/word-filter';
import type { EmpresaDomus, PersonaDomus } from '../../company/domus';
import type { Area } from '../../core/area';
import { answerList, Fields, isRecord, only, Query, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { accesosDomus } from './accesos';
import { cargarPersonas, cargarUnidades } from './cargas';
import { organizacion, Organizacion } from './organizacion';

/**
 * Anything but an array counts as no ids, and empty entries are dropped.
 */
const idsOf = (value: unknown): string[] => (Array.isArray(value) ? value.map(textOf).filter(Boolean) : []);
/**
 * Kept out of answers but still in use: clave_propia, for one, decides whether a welcome mail
 * carries a new temporary password.
 */
const HIDDEN = ['clave_propia', 'retirada', 'tope_unidades'];
/**
 * Builds a copy, so the stored record keeps its hidden fields. The cast still promises them to the
 * type checker, so don't read them from the result.
 */
const shown = <T extends object>(record: T): T =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !HIDDEN.includes(name))) as T;
/** A refused person says why where their dialog looks for it. */
const incomplete = (detail: string) => refuse(400, detail, { code: 'incomplete', details: { detail } });

/** The organisations of the Domus app, from the inside. */
export const area: Area = (demo) => {
  const { api, company } = demo;
  const { empresasDomus, personasDomus, unidadesDomus, unidades } = company;
  // Made once for the whole area, because the call also registers a control action and holds the
  // list of failing addresses that all organisations share.
  const accesos = accesosDomus(demo);
  const org = (id: string): Organizacion => organizacion(demo, id, accesos);

  const sede = only(unidades, ['nombre', 'ciudad_centro_trabajo']);
  // Both counts are taken afresh for each answer instead of being stored, so they can't drift from
  // the units and people.
  const complete = (empresa: EmpresaDomus): EmpresaDomus => {
    const { unidades: units, personas } = org(empresa._id);
    return shown({ ...empresa, users_count: personas().length, offices_count: units().length });
  };
  // The client gets the referenced record in place of its id, or null when there is none; the cast
  // hides that difference from the type.
  const answer = (empresa: EmpresaDomus) =>
    ({ ...complete(empresa), un_id: sede.get(empresa.un_id ?? '') ?? null }) as unknown as EmpresaDomus;

  /** The whole form of an organisation; what it left out was emptied. */
  const datosDe = (body: Fields): Partial<EmpresaDomus> => {
    const nombre = textOf(body['nombre']).trim();
    if (!nombre) throw refuse(400, 'El nombre es obligatorio.', { code: 'nombre_required' });
    // Blank text becomes null, and the fallbacks below apply to that: a segmento of spaces ends as
    // 'UR', a direccion as an empty string.
    const optional = (name: string): string | null => textOf(body[name]).trim() || null;
    return {
      nombre,
      segmento: optional('segmento') ?? 'UR',
      direccion: optional('direccion') ?? '',
      logo_url: optional('logo_url'),
      un_id: optional('un_id'),
      config: { colores: { primary: optional('color_primary') } },
      distribuciones: idsOf(body['distribuciones']),
    };
  };

  api.get('/domus-admin/companies', 'domus.read', ({ query }) => {
    const search = query['search'] ?? '';
    const found = empresasDomus.filter(({ nombre, direccion }) => matchesAllWords(`${nombre} ${direccion}`, search));
    return { items: found.map(answer), total: found.length };
  });
  // Creates an organisation together with its first administrator. The administrator is checked
  // before the organisation is added, since nothing here would take it back after a refusal.
  const crear = (body: Fields) => {
    const datos = datosDe(body);
    const admin = isRecord(body['admin']) ? body['admin'] : {};
    const text = (name: string): string => textOf(admin[name]).trim();
    if (!text('nombres') || !text('apellidos') || !text('cedula')) throw incomplete('Faltan datos del administrador.');
    if (!isValidEmail(text('email'))) throw incomplete(emailErrorMessage(text('email')));
    const empresa = empresasDomus.add({ telefono: '', activa: true, ...datos } as Omit<EmpresaDomus, '_id'>);
    const nueva = org(empresa._id);
    // The prefix counts only along with a number: '+57' without one gives null, not a telephone of
    // three characters.
    const telefono = text('telefono') ? `${text('indicativo')}${text('telefono')}` : null;
    const email = text('email');
    const persona = { nombres: text('nombres'), apellidos: text('apellidos'), cedula: text('cedula'), email, telefono };
    // The organisation and its administrator stay even if the mail doesn't leave; email_sent lets
    // the client say so.
    const email_sent = nueva.nuevaClave(nueva.crearPersona({ ...persona, role: 'domus_admin', office_ids: [] }));
    return { item: answer(empresa), email_sent, email_to: email };
  };
  const repeats = new Repeats(10);
  // The key joins the employee and the whole form, so the same form sent by two people counts as
  // two requests.
  api.post('/domus-admin/companies', 'domus.read', ({ body, user }) => repeats.once([user.employee._id, body], () => crear(body)));
  api.put('/domus-admin/companies/:id', 'domus.read', ({ params, body }) => {
    // Two kinds of change share this route. A body with nombre is the whole form; without it only
    // activa is set, and anything but a literal true switches the organisation off.
    const change = 'nombre' in body ? datosDe(body) : { activa: body['activa'] === true };
    return { item: answer(empresasDomus.update(params.id, change)) };
  });
  api.delete('/domus-admin/companies/:id', 'domus.read', ({ params }) => {
    // Nothing is erased: the organisation is only switched off, and a PUT with activa true brings
    // it back.
    empresasDomus.update(params.id, { activa: false });
  });
  api.get('/domus-admin/companies/:id/cupos', 'domus.read', ({ params }) => ({ item: org(params.id).cupos() }));

  /* Units. */
  const unidadDe = (id: string, oid: string) => {
    // Searched among the units of this organisation alone, so the id of a unit elsewhere ends as
    // not found.
    const unidad = org(id)
      .unidades()
      .find(({ _id }) => _id === oid);
    if (!unidad) throw notFound();
    return unidad;
  };
  // Gives back the trimmed label if no other unit here has it. When a unit is edited, propia is
  // its own id, so saving it with its label unchanged isn't a duplicate. Upper and lower case make
  // different labels.
  const etiquetaLibre = (donde: Organizacion, body: Fields, propia?: string): string => {
    const etiqueta = textOf(body['etiqueta']).trim();
    if (!etiqueta) throw refuse(400, 'El identificador es obligatorio.', { code: 'etiqueta_required' });
    const taken = donde.unidades().some((otra) => otra.etiqueta === etiqueta && otra._id !== propia);
    if (taken) throw refuse(409, `${etiqueta} ya existe.`, { code: 'duplicate' });
    return etiqueta;
  };
  api.get('/domus-admin/companies/:id/offices', 'domus.read', ({ params, query }) =>
    answerList(org(params.id).unidades().map(shown), query, { sort: 'etiqueta' }),
  );
  api.post('/domus-admin/companies/:id/offices', 'domus.read', ({ params, body }) => {
    const donde = org(params.id);
    const etiqueta = etiquetaLibre(donde, body);
    // Comes after the label check, so a label that is already taken is reported as such even when
    // there is no room left.
    if (donde.cupos().unidades.lleno) throw refuse(409, `Ya están las ${donde.tope}: no entra ninguna más.`, { code: 'cupo' });
    const tipo = textOf(body['tipo']) || null;
    // One that comes back is of the kind that was chosen now.
    return { item: shown(unidadesDomus.update(donde.crearUnidad(etiqueta, tipo)._id, { tipo })) };
  });
  api.put('/domus-admin/companies/:id/offices/:oid', 'domus.read', ({ params, body }) => {
    const { _id } = unidadDe(params.id, params.oid);
    const etiqueta = etiquetaLibre(org(params.id), body, _id);
    // Both fields are replaced: a body without tipo clears the kind of the unit.
    return { item: shown(unidadesDomus.update(_id, { etiqueta, tipo: textOf(body['tipo']) || null })) };
  });
  api.delete('/domus-admin/companies/:id/offices/:oid', 'domus.read', ({ params }) => {
    org(params.id).retirarUnidad(unidadDe(params.id, params.oid)._id);
  });
  api.post('/domus-admin/companies/:id/offices/bulk', 'domus.read', ({ params, body }) => cargarUnidades(demo, org(params.id), body));

  /* People. */
  const unidadesDePersonas = {
    office_ids: only(unidadesDomus, ['etiqueta', 'tipo']),
    office_id: only(unidadesDomus, ['etiqueta', 'tipo']),
  };
  // As with units, a person is found only through their own organisation.
  const personaDe = (id: string, uid: string): PersonaDomus => {
    const persona = org(id)
      .personas()
      .find(({ _id }) => _id === uid);
    if (!persona) throw notFound();
    return persona;
  };
  // Reads the fields that creating and editing have in common. The cedula isn't among them, so an
  // edit never changes it. The mail address may be missing, but one that is given must be valid.
  const formaDe = (body: Fields) => {
    const text = (name: string): string => textOf(body[name]).trim();
    const [email, telefono] = [text('email') || null, text('telefono') || null];
    if (!text('nombres') || !text('apellidos')) throw incomplete('Nombres y apellidos son obligatorios.');
    if (email && !isValidEmail(email)) throw incomplete(emailErrorMessage(email));
    return { nombres: text('nombres'), apellidos: text('apellidos'), email, telefono, role: text('role') || 'domus_empleado' };
  };
  api.get('/domus-admin/companies/:id/users', 'domus.read', ({ params, query }) =>
    answerList(org(params.id).personas().map(shown), query, { sort: 'nombres', references: unidadesDePersonas }),
  );
  api.post('/domus-admin/companies/:id/users', 'domus.read', ({ params, body }) => {
    const donde = org(params.id);
    const cedula = documentoNormal(textOf(body['cedula']));
    const datos = formaDe(body);
    if (!cedula) throw incomplete('La cédula es obligatoria.');
    // Both sides are normalised, so the same document written in another way is still recognised
    // as taken.
    if (donde.personas().some((otra) => documentoNormal(otra.cedula) === cedula))
      throw refuse(409, 'Ya existe un usuario con esa cédula en esta empresa.', { code: 'duplicate' });
    const office_ids = idsOf(body['office_ids']);
    // Has to come before the person is created, so that a refusal here leaves nobody behind
    // without units.
    donde.checkUnidades(office_ids);
    const persona = donde.crearPersona({ ...datos, cedula, office_ids });
    return { email_sent: donde.nuevaClave(persona), item: shown(persona) };
  });
  api.put('/domus-admin/companies/:id/users/:uid', 'domus.read', ({ params, body }) => {
    const persona = personaDe(params.id, params.uid);
    // Without nombres the request only switches the person on or off, and the rest of the body is
    // ignored.
    if (!('nombres' in body)) return { item: shown(personasDomus.update(persona._id, { activo: body['activo'] === true })) };
    const donde = org(params.id);
    const [datos, office_ids] = [formaDe(body), idsOf(body['office_ids'])];
    // Comes before the update below, so a refusal over the units leaves the personal data as they
    // were.
    donde.checkUnidades(office_ids, persona);
    return { item: shown(donde.asignar(personasDomus.update(persona._id, datos), office_ids)) };
  });
  api.post('/domus-admin/companies/:id/users/:uid/reset-password', 'domus.read', ({ params }) => {
    org(params.id).nuevaClave(personaDe(params.id, params.uid));
  });
  api.delete('/domus-admin/companies/:id/users/:uid', 'domus.read', ({ params }) => {
    // The record is marked and stays in the collection, so visits, packages and bookings that
    // point to this person still have something to refer to.
    personasDomus.update(personaDe(params.id, params.uid)._id, { retirada: true });
  });
  api.post('/domus-admin/companies/:id/users/bulk-import', 'domus.read', ({ params, body }) => cargarPersonas(demo, org(params.id), body));
  api.post('/domus-admin/companies/:id/users/enviar-bienvenida', 'domus.read', ({ params, body }) => {
    const donde = org(params.id);
    const ids = idsOf(body['user_ids']);
    // The method is handed over without its object, so bienvenida must not depend on this.
    const sent = donde
      .personas()
      .filter(({ _id }) => ids.includes(_id))
      .map(donde.bienvenida);
    const enviados = sent.filter(Boolean).length;
    for (const id of ids) if (personasDomus.get(id)?.por_saludar) personasDomus.update(id, { por_saludar: false });
    // Failures are measured against the ids that were asked for, so an id that belongs to nobody
    // here counts as one: of 5 ids with 4 people found and 3 mails sent, 2 failed.
    return { enviados, fallidos: ids.length - enviados };
  });

  /* What people there did in the app. */
  const nombres = only(personasDomus, ['nombres', 'apellidos']);
  const references = {
    office_id: only(unidadesDomus, ['etiqueta']),
    destinatario_domus_user_id: nombres,
    domus_user_id: nombres,
    space_id: company.zonasDomus,
  };
  const { visitasDomus, paquetesDomus, reservasDomus, circularesDomus } = company;
  // Each key is also the last part of a route's path, so renaming one changes the address that
  // clients call.
  const actividad = { visits: visitasDomus, packages: paquetesDomus, reservations: reservasDomus, announcements: circularesDomus };
  for (const [tab, records] of Object.entries(actividad)) {
    api.get(`/domus-admin/companies/:id/${tab}`, 'domus.read', ({ params, query }: { params: unknown; query: Query }) => {
      const { id } = params as { id: string };
      // The four collections hold different records; the cast keeps just what they share here, the
      // company_id they are filtered by.
      const own = (records.all() as readonly ({ company_id: string } & object)[]).filter(({ company_id }) => company_id === id);
      return answerList(own, query, { references, sort: '-created_at' });
    });
  }
  // The control room's own alerts, under the names of the app.
  const operadores = only(company.empleados, ['nombres', 'apellidos']);
  api.get('/domus-admin/companies/:id/emergencies', 'domus.read', ({ params, query }) => {
    const own = company.alertas.filter(({ company_id }) => textOf(company_id) === params.id);
    // Alerts without created_at fall back on fecha, so that the sort below has a date to go by.
    const rows = own.map((alerta) => ({
      _id: alerta._id,
      tipo: alerta.tipo_emergencia,
      domus_user_id: textOf(alerta.origen_employee_id) || null,
      created_at: alerta.created_at ?? alerta.fecha,
      estado: alerta.estado,
      atendida_por_domus_user_id: textOf(alerta.atendida_por_employee_id) || null,
      fecha_atencion: alerta.fecha_atencion,
      notas_cierre: alerta.notas,
    }));
    // Despite their names, both person fields hold ids of employees here, so they are looked up
    // among the employees and not among the people of the app.
    return answerList(rows, query, {
      sort: '-created_at',
      references: { domus_user_id: operadores, atendida_por_domus_user_id: operadores },
    });
  });
};
