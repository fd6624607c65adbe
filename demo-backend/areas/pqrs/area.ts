/*
 * Receives petitions, complaints and claims from staff and from outsiders, and follows them to
 * their answer and rating. Both entrances store through file, which numbers the record and sets
 * its deadline. Staff routes reach records through seenBy or need, which keep to the cost centres
 * of the user, and answer through complete, which adds labels and takes the survey tokens out.
 * Public routes have no session: they rely on attempt counters, on the document number or on a
 * survey token, and return a few chosen fields. Each write ends in changed, which tells the
 * listeners.
 */
import { todayInColombia } from '@core/days/colombia';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { estadoDe } from '@core/names/words';
import { AREAS_PQRS, ESTADOS_PQRS, esperaRespuesta, MEDIOS_RESPUESTA, ORIGENES, Pqrs, RELACIONES, TIPOS_PQRS } from '@pages/pqrs/pqrs';
import { faltaEnRadicacion, PQRS_LIMITES, Radicacion, RADICACION_VACIA } from '@pages/pqrs/radicacion';
import { AREA_POR_TIPO, numeroRadicado, PqrsGuardada } from '../../company/pqrs';
import { plazoPqrs } from '../../company/plazo-pqrs';
import type { Area } from '../../core/area';
import { Attempts } from '../../core/attempts';
import type { SignedIn } from '../../core/auth';
import { newToken } from '../../core/new-token';
import { answerList, Fields } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { seesCentre } from '../../core/scope';

const DAY_MS = 86_400_000;
const DIAS_DEL_ENLACE = 15;
const SIN_CENTRO = 'Escoja uno de sus centros de costo: define quién ve la PQRS.';

/**
 * Whatever is not text counts as empty, numbers too: a documento sent as 123 is treated as
 * missing.
 */
const textIn = (body: Fields, name: string): string => {
  const value = body[name];
  return typeof value === 'string' ? value.trim() : '';
};
/** "900.123.456-7" and "9001234567" are the same document. */
const bare = (documento: string): string => documento.replace(/[^\p{L}\d]/gu, '').toUpperCase();
/**
 * Without a date nothing is past, and neither is an unreadable one, since a comparison with NaN is
 * false.
 */
const isPast = (instant: string | null | undefined): boolean => !!instant && Date.parse(instant) < Date.now();
const labelIn = (words: Readonly<Record<string, string>>, key: string): string => words[key] ?? key;

/** What no answer carries: spread in, since a complaint as staff read it has no such fields. */
const SIN_CLAVES = { encuesta_token: undefined, encuesta_tokens_viejos: undefined };

