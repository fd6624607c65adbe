/*
 * Serves the worker who comes with a link instead of an account, and anybody who checks a
 * signature by its code. The token in the request header leads to the sending: detras is enough
 * for looking, while porFirmar also demands that it can still be signed. The worker marks each
 * document as read, gets a code by mail or from staff, and signs with it. All steps share the
 * stored sending, and wrong codes are counted in guesses.
 */
import type { FastifyRequest } from 'fastify';
import type { SesionFirma, ValidacionFirma } from '@pages/firma-electronica/publico/sesion-firma';
import type { DocumentoFirma } from '@pages/firma-electronica/solicitud-firma';
import { CONFIG_FIRMA, estadoFirma, FirmaGuardada, METODOS_FIRMA } from '../../company/firmas';
import type { Demo } from '../../core/area';
import { Attempts } from '../../core/attempts';
import { textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import type { ByLink } from '../../core/routes';
import { marcarRecibida } from '../disciplinario/citacion-recibida';
import { medioDelCodigo, nuevoCodigo } from './codigo-de-firma';
import { Firmado, firmarDocumento, huellaDe } from './documentos-firmados';

const byLink: ByLink = { token: ({ headers }) => headers['x-firma-token'] };

/** "zdva2026" and "ZDVA-2026" are the same code. */
const bare = (codigo: string): string => codigo.replace(/[^a-z0-9]/gi, '').toUpperCase();

/** What workers do with their links, and what anybody can check. */
export function firmaPublicaRoutes(demo: Demo): void {
  const { api, company, events, outbox } = demo;
  const { firmas, configFirma } = company;
  // Counted by sending and not by link, so a new link brings no new tries.
  const guesses = new Attempts(5, 10);

  /** The request behind a link. One that was replaced or annulled says so. */
  const detras = ({ headers }: FastifyRequest): FirmaGuardada => {
    const token = textOf(headers['x-firma-token']);
    const firma = firmas.find((one) => one.token === token || one.tokens_viejos.includes(token));
    // The test for an empty token is needed: a sending is stored with an empty one before
    // darEnlace gives it its own, and would match a request without the header.
    if (!token || !firma) throw refuse(404, 'Este enlace no existe. Revise que esté completo o pida uno nuevo a Talento Humano.');
    // Comes before the comparison of tokens, so that a replaced link of an annulled sending
    // doesn't point to a newer one that is of no use either.
    if (firma.estado === 'anulado') throw refuse(410, 'Talento Humano anuló este envío: ya no hay nada que firmar con este enlace.');
    if (firma.token !== token) throw refuse(410, 'Este enlace se reemplazó por uno más nuevo. Abra el último que recibió.');
    return firma;
  };
  const porFirmar = (request: FastifyRequest): FirmaGuardada => {
    const firma = detras(request);
    const estado = estadoFirma(firma);
    if (estado === 'firmado') throw refuse(409, 'Estos documentos ya están firmados.', { code: 'firmado' });
    if (estado === 'vencido') throw refuse(410, 'El enlace venció. Pida a Talento Humano que le envíe uno nuevo.', { code: 'vencido' });
    return firma;
  };

  // Uses detras and not porFirmar, because a signed sending still opens here, with its signed
  // files and certificates.
  api.get('/public/firma/sesion', 'anyone', ({ request }): SesionFirma => {
    const firma = detras(request);
    const { empresa = '', nit } = configFirma.need(CONFIG_FIRMA);
    const { empleado: nombre, cedula, cargo, correo, firmado_at, codigo } = firma;
    const estado = estadoFirma(firma);
    return {
      empresa,
      nit,
      empleado: { nombre, cedula, cargo },
      estado,
      firmado_at,
      codigo_verificacion: codigo,
      correo,
      codigo_por_correo: !!correo,
      // What a link shows ends with the link.
      documentos:
        estado === 'vencido'
          ? []
          : firma.documentos.map(({ _id, nombre, url, leido, firmado_url, constancia_url }) => ({
              id: _id,
              nombre,
              url,
              leido,
              firmado_url,
              constancia_url,
            })),
    };
  });

  api.post('/public/firma/leido/:id', byLink, ({ params, request }) => {
    const { _id, documentos } = porFirmar(request);
    if (!documentos.some((documento) => documento._id === params.id)) throw notFound();
    // Marking a document twice changes nothing.
    firmas.update(_id, { documentos: documentos.map((one) => (one._id === params.id ? { ...one, leido: true } : one)) });
    events.emit('firma:changed', { _id });
  });

  api.post('/public/firma/codigo', byLink, ({ request }) => {
    const firma = porFirmar(request);
    // This is the address chosen with the latest link: a correction in the worker's file counts
    // from the next link on.
    if (!firma.correo) throw refuse(409, 'No hay un correo a dónde enviarlo. Pida el código en Talento Humano.', { code: 'sin_correo' });
    // Replaces the code mailed before, while one dictated by staff stays good.
    const code = nuevoCodigo(company, firma, 'correo');
    outbox.send({ channel: 'email', to: firma.correo, subject: 'Código para firmar', text: `Su código para firmar es ${code}.`, code });
  });

  api.post('/public/firma/firmar', byLink, async ({ request, body }) => {
    const firma = porFirmar(request);
    if (body['acepta'] !== true) throw refuse(422, 'Marque la casilla para aceptar y firmar.', { code: 'acepta' });
    if (firma.documentos.some(({ leido }) => !leido)) throw refuse(409, 'Primero abra y lea todos los documentos.', { code: 'sin_leer' });
    // Checked before the code is compared, or the right one would still get through after too many
    // wrong ones.
    if (guesses.tooMany(firma._id)) {
      throw refuse(429, 'Escribió varios códigos que no son. Espere diez minutos e intente de nuevo.', { code: 'too_many_attempts' });
    }
    const medio = medioDelCodigo(firma, textOf(body['codigo']).trim());
    if (!medio) {
      guesses.count(firma._id);
      throw refuse(422, 'El código no es correcto o ya venció. Revíselo o pida otro.', { code: 'codigo' });
    }
    const trazo = textOf(body['firma']);
    // Looks only at the beginning; a picture that can't be decoded is refused by firmarDocumento.
    if (!trazo.startsWith('data:image/png;base64,')) throw refuse(422, 'Dibuje su firma en el recuadro.', { code: 'firma' });

    const firmado: Firmado = { trazo, firmado_at: new Date().toISOString(), metodo: METODOS_FIRMA[medio] };
    const documentos: DocumentoFirma[] = [];
    // The sending is saved only after the last document. If one of them fails, it stays pending
    // with its code, and the worker can try again.
    for (const documento of firma.documentos) documentos.push(await firmarDocumento(demo, firma, documento, firmado));
    // Meanwhile it may have been annulled, or signed by a second press.
    porFirmar(request);
    // There must be no await between the check above and this update: without one, no other
    // request can come between them and sign or annul the sending.
    firmas.update(firma._id, { estado: 'firmado', documentos, firmado_at: firmado.firmado_at, metodo: firmado.metodo, codigos: {} });
    events.emit('firma:changed', { _id: firma._id });
    const { origen, empleado } = firma;
    // A signed summons also counts as received in the disciplinary case it came from.
    if (origen?.area === 'disciplinario' && origen.documento === 'citacion') marcarRecibida(demo, origen.id, 'firma electrónica', empleado);
  });

  api.get('/public/firma/validar/:codigo', 'anyone', ({ params }): ValidacionFirma => {
    const firma = firmas.find(({ codigo }) => bare(codigo) === bare(params.codigo));
    if (!firma) throw notFound();
    const { empresa, nit } = configFirma.need(CONFIG_FIRMA);
    const { empleado: firmante, cedula, firmado_at, metodo, documentos } = firma;
    // Here valido says that the code belongs to a sending; whether that was signed is told by
    // estado. The hashes are worked out from the stored files at each check, and an unsigned
    // document has null for the second.
    return {
      valido: true,
      estado: estadoFirma(firma),
      empresa,
      nit,
      firmante,
      cedula,
      firmado_at,
      metodo,
      documentos: documentos.map(({ nombre, url, firmado_url }) => ({
        nombre,
        huella_original: huellaDe(demo, url),
        huella_firmado: firmado_url ? huellaDe(demo, firmado_url) : null,
      })),
    };
  });
}
