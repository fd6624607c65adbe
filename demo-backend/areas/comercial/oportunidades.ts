/*
 * Keeps the sales funnel: opportunities, their activities and the lists built from them. Forms
 * pass through one function that merges and checks them, while stage, ownership and loss change on
 * routes of their own, and winning is left to another area. A closed opportunity takes no further
 * stage change; a lost one is tried again as a new record that points back to it. Most lists share
 * one filter for "only mine", and changes are announced with an event once the records are
 * written. Other areas use the exported helpers to assign a responsible person, to insist on an
 * open opportunity or to open a new one.
 */
import { todayInColombia } from '@core/days/colombia';
import { matchesAllWords } from '@core/lists/word-filter';
import { Actividad, Contacto, estaCerrada, GANADA, PERDIDA } from '@pages/comercial/oportunidad';
import { nombreDe, OportunidadGuardada } from '../../company/comercial';
import type { Area, Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { Fields, isRecord, merge } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readDay, readOptional, text } from '../../core/typed';
import { CANALES, CATALOGOS, ETAPAS, isOneOf, MOTIVOS_PERDIDA, TIPOS_ACTIVIDAD } from './catalogos';
import { cerradaEn, estaVencida, fechasClave, motivosDePerdida, resumenEmbudo } from './cuentas';

const DAY_MS = 86_400_000;
/** Closed ones stay on the board for so many days. */
const RECIENTES = 30;

/** What only the backend changes, though it comes back with every save. */
const PROPIOS = [
  ...['etapa', 'responsable_id', 'responsable_nombre', 'fuente', 'prospecto_id', 'ganada_at', 'fecha_inicio', 'perdida_at'],
  ...['motivo_perdida_tipo', 'motivo_perdida', 'competidor_ganador', 'valor_ganador', 'volver_presentar', 'anterior_id'],
];

/**
 * Returned as a pair to be spread into a record, so that the id and the name shown for it change
 * together.
 */
export const responsableDe = ({ employee }: SignedIn): Pick<OportunidadGuardada, 'responsable_id' | 'responsable_nombre'> => ({
  responsable_id: employee._id,
  responsable_nombre: nombreDe(employee),
});

/** An opportunity with what the form sent, every typed number read. */
function completar(stored: OportunidadGuardada, body: Fields): OportunidadGuardada {
  // The PROPIOS fields go in as fixed, so a form that sends back an old stage or owner along with
  // its edits doesn't bring them back.
  const next = merge(stored, body, { fixed: PROPIOS });
  if (!text(next.empresa)) throw refuse(422, 'Falta el nombre de la empresa.', { code: 'company_missing' });
  if (next.canal && !isOneOf(CANALES, next.canal)) throw refuse(422, 'Ese canal no existe.', { code: 'bad_channel' });
  if (next.canal === 'referido' && !text(next.referido_por)) {
    throw refuse(422, 'Escriba quién lo refirió.', { code: 'referrer_missing' });
  }
  // Anything that is not a list counts as no contacts, and a contact row with every field blank is
  // dropped.
  const contactos = (Array.isArray(next.contactos) ? next.contactos : []).filter(
    (contacto): contacto is Contacto => isRecord(contacto) && Object.values(contacto).some((value) => !!text(value)),
  );
  // The cleaned values stand after the spread so that they replace the raw ones from the form.
  return {
    ...next,
    empresa: text(next.empresa),
    contactos,
    valor_mensual: readOptional(next.valor_mensual, 'Valor mensual estimado'),
    probabilidad: readOptional(next.probabilidad, 'Probabilidad', { max: 100 }),
    aviso_dias: readOptional(next.aviso_dias, 'Avisar con (días)', { max: 365 }),
    proxima_fecha: readDay(next.proxima_fecha, 'Fecha próxima acción'),
    vence_contrato_actual: readDay(next.vence_contrato_actual, 'Vence su contrato actual'),
    recibe_ofertas_desde: readDay(next.recibe_ofertas_desde, 'Recibe ofertas desde'),
  };
}

/** Won and lost ones stay as they are. */
export function exigirAbierta({ etapa }: OportunidadGuardada): void {
  // Callers run this before they write anything: it returns quietly for an open stage and throws
  // for a closed one.
  if (!estaCerrada(etapa)) return;
  const como = etapa === GANADA ? 'ganada' : 'perdida';
  throw refuse(409, `La oportunidad ya quedó como ${como}.`, { code: 'closed' });
}

