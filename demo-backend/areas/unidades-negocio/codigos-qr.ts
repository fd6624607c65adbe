/*
 * Creates, lists, opens and disables the QR codes of sites and checkpoints. Generating seals the
 * site, kind, name and time into cipher_text and stores that text with the record; decoding opens
 * a text and looks for the very same one among the records.
 */
import type { Demo } from '../../core/area';
import { answerList, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { openQr, QrPayload, sealQr } from '../../core/qr-cipher';

const read = 'un.read';

/** The codes that hang at a site and its checkpoints. Only the backend reads what is in them. */
export function qrRoutes({ api, company }: Demo): void {
  const { codigosQr, unidades } = company;

  api.get('/qr', read, ({ query }) => answerList(codigosQr.all(), query, { search: ['cipher_text', 'nombre_ronda'], sort: '-created_at' }));
  api.get('/qr/:id', read, ({ params }) => ({ item: codigosQr.need(params.id) }));

  api.post('/qr/generate', 'qr.create', ({ body }) => {
    const { _id: un_id } = unidades.need(textOf(body['un_id']));
    // Anything other than 'punto' makes a code for the site itself.
    const tipo = body['tipo'] === 'punto' ? 'punto' : 'un';
    const nombre_ronda = textOf(body['nombre_ronda']).trim();
    if (tipo === 'punto' && !nombre_ronda) throw refuse(422, 'Falta el nombre del punto.', { code: 'validation_error' });
    const created_at = new Date().toISOString();
    // A name sent with a site code is dropped here, from the sealed content and from the record.
    const named: Omit<QrPayload, 'ts'> = { un_id, tipo, ...(tipo === 'punto' ? { nombre_ronda } : {}) };
    // ts and the record's created_at are the same moment.
    const cipher_text = sealQr({ ...named, ts: created_at });
    return { item: codigosQr.add({ ...named, version: 2, key_id: 1, cipher_text, created_at }) };
  });

  api.post('/qr/decode', read, ({ body }) => {
    const text = textOf(body['cipher_text']).trim();
    const opened = openQr(text);
    if (!opened) throw refuse(422, 'El código no es de esta empresa.', { code: 'invalid_cipher' });
    // A text can open correctly and still be absent from the records; registered tells the two
    // cases apart.
    return { ...opened, registered: !!codigosQr.find(({ cipher_text }) => cipher_text === text) };
  });

  api.post('/qr/:id/disable', 'qr.create', ({ params }) => ({ item: codigosQr.update(params.id, { activo: false }) }));
}
