/*
 * Lists, adds and replaces the people who sign the letters. POST and PUT both turn the body into a
 * full record with leida and hand it to store, which switches off the other active signers before
 * it puts the new one. At most one is active this way, and none may be.
 */
import type { FirmaCarta } from '@pages/certificacion-laboral/firma-carta';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

/** A signer as it was sent: what is left out is cleared. */
function leida(body: Fields): Omit<FirmaCarta, '_id'> {
  const text = (field: string): string | null => textOf(body[field]).trim() || null;
  const [nombre, cargo] = [text('nombre'), text('cargo')];
  if (!nombre || !cargo) throw refuse(422, 'Nombre y cargo son obligatorios.');
  const { telefono, celular, firma_url } = { telefono: text('telefono'), celular: text('celular'), firma_url: text('firma_url') };
  // Only an outright false makes a signer inactive: leaving activa out puts this one in the place
  // of the current one.
  return { nombre, cargo, telefono, celular, firma_url, activa: body['activa'] !== false };
}

/** The signers of the letters, one of whom is the active one. */
export function firmasRoutes({ api, company, events }: Demo): void {
  const { firmasCarta } = company;
  const store = (firma: FirmaCarta): { item: FirmaCarta } => {
    // An inactive signer changes nobody else.
    const others = firma.activa ? firmasCarta.filter(({ _id, activa }) => !!activa && _id !== firma._id) : [];
    for (const { _id } of others) firmasCarta.update(_id, { activa: false });
    events.emit('firmas:update', { _id: firma._id });
    return { item: firmasCarta.put(firma) };
  };
  api.get('/firmas', 'cartas.read', ({ query }) => answerList(firmasCarta.all(), query));
  api.post('/firmas', 'cartas_laborales.update', ({ body }) => store({ _id: newId(), ...leida(body) }));
  api.put('/firmas/:id', 'cartas_laborales.update', ({ params, body }) => store({ _id: firmasCarta.need(params.id)._id, ...leida(body) }));
}