/** `mias=true` */
const deQuien = (user: SignedIn, query: Readonly<Record<string, string | undefined>>) => (record: { responsable_id?: string | null }) =>
  query['mias'] !== 'true' || record.responsable_id === user.employee._id;

export const oportunidadesArea: Area = (demo) => {
  const { api, company, events } = demo;
  const { oportunidades, actividades, cotizaciones } = company;
  const changed = (): void => {
    events.emit('comercial:changed');
  };
  // An activity without an opportunity, or whose opportunity is gone, gets no company name.
  const conEmpresa = (actividad: Actividad): Actividad => ({
    ...actividad,
    empresa: oportunidades.get(actividad.oportunidad_id ?? '')?.empresa,
  });

  api.get('/comercial/catalogos', 'comercial.read', () => CATALOGOS);
  api.get('/comercial/resumen', 'comercial.read', ({ query, user }) => {
    // The same filter is used for both, so the summary doesn't mix one person's opportunities with
    // everybody's activities.
    const mine = deQuien(user, query);
    return resumenEmbudo(oportunidades.filter(mine), actividades.filter(mine));
  });

  api.get('/comercial/oportunidades', 'comercial.read', ({ query, user }) => {
    const { q = '', canal, todas } = query;
    // Overdue activities are counted once per opportunity before the list is built, instead of
    // searching all activities for every row.
    const vencidas = new Map<string, number>();
    for (const one of actividades.filter(estaVencida)) {
      if (one.oportunidad_id) vencidas.set(one.oportunidad_id, (vencidas.get(one.oportunidad_id) ?? 0) + 1);
    }
    // Open ones stay however old they are. A closed one drops off 30 days after its closing
    // moment, unless "todas" asks for all.
    const reciente = (one: OportunidadGuardada): boolean =>
      !estaCerrada(one.etapa) || Date.now() - Date.parse(cerradaEn(one)) < RECIENTES * DAY_MS;
    // The NIT is searched as written and as bare digits, so "900123456" finds "900.123.456".
    // Missing next dates sort as "9", after any date that begins with "2". Closed opportunities
    // show no next date, though the stored one still takes part in the order.
    const items = oportunidades
      .filter(deQuien(user, query))
      .filter((one) => (todas === 'true' || reciente(one)) && (!canal || one.canal === canal))
      .filter(({ empresa, nit }) => !q || matchesAllWords(`${empresa}\n${nit ?? ''}\n${(nit ?? '').replace(/\D/g, '')}`, q))
      // What comes next stands first, then what is newest.
      .sort((a, b) => (a.proxima_fecha ?? '9').localeCompare(b.proxima_fecha ?? '9') || b.created_at.localeCompare(a.created_at))
      .map((one) => ({ ...one, vencidas: vencidas.get(one._id) ?? 0, proxima: estaCerrada(one.etapa) ? null : one.proxima_fecha }));
    return { items, etapas: ETAPAS, canales: CANALES };
  });
  // Activities still to be done come first, because false counts as 0 and true as 1; within each
  // group the latest date leads.
  api.get('/comercial/oportunidades/:id', 'comercial.read', ({ params }) => ({
    oportunidad: oportunidades.need(params.id),
    actividades: actividades
      .filter(({ oportunidad_id }) => oportunidad_id === params.id)
      .sort((a, b) => Number(a.realizada ?? false) - Number(b.realizada ?? false) || (b.fecha ?? '').localeCompare(a.fecha ?? '')),
    ...CATALOGOS,
  }));

  api.post('/comercial/oportunidades', 'comercial.update', ({ body, user }) => {
    // Whoever creates it becomes responsible. These values take the place of a stored record, so
    // creating and editing share the same checks.
    const blank = { _id: newId(), created_at: new Date().toISOString(), empresa: '', contactos: [], etapa: 'nueva' };
    const { _id } = oportunidades.put(completar({ ...blank, ...responsableDe(user) }, body));
    changed();
    return { id: _id };
  });
  api.put('/comercial/oportunidades/:id', 'comercial.update', ({ params, body }) => {
    const { _id, empresa } = oportunidades.put(completar(oportunidades.need(params.id), body));
    // What was accepted stays as it was signed.
    for (const una of cotizaciones.filter(({ oportunidad_id }) => oportunidad_id === _id)) {
      // Quotations carry their own copy of the company name, so a rename has to be passed on to
      // those not yet accepted.
      if (una.estado !== 'aceptada' && una.empresa !== empresa) cotizaciones.update(una._id, { empresa });
    }
    changed();
    return { id: _id };
  });
  // Both refusals stand before the first removal, so a refused request deletes nothing. Past them
  // only drafts can be left, and they go with the activities before the opportunity itself,
  // leaving no record that points to a missing one.
  api.delete('/comercial/oportunidades/:id', 'comercial.bases', ({ params }) => {
    const { etapa } = oportunidades.need(params.id);
    const suyas = cotizaciones.filter(({ oportunidad_id }) => oportunidad_id === params.id);
    if (etapa === GANADA) throw refuse(409, 'Una oportunidad ganada no se borra.', { code: 'won' });
    if (suyas.some(({ estado }) => estado !== 'borrador')) {
      throw refuse(409, 'Ya se le enviaron cotizaciones al cliente. Márquela como perdida en vez de borrarla.', { code: 'quoted' });
    }
    for (const { _id } of suyas) cotizaciones.remove(_id);
    for (const { _id } of actividades.filter(({ oportunidad_id }) => oportunidad_id === params.id)) actividades.remove(_id);
    oportunidades.remove(params.id);
    changed();
  });

  api.post('/comercial/oportunidades/:id/etapa', 'comercial.update', ({ params, body }) => {
    const stored = oportunidades.need(params.id);
    exigirAbierta(stored);
    const { etapa } = body;
    // Winning can't be done here, since it also needs a start day and the monthly value; the route
    // that wins asks for them.
    if (!isOneOf(ETAPAS, etapa) || etapa === GANADA) throw refuse(422, 'Escoja una etapa.', { code: 'bad_stage' });
    // The reasons are read before the update is made, so an incomplete loss leaves the stage as it
    // was.
    if (etapa === PERDIDA) oportunidades.update(params.id, perdidaDe(body));
    else {
      const recibe_ofertas_desde = readDay(body['recibe_ofertas_desde'], 'Recibe ofertas desde');
      oportunidades.update(params.id, { etapa, recibe_ofertas_desde });
    }
    changed();
  });
  api.post('/comercial/oportunidades/:id/tomar', 'comercial.update', ({ params, user }) => {
    const { responsable_id, responsable_nombre } = oportunidades.need(params.id);
    // Taking what one already has is no error, so a repeated request passes. Only another person's
    // opportunity is refused.
    if (responsable_id && responsable_id !== user.employee._id) {
      throw refuse(409, `Ya la tiene ${responsable_nombre ?? 'otra persona'}.`, { code: 'taken' });
    }
    oportunidades.update(params.id, responsableDe(user));
    changed();
  });
  // The lost record isn't touched and keeps its reasons; the new attempt is a copy linked through
  // anterior_id.
  api.post('/comercial/oportunidades/:id/reactivar', 'comercial.update', ({ params, user }) => {
    const lost = oportunidades.need(params.id);
    if (lost.etapa !== PERDIDA) throw refuse(409, 'Solo se abre de nuevo una oportunidad perdida.', { code: 'not_lost' });
    // Pressed again after a lost answer, or by a colleague: it is the same attempt.
    const abierta = oportunidades.find(({ anterior_id, etapa }) => anterior_id === lost._id && !estaCerrada(etapa));
    if (abierta) return { id: abierta._id };
    // The backend's own fields would carry the old loss and owner over, the next step belongs to
    // the past attempt, and the id must be a new one.
    const kept = Object.fromEntries(
      Object.entries(lost).filter(([name]) => !PROPIOS.includes(name) && !name.startsWith('proxima_') && name !== '_id'),
    );
    // The copy is spread first, so the fields after it win: the old created_at, for one, gives way
    // to the present moment.
    const { _id } = oportunidades.add({
      ...(kept as unknown as OportunidadGuardada),
      created_at: new Date().toISOString(),
      etapa: 'nueva',
      fuente: 'Oportunidad anterior',
      anterior_id: lost._id,
      ...responsableDe(user),
    });
    changed();
    return { id: _id };
  });

  api.post('/comercial/actividades', 'comercial.update', ({ body, user }) => {
    const id = text(body['id']);
    // An activity may stand without an opportunity, and is then stored with null; an id that was
    // sent is looked up before anything is saved.
    const oportunidad_id = text(body['oportunidad_id']) || null;
    if (oportunidad_id) oportunidades.need(oportunidad_id);
    if (!isOneOf(TIPOS_ACTIVIDAD, body['tipo'])) throw refuse(422, 'Escoja qué actividad es.', { code: 'bad_activity' });
    const fecha = text(body['fecha']) || new Date().toISOString();
    // Checked here because toISOString throws on an invalid date, and the user would get that
    // error instead of a refusal.
    if (Number.isNaN(Date.parse(fecha))) throw refuse(422, 'La fecha de la actividad no es válida.', { code: 'bad_date' });
    const datos = {
      oportunidad_id,
      tipo: body['tipo'],
      fecha: new Date(fecha).toISOString(),
      asunto: text(body['asunto']),
      resultado: text(body['resultado']),
      realizada: !!body['realizada'],
    };
    // Editing leaves the responsible person as stored; only a new activity is given to the user
    // who writes it.
    const { _id } = id ? actividades.update(id, datos) : actividades.add({ ...datos, ...responsableDe(user) });
    changed();
    return { id: _id };
  });

  api.get('/comercial/agenda', 'comercial.read', ({ query, user }) => {
    const desde = Date.now() - 7 * DAY_MS;
    // Pending activities appear whatever their age, done ones only if dated within the last seven
    // days or later. The oldest come first.
    const items = actividades
      .filter(deQuien(user, query))
      .filter(({ realizada, fecha }) => !realizada || (!!fecha && Date.parse(fecha) >= desde))
      .sort((a, b) => (a.fecha ?? '').localeCompare(b.fecha ?? ''))
      .map(conEmpresa);
    return { items, tipos: TIPOS_ACTIVIDAD };
  });
  api.get('/comercial/seguimiento', 'comercial.read', ({ query, user }) => {
    const suyas = oportunidades.filter(deQuien(user, query));
    // Key dates and loss reasons are drawn from the same filtered set, so "mias" narrows both.
    const items = fechasClave(suyas);
    return { items, en_aviso: items.filter(({ en_aviso }) => en_aviso).length, motivos: motivosDePerdida(suyas) };
  });
};

