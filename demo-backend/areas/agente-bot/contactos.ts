/*
 * Serves the contacts of the messaging line: list, read, create, edit, mark as not interested,
 * delete, and start a conversation. Bodies pass through a short list of editable fields before
 * they are merged into a record, so the number and channel are settled at creation. Contacts and
 * conversations are tied by 'contactId'; deleting a contact leaves its conversations in place and
 * puts a copy of the contact on them.
 */
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, Fields, isRecord, merge, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { ahora, conId } from './con-id';
import { abreConversacion } from './conversaciones';
import type { Linea } from './linea';

const EDITABLES = ['nombre', 'email', 'etiquetas', 'notas'] as const;

export function rutasContactos(demo: Demo, linea: Linea): void {
  const { api, company } = demo;
  const { contactosBot, conversacionesBot } = company;

  // The tag is taken out of the query and compared here as a whole, ignoring case and outer
  // spaces: ' VIP ' finds 'vip' but not 'vip2'.
  api.get('/agente-bot/contactos', 'agente_bot.read', ({ query: { etiqueta, ...query } }) => {
    const buscada = etiqueta?.trim().toLowerCase();
    const conEtiqueta = contactosBot.filter(({ etiquetas = [] }) => !buscada || etiquetas.some((una) => una.toLowerCase() === buscada));
    const { items, total } = answerList(conEtiqueta, query, {
      search: ['nombre', 'email', 'telefono.celularCompleto'],
      sort: '-createdAt',
    });
    return { items: items.map(conId), total };
  });
  api.get('/agente-bot/contactos/:id', 'agente_bot.read', ({ params }) => conId(contactosBot.need(params.id)));
  api.post('/agente-bot/contactos', 'agente_bot.read', ({ body }) => {
    const { telefono, canal } = body;
    // Stored as digits alone, so that differently typed numbers compare as equal: '+57 315
    // 123-4567' becomes '573151234567'.
    const celularCompleto = isRecord(telefono) ? textOf(telefono['celularCompleto']).replace(/\D/g, '') : '';
    if (celularCompleto.length < 9) throw refuse(422, 'El número está incompleto.');
    if (contactosBot.find((otro) => otro.telefono?.celularCompleto === celularCompleto))
      throw refuse(409, 'Ya hay un contacto con ese número.');
    const nuevo = { _id: newId(), telefono: { celularCompleto }, canal: textOf(canal) || 'cloud', noInteresado: false, createdAt: ahora() };
    return conId(contactosBot.put(merge(nuevo, pickFields(body))));
  });
  api.patch('/agente-bot/contactos/:id', 'agente_bot.read', ({ params, body }) =>
    conId(contactosBot.put(merge(contactosBot.need(params.id), pickFields(body)))),
  );
  // Anything but a literal true takes the mark away.
  api.patch('/agente-bot/contactos/:id/no-interesado', 'agente_bot.read', ({ params, body }) =>
    conId(contactosBot.update(params.id, { noInteresado: body['noInteresado'] === true })),
  );
  api.delete('/agente-bot/contactos/:id', 'agente_bot.read', ({ params }) => {
    // The removed record is kept in hand, since it can no longer be looked up for the copies
    // below.
    const borrado = conId(contactosBot.remove(params.id));
    // Or nobody could be answered there any more.
    for (const { _id } of conversacionesBot.filter(({ contactId }) => contactId === params.id)) {
      conversacionesBot.update(_id, { contactoBorrado: borrado });
    }
  });
  api.post('/agente-bot/contactos/:id/conversacion', 'agente_bot.read', ({ params }) => {
    const { _id, telefono, bsuid, origen } = contactosBot.need(params.id);
    // A number, a 'bsuid' or a group origin is enough to write to.
    if (!telefono?.celularCompleto && !bsuid && origen !== 'grupo') throw refuse(409, 'Este contacto no tiene a dónde escribirle.');
    return { id: abreConversacion(demo, linea, _id)._id };
  });
}

/**
 * Takes over a field if its key is present, even with an empty value; absent keys stay out of the
 * merge and so do not touch what is stored.
 */
const pickFields = (body: Fields): Fields =>
  Object.fromEntries(EDITABLES.flatMap((campo) => (campo in body ? [[campo, body[campo]]] : [])));
