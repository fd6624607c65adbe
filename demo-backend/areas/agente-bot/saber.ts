/*
 * Registers the routes for the assistant's prompt, uploaded files, knowledge sources and data
 * queries, and keeps what they save in the company's collections. An upload answers with a
 * mediaRef, a document source is created with that reference, and indexa then plays out the
 * reading: the source is indexando at once, and a timer settles it as indexado or error. The
 * outcome hangs on the file's name and size, not on its contents. The link from source to upload
 * lives in the in-memory map archivoDe, so a source missing there is judged by its title.
 */
import type { UsoMedia, Voces } from '@pages/agente-bot/prompt/uso-media';
import { AJUSTES_BOT } from '../../company/agente-bot';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { isOutside } from '../../core/outside-address';
import { isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { ahora, conId } from './con-id';

/** In seconds. */
const INDEXACION = 4;
/**
 * In bytes: 20,971,520. The test is strict, so a file of exactly this size still passes.
 */
const TOPE_DOCUMENTO = 20 * 2 ** 20;

/** What keeps a document from being read is told by its name here. */
const FALLAS: readonly (readonly [RegExp, string])[] = [
  [/escane|foto/i, 'DOC_SIN_TEXTO'],
  [/clave|protegid|contrase/i, 'DOC_PROTEGIDO'],
  [/da[ñn]ad|corrupt/i, 'DOC_CORRUPTO'],
  [/p[aá]ginas/i, 'DOC_DEMASIADAS_PAGINAS'],
  [/^(?!.*\.(pdf|docx?|txt|md|csv)$)/i, 'DOC_FORMATO_NO_SOPORTADO'],
];

/** What a query's system would answer; nobody is called. */
const PRUEBAS: Readonly<Record<string, object>> = {
  'Estado del contrato': { servicio: 'Vigilancia 24 horas', renueva: '2027-03-31', estado: 'vigente' },
  'Vacantes abiertas': { cargos: ['Guarda de seguridad', 'Supervisor de zona', 'Operador de medios'] },
};

const VOCES: Voces = {
  neutrales: [
    { id: 'vz-1', nombre: 'Valentina', desc: 'cercana y pausada' },
    { id: 'vz-2', nombre: 'Mateo', desc: 'formal' },
    { id: 'vz-3', nombre: 'Lucía', desc: 'juvenil', estado: 'beta' },
  ],
  propias: [{ id: 'voz-marovia' }],
};

/** What the assistant is told, knows, may ask and understands. */
export function rutasSaber({ api, company, files, timers }: Demo): void {
  const { ajustesBot, fuentesBot, consultasBot, mediosBot, mensajesBot } = company;

  api.get('/agente-bot/prompt', 'agente_bot.read', () => ({ systemPrompt: ajustesBot.need(AJUSTES_BOT).systemPrompt }));
  api.put('/agente-bot/prompt', 'agente_bot.read', ({ body }) => {
    const systemPrompt = textOf(body['systemPrompt']);
    // Exactly 30,000 characters are still accepted, counted as JavaScript string length.
    if (systemPrompt.length > 30_000) throw refuse(422, 'El tope son 30.000 caracteres.');
    ajustesBot.update(AJUSTES_BOT, { systemPrompt });
  });

  /* Files */
  api.post('/agente-bot/media', 'agente_bot.read', ({ body }) => {
    // The fallback name has no extension, so a document made from such an upload ends as
    // DOC_FORMATO_NO_SOPORTADO.
    const nombre = textOf(body['filename']) || 'archivo';
    // Buffer.from does not throw on malformed base64 but skips what it cannot decode, so the
    // length check below also catches text that decodes to nothing.
    const bytes = Buffer.from(textOf(body['contenidoBase64']), 'base64');
    if (!bytes.length) throw refuse(422, 'El archivo llegó vacío.');
    const { url } = files.keep('agente-bot', bytes, nombre);
    return { mediaRef: mediosBot.put({ _id: newId(), url, nombre, tamano: bytes.length })._id };
  });
  api.get('/agente-bot/media/uso', 'agente_bot.read', (): UsoMedia => {
    const voces = mensajesBot.filter(({ contentType }) => contentType === 'voz').length;
    // Each voice message adds two minutes to a fixed base: 10 of them give 1200, or 48 % of 2500.
    // The percentage is not capped, and passes 100 after 660 messages.
    const usado = 1180 + voces * 2;
    return {
      periodo: ahora().slice(0, 7).replace('-', ''),
      stt: { habilitado: true, usado, unidad: 'minutos', tope: 2500, pct: (usado / 2500) * 100 },
      ocr: { habilitado: true, usado: 342, unidad: 'páginas' },
      tts: { habilitado: true, usado: 96.5, unidad: 'minutos', tope: 120, pct: 80.4 },
    };
  });
  api.get('/agente-bot/media/voces', 'agente_bot.read', () => VOCES);
  api.get('/agente-bot/media/:ref', 'agente_bot.read', ({ params }) => ({ url: mediosBot.need(params.ref).url }));

  /* Knowledge */
  const indexa = (id: string): void => {
    // Clearing codigoError here is what lets a source that failed before end clean, since the
    // indexado update below does not touch that field.
    fuentesBot.update(id, { estadoIndexacion: 'indexando', codigoError: null });
    timers.after(INDEXACION, () => {
      const fuente = fuentesBot.get(id);
      // The source may have been deleted while the timer was running.
      if (!fuente) return;
      // Without a known upload the title stands in for the file name and the size counts as 0:
      // "Manual escaneado" is tested as "Manual escaneado.pdf" and ends as DOC_SIN_TEXTO.
      const { nombre, tamano = 0 } = mediosBot.get(archivoDe.get(id) ?? '') ?? { nombre: `${fuente.titulo ?? ''}.pdf` };
      // The first pattern that matches wins, so the order of FALLAS matters, and size is looked at
      // only when no pattern matched.
      const falla = FALLAS.find(([señal]) => señal.test(nombre))?.[1] ?? (tamano > TOPE_DOCUMENTO ? 'DOC_DEMASIADO_GRANDE' : null);
      // A text source is indexed whatever its name says. Chunks are one per started 600 characters
      // and at least one: 1300 characters give 3, and a source without contenido counts as 9000,
      // giving 15.
      if (fuente.tipo === 'documento' && falla)
        fuentesBot.update(id, { estadoIndexacion: 'error', codigoError: falla, chunksIndexados: 0 });
      else
        fuentesBot.update(id, {
          estadoIndexacion: 'indexado',
          chunksIndexados: Math.max(1, Math.ceil((fuente.contenido?.length ?? 9000) / 600)),
        });
    });
  };
  // Declared after indexa, which works because indexa reads it only inside the timer's callback.
  const archivoDe = new Map<string, string>();

  api.get('/agente-bot/conocimiento', 'agente_bot.read', () => fuentesBot.all().reverse().map(conId));
  api.get('/agente-bot/conocimiento/:id', 'agente_bot.read', ({ params }) => conId(fuentesBot.need(params.id)));
  api.post('/agente-bot/conocimiento', 'agente_bot.read', ({ body }) => {
    const [tipo, titulo, contenido, mediaRef] = ['tipo', 'titulo', 'contenido', 'mediaRef'].map((campo) => textOf(body[campo]));
    // A document needs an upload that exists, while everything else needs text that is more than
    // blanks. Any tipo other than documento is then stored as texto.
    if (tipo === 'documento' ? !mediosBot.get(mediaRef ?? '') : !contenido?.trim()) throw refuse(422, 'No llegó nada que indexar.');
    const fuente = fuentesBot.put({
      _id: newId(),
      tipo: tipo === 'documento' ? tipo : 'texto',
      titulo: titulo || null,
      contenido: contenido || null,
      createdAt: ahora(),
    });
    if (mediaRef) archivoDe.set(fuente._id, mediaRef);
    indexa(fuente._id);
    // Read again after indexa, so that the answer carries the indexando state just written.
    return conId(fuentesBot.need(fuente._id));
  });
  api.post('/agente-bot/conocimiento/:id/reindexar', 'agente_bot.read', ({ params }) => {
    indexa(fuentesBot.need(params.id)._id);
  });
  api.delete('/agente-bot/conocimiento/:id', 'agente_bot.read', ({ params }) => {
    fuentesBot.remove(params.id);
  });

  /* Data queries */
  const consulta = (body: Readonly<Record<string, unknown>>) => {
    const [titulo, url] = [textOf(body['titulo']).trim(), textOf(body['url']).trim()];
    if (!titulo || !/^https?:\/\/./i.test(url)) throw refuse(422, 'Faltan el título o la dirección.');
    if (!isOutside(url)) throw refuse(422, 'No se admiten direcciones de red interna.');
    // What is left out of a save was emptied in its form.
    const { descripcion = null, camposEnviar = [], metodo, estado } = body;
    return { titulo, url, descripcion, camposEnviar, metodo, estado } as Omit<ReturnType<typeof consultasBot.need>, '_id'>;
  };
  api.get('/agente-bot/endpoints-datos', 'agente_bot.read', () => ({ items: consultasBot.all().map(conId) }));
  api.post('/agente-bot/endpoints-datos', 'agente_bot.read', ({ body }) => conId(consultasBot.put({ _id: newId(), ...consulta(body) })));
  // The stored record is spread first, so only its _id and fields that consulta does not return
  // survive the save.
  api.patch('/agente-bot/endpoints-datos/:id', 'agente_bot.read', ({ params, body }) =>
    conId(consultasBot.put({ ...consultasBot.need(params.id), ...consulta(body) })),
  );
  api.delete('/agente-bot/endpoints-datos/:id', 'agente_bot.read', ({ params }) => {
    consultasBot.remove(params.id);
  });
  api.post('/agente-bot/endpoints-datos/:id/probar', 'agente_bot.read', ({ params, body }) => {
    const { titulo, camposEnviar } = consultasBot.need(params.id);
    const muestra = isRecord(body['sampleBody']) ? body['sampleBody'] : {};
    // A required field counts as sent when its key is present, even with an empty or null value.
    const falta = camposEnviar?.find(({ nombre, requerido }) => requerido && !(nombre in muestra));
    if (falta) return { ok: false, status: 422, ms: 41, error: `Falta ${falta.nombre}` };
    // Looked up by the exact title, so renaming a query turns its prepared answer into the timeout
    // below.
    const respuesta = PRUEBAS[titulo];
    if (!respuesta) return { ok: false, ms: 8000, error: 'La dirección no respondió a tiempo' };
    return { ok: true, status: 200, ms: 153, muestra: JSON.stringify(respuesta, null, 2) };
  });
}