/** Petitions, complaints and claims: the desk, and the pages for outsiders. */
export const area: Area = ({ api, company, events, link }) => {
  const { pqrs, centrosCosto } = company;

  // The deadline stops counting once the state no longer awaits an answer, however long ago it
  // passed.
  const isOverdue = ({ estado, vence }: Pqrs): boolean => esperaRespuesta(estado) && isPast(vence);

  /** As staff see it: with labels and flags, without the tokens. */
  const complete = (one: PqrsGuardada): Pqrs => ({
    ...one,
    ...SIN_CLAVES,
    tipo_label: labelIn(TIPOS_PQRS, one.tipo),
    area_label: labelIn(AREAS_PQRS, one.area),
    estado_label: estadoDe(ESTADOS_PQRS, one.estado).label,
    centro_costo: centrosCosto.get(idOf(one.centro_costo_id) ?? '')?.label ?? null,
    vencida: isOverdue(one),
    satisfaccion: one.encuesta_calificacion ?? null,
    encuesta_vencida: !one.encuesta_respondida_en && isPast(one.encuesta_vence),
  });
  const seenBy = (user: SignedIn): PqrsGuardada[] => pqrs.filter((one) => seesCentre(user, one.centro_costo_id));
  const need = (id: string, user: SignedIn): PqrsGuardada => {
    const one = pqrs.need(id);
    // A record of another centre is answered as not found and not as forbidden, so the reply does
    // not reveal that it exists.
    if (!seesCentre(user, one.centro_costo_id)) throw notFound();
    return one;
  };
  const changed = (): void => {
    events.emit('pqrs:changed');
  };

  /** What is known from a table, or a refusal. */
  const choice = (body: Fields, name: string, words: object, fallback = ''): string => {
    // The fallback also stands in for a blank or non-text value, and it is checked against the
    // table like a typed one.
    const value = textIn(body, name) || fallback;
    // hasOwn and not "in", which would accept inherited names such as "toString".
    if (!Object.hasOwn(words, value)) throw refuse(400, `Revise el campo "${name}": no es una opción válida.`);
    return value;
  };
  // No centre is allowed and gives null; an id that matches no centre is refused.
  const centre = (value: unknown): string | null => {
    const id = idOf(value);
    if (id && !centrosCosto.get(id)) throw refuse(400, 'Ese centro de costo no existe.');
    return id;
  };

  // The values in rest are spread last and override the defaults, such as origen 'web'. Each
  // choice is checked before pqrs.add is called, so a refusal leaves nothing stored.
  const file = (body: Fields, rest: Partial<PqrsGuardada>): PqrsGuardada => {
    const created_at = new Date().toISOString();
    const year = todayInColombia().slice(0, 4);
    // The prefix "PQRS-2026-" has ten characters, so slice(10) leaves the number. Those of other
    // years count as 0: if the highest of this year is 41 the next is 42, and a new year starts at
    // 1.
    const numbers = pqrs.all().map(({ radicado }) => (radicado.startsWith(`PQRS-${year}-`) ? Number(radicado.slice(10)) : 0));
    const tipo = choice(body, 'tipo', TIPOS_PQRS);
    const optional = Object.fromEntries(
      ['tema', 'documento', 'correo', 'telefono', 'empresa', 'lugar', 'fecha_hecho'].map((name) => [name, textIn(body, name) || null]),
    );
    const stored = pqrs.add({
      ...optional,
      radicado: numeroRadicado(year, Math.max(0, ...numbers) + 1),
      tipo,
      relacion: choice(body, 'relacion', RELACIONES),
      origen: 'web',
      area: choice(body, 'area', AREAS_PQRS, AREA_POR_TIPO[tipo]),
      nombre: textIn(body, 'nombre'),
      descripcion: textIn(body, 'descripcion'),
      responder_por: choice(body, 'responder_por', MEDIOS_RESPUESTA, 'correo'),
      reserva: body['reserva'] === true,
      centro_costo_id: centre(body['centro_costo_id']),
      estado: 'recibida',
      created_at,
      vence: plazoPqrs(created_at),
      ...rest,
    });
    changed();
    return stored;
  };

  api.get('/pqrs/resumen', 'pqrs.read', ({ user }) => {
    const seen = seenBy(user);
    // States are counted among what this user may see. vencidas cuts across them, so the five
    // figures do not add up to a total.
    const count = (estado: string): number => seen.filter((one) => one.estado === estado).length;
    return {
      recibidas: count('recibida'),
      en_tramite: count('en_tramite'),
      vencidas: seen.filter(isOverdue).length,
      respondidas: count('respondida'),
      cerradas: count('cerrada'),
    };
  });

  // Records are completed before they are filtered, since vencida does not exist in the stored
  // ones. A value of vencidas other than 'true' narrows nothing.
  api.get('/pqrs', 'pqrs.read', ({ query, user }) =>
    answerList(seenBy(user).map(complete), query, {
      search: ['radicado', 'nombre', 'empresa', 'documento', 'tema'],
      filters: { vencidas: (one, value) => value !== 'true' || !!one.vencida },
      sort: '-created_at',
    }),
  );

  api.post('/pqrs', 'pqrs.update', ({ body, user }) => {
    if (!textIn(body, 'nombre') || !textIn(body, 'descripcion')) throw refuse(400, 'Escriba el nombre y la descripción.');
    // An unknown centre is refused with 400 inside centre, before this asks whether the user sees
    // it.
    if (!seesCentre(user, centre(body['centro_costo_id']))) throw refuse(403, SIN_CENTRO);
    return { item: complete(file(body, { origen: choice(body, 'origen', ORIGENES) })) };
  });

  api.get('/pqrs/:id', 'pqrs.read', ({ params, user }) => ({ item: complete(need(params.id, user)) }));

  api.put('/pqrs/:id', 'pqrs.update', ({ params, body, user }) => {
    const stored = need(params.id, user);
    // Collects just the fields that the body names, so a form that sends one of them leaves the
    // others alone.
    const change: Partial<PqrsGuardada> = {};
    if ('area' in body) change.area = choice(body, 'area', AREAS_PQRS);
    if ('tema' in body) change.tema = textIn(body, 'tema') || null;
    if ('estado' in body) change.estado = choice(body, 'estado', ESTADOS_PQRS);
    if ('centro_costo_id' in body) {
      change.centro_costo_id = centre(body['centro_costo_id']);
      // Sending back the centre it already has is no move. A real one must lead to a centre the
      // user sees, or the record would slip out of their own view.
      const moves = change.centro_costo_id !== idOf(stored.centro_costo_id);
      if (moves && !seesCentre(user, change.centro_costo_id)) throw refuse(403, SIN_CENTRO);
    }
    const respuesta = 'respuesta' in body ? textIn(body, 'respuesta') : (stored.respuesta ?? '');
    // An answer sent back unchanged keeps its author and time; a new text renews both, and an
    // empty one clears both.
    if (respuesta !== (stored.respuesta ?? '')) {
      Object.assign(change, {
        respuesta: respuesta || null,
        respondida_por: respuesta ? capitalizePersonName(fullNameOf(user.employee)) : null,
        respondida_en: respuesta ? new Date().toISOString() : null,
      });
      // Whoever names a state has the last word, and taking an answer back settles nothing.
      if (respuesta) change.estado ??= 'respondida';
    }
    const next = pqrs.update(stored._id, change);
    changed();
    return { item: complete(next) };
  });

  api.post('/pqrs/:id/encuesta-enlace', 'pqrs.update', ({ params, user }) => {
    const stored = need(params.id, user);
    // Once rated, no further link is made, so a rating cannot be replaced through a second survey.
    if (stored.encuesta_respondida_en) throw refuse(409, 'Esta PQRS ya fue calificada.');
    const [token, vence] = [newToken(), new Date(Date.now() + DIAS_DEL_ENLACE * DAY_MS).toISOString()];
    // The former token is kept in the list of old ones, so that its link is told that it has
    // expired and not that it is unknown. The new link lasts 15 days from now.
    pqrs.update(stored._id, {
      encuesta_token: token,
      encuesta_tokens_viejos: [...(stored.encuesta_tokens_viejos ?? []), ...(stored.encuesta_token ? [stored.encuesta_token] : [])],
      encuesta_enviada_en: new Date().toISOString(),
      encuesta_vence: vence,
    });
    changed();
    return { url: link(`/pqrs/encuesta/${token}`), vence };
  });

  // For outsiders, without a session.

  const options = (words: Readonly<Record<string, string>>): object[] =>
    Object.entries(words).map(([clave, nombre]) => ({ clave, nombre }));
  api.get('/public/pqrs/opciones', 'anyone', () => ({
    tipos: options(TIPOS_PQRS),
    relaciones: options(RELACIONES),
    centros: centrosCosto.filter(({ activo }) => activo !== false).map(({ _id, label }) => ({ id: _id, nombre: label })),
    limites: PQRS_LIMITES,
  }));

  const repeats = new Repeats(10);
  const filings = new Attempts(40, 10);
  api.post('/public/pqrs', 'anyone', ({ body, request }) =>
    repeats.once(body, () => {
      if (filings.tooMany(request.ip))
        throw refuse(429, 'Ha radicado muchas solicitudes seguidas. Espere unos minutos e intente de nuevo.');
      // Takes the names from the empty form: texts are trimmed, and a box counts as ticked when it
      // is exactly true. Other fields of the body do not reach this check.
      const texts = Object.entries(RADICACION_VACIA).map(([name, empty]) => [
        name,
        typeof empty === 'string' ? textIn(body, name) : body[name] === true,
      ]);
      const wrong = faltaEnRadicacion(Object.fromEntries(texts) as Radicacion, PQRS_LIMITES);
      // Both reasons are gathered and told in one answer. Dates written as YYYY-MM-DD compare
      // correctly as text, and today is the day in Colombia.
      const reasons = [
        ...(wrong ? [wrong.mensaje] : []),
        ...(textIn(body, 'fecha_hecho').slice(0, 10) > todayInColombia() ? ['La fecha del hecho no puede estar en el futuro.'] : []),
      ];
      if (reasons.length) throw refuse(400, reasons.join(' '), { detail: { detalle: reasons } });
      // Counted after the checks, so a form sent back for a mistake does not use up an attempt.
      filings.count(request.ip);
      // Blanking tema and area keeps outsiders from setting them: tema is stored as null, and the
      // area follows from the type.
      const { radicado, vence } = file({ ...body, tema: '', area: '' }, { autoriza_datos: true });
      // The time zone is fixed, because near midnight the server's own could name a neighbouring
      // day.
      const day = new Date(vence ?? '').toLocaleDateString('es-CO', {
        timeZone: 'America/Bogota',
        day: 'numeric',
        month: 'long',
        year: 'numeric',
      });
      return { radicado, mensaje: `Guarde este número. Le responderemos a más tardar el ${day}.` };
    }),
  );

  /** Numbers follow one another, so a document could be found by trying. */
  const guesses = new Attempts(10, 10);
  api.post('/public/pqrs/consulta', 'anyone', ({ body, request }) => {
    const [radicado, documento] = [textIn(body, 'radicado').toUpperCase(), bare(textIn(body, 'documento'))];
    // Failures count against the caller and against the number asked for, so neither one caller
    // trying many numbers nor many callers trying one gets far.
    const keys = [request.ip, radicado];
    if (keys.some((key) => guesses.tooMany(key)))
      throw refuse(429, 'Se hicieron demasiadas consultas seguidas. Espere unos minutos e intente de nuevo.');
    const found = pqrs.find((one) => one.radicado === radicado && !!one.documento && bare(one.documento) === documento);
    // An empty document is refused even if a stored one has no letters or digits and so is bare as
    // well. A wrong document gets the same answer as an unknown number, which tells nobody which
    // numbers exist.
    if (!found || !documento) {
      for (const key of keys) guesses.count(key);
      throw refuse(404, 'No encontramos una PQRS con esos datos.');
    }
    // complete is called for the label of type and state; of the rest, seven fields go out,
    // without name, contact or description.
    const { tipo_label: tipo, estado, estado_label, created_at, vence, respuesta } = complete(found);
    return { item: { radicado, tipo, estado, estado_label, created_at, vence, respuesta } };
  });

  // The order of the checks decides the answer: 404 for an unknown token, 409 for the current one
  // once rated, even past its date, and 410 for a replaced or expired one.
  const rated = (token: string): PqrsGuardada => {
    const one = pqrs.find(
      ({ encuesta_token, encuesta_tokens_viejos }) => encuesta_token === token || !!encuesta_tokens_viejos?.includes(token),
    );
    if (!one) throw refuse(404, 'No encontramos esta encuesta.');
    if (one.encuesta_token === token && one.encuesta_respondida_en) throw refuse(409, 'Esta encuesta ya fue respondida.');
    if (one.encuesta_token !== token || isPast(one.encuesta_vence)) throw refuse(410, 'El enlace venció.');
    return one;
  };
  api.get('/public/pqrs/encuesta/:token', 'anyone', ({ params }) => {
    // rated throws for a survey already answered, so ya_respondida can be a plain false here.
    const { radicado, tipo, encuesta_vence: vence } = rated(params.token);
    return { radicado, tipo: labelIn(TIPOS_PQRS, tipo), vence, ya_respondida: false };
  });
  const ratings = new Repeats(10);
  api.post('/public/pqrs/encuesta/:token', { token: ({ params }) => params['token'] }, ({ params, body }) =>
    ratings.once([params.token, body], () => {
      // Checked again on sending, since the link may have expired or been replaced while the page
      // was open.
      const { _id } = rated(params.token);
      const calificacion = Number(body['calificacion']);
      // Number turns "4" into 4, which passes; an empty text becomes 0 and is refused, as is 4.5.
      if (![1, 2, 3, 4, 5].includes(calificacion)) throw refuse(400, 'Escoja una calificación de 1 a 5 estrellas.');
      // Setting encuesta_respondida_en is what closes the survey: from then on rated answers 409
      // for this token, and no new link can be made.
      pqrs.update(_id, {
        encuesta_calificacion: calificacion,
        encuesta_comentario: textIn(body, 'comentario').slice(0, 1000) || null,
        encuesta_respondida_en: new Date().toISOString(),
      });
      changed();
      return { mensaje: 'Gracias por su calificación. Nos ayuda a mejorar.' };
    }),
  );
};