/** How an opportunity was lost. A day typed before "no volver" was ticked came along, and doesn't count. */
function perdidaDe(body: Fields): Partial<OportunidadGuardada> {
  // The kind of loss must come from the fixed list, and the explanation must hold some text; one
  // doesn't replace the other.
  const [motivo_perdida_tipo, motivo_perdida] = [body['motivo_tipo'], text(body['motivo'])];
  if (!isOneOf(MOTIVOS_PERDIDA, motivo_perdida_tipo)) throw refuse(422, 'Escoja por qué se perdió.', { code: 'reason_missing' });
  if (!motivo_perdida) throw refuse(422, 'Escriba las razones del rechazo: sirven para la próxima oferta.', { code: 'reason_missing' });
  return {
    etapa: PERDIDA,
    perdida_at: new Date().toISOString(),
    motivo_perdida_tipo,
    motivo_perdida,
    competidor_ganador: text(body['competidor']) || null,
    valor_ganador: readOptional(body['valor_ganador'], 'Valor con el que ganó'),
    volver_presentar: body['no_volver'] ? null : readDay(body['volver_presentar'], 'Volver a presentarse'),
  };
}

/** A new opportunity that didn't begin in the funnel: from a call, or from the company's web site. */
export function abrirOportunidad({ company, events }: Demo, datos: Partial<OportunidadGuardada> & { empresa: string }): string {
  // The given data is spread last and beats the defaults: a call passes "contactada" and replaces
  // "nueva". Without a next step of its own, the opportunity asks for a call today.
  const { _id } = company.oportunidades.add({
    contactos: [],
    etapa: 'nueva',
    aviso_dias: 30,
    created_at: new Date().toISOString(),
    proxima_accion: 'Llamar',
    proxima_fecha: todayInColombia(),
    ...datos,
  });
  // Announced here, so callers that open an opportunity don't have to emit the event for it
  // themselves.
  events.emit('comercial:changed');
  return _id;
}
