/*
 * Serves conversations to the staff and plays the people who write in. Staff routes look the
 * conversation up, check whether the step is allowed and leave the change of messages, stages and
 * status to the shared line object, which also starts receipts and events. Control actions find or
 * create a conversation and feed the same line object, so a simulated message has the same
 * consequences as the rest. A repeating timer adds chance messages to recent conversations.
 * Answers go through one view that renames fields according to the line.
 */
import type { ConversacionRecibida } from '@pages/agente-bot/conversacion';
import type { MensajeConversacion } from '@pages/agente-bot/mensaje';
import { matchesAllWords } from '@core/lists/word-filter';
import { capitalizePersonName } from '@core/names/capitalize';
import type { ConversacionGuardada, MensajeGuardado } from '../../company/agente-bot';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { ahora, conId } from './con-id';
import type { Linea } from './linea';

/**
 * The conversation's identifier is dropped because the caller already knows which conversation was
 * asked for.
 */
const mensajeDe = ({ conversacionId: _, ...mensaje }: MensajeGuardado): MensajeConversacion => conId(mensaje);

/** Conversations and what is written in them, for the staff and, by the control path, for those who write to the company. */
export function rutasConversaciones(demo: Demo, linea: Linea): void {
  const { api, company, control, timers } = demo;
  const { conversacionesBot, contactosBot, mediosBot } = company;

  /** Lines of either kind name some fields in their own way. */
  const vista = (una: ConversacionGuardada, expand: string): ConversacionRecibida => {
    const { estadoId, asignadoA, noLeidos, ultimoMensajeEn } = una;
    // The official line answers with names such as 'currentStateId' and 'unreadCount'; other lines
    // keep the stored names. A new field that differs has to be added to both branches below.
    const oficial = una.lineaId === 'linea-oficial';
    const contacto = linea.contactoDe(una);
    // Looked up on request only, as it filters and sorts the messages for each conversation
    // listed. Internal notes are passed over, so a preview shows what was exchanged with the
    // contact.
    const ultimo = expand.includes('ultimoMensaje')
      ? linea.mensajesDe(una._id).findLast(({ senderType }) => senderType !== 'internal_note')
      : null;
    return {
      id: una._id,
      esGrupo: una.esGrupo,
      modo: una.modo,
      status: una.status,
      etapaMovidaPor: una.etapaMovidaPor,
      updatedAt: ultimoMensajeEn,
      ...(oficial
        ? { currentStateId: estadoId, agenteUserId: asignadoA, unreadCount: noLeidos, lastMessageAt: ultimoMensajeEn }
        : { estadoId, asignadoA, noLeidos, ultimoMensajeEn }),
      ventana: linea.ventanaDe(una),
      ...(expand.includes('contacto') && contacto ? { contacto } : {}),
      ...(ultimo ? { ultimoMensaje: { texto: ultimo.texto, contentType: ultimo.contentType } } : {}),
    };
  };

  api.get('/agente-bot/conversaciones', 'agente_bot.read', ({ query }) => {
    // These three are dealt with here and kept from the general list helper, which gets the
    // remaining parameters for its own filtering and paging.
    const { expand = '', scope, search, ...resto } = query;
    const buscadas = conversacionesBot.filter((una) => {
      const { nombre, email, telefono } = linea.contactoDe(una) ?? {};
      if (scope === 'sin_asignar' && una.asignadoA) return false;
      // The words are looked for in name, mail and number together, so 'ana 315' can match one
      // word in the name and the other in the number. The line break keeps a word from matching
      // across two fields.
      return !search || matchesAllWords([nombre, email, telefono?.celularCompleto].join('\n'), search);
    });
    const { items, total } = answerList(buscadas, resto, { sort: '-ultimoMensajeEn' });
    return { items: items.map((una) => vista(una, expand)), total };
  });
  api.get('/agente-bot/conversaciones/cola', 'agente_bot.read', () => {
    // Closed conversations wait for nobody, even if no agent is set.
    const cola = conversacionesBot.filter(({ status, asignadoA }) => status === 'abierta' && !asignadoA);
    return { items: cola.map((una) => vista(una, 'contacto')), total: cola.length };
  });
  api.get('/agente-bot/conversaciones/:id', 'agente_bot.read', ({ params }) => ({
    conversation: vista(conversacionesBot.need(params.id), 'contacto'),
    messages: linea.mensajesDe(params.id).map(mensajeDe),
  }));
  // Gives the latest messages, oldest first: with a limit of 3 and ten messages, the eighth to the
  // tenth. A missing, zero or unreadable limit counts as 50.
  api.get('/agente-bot/conversaciones/:id/mensajes', 'agente_bot.read', ({ params, query }) => ({
    items: linea
      .mensajesDe(conversacionesBot.need(params.id)._id)
      .slice(-(Number(query['limit']) || 50))
      .map(mensajeDe),
  }));

  const autor = ({ nombres, apellidos }: { nombres: string; apellidos: string }): string => capitalizePersonName(`${nombres} ${apellidos}`);

  // Checks run from the content (422) to the state of the conversation (409), and nothing is
  // stored until all have passed. A file without text is allowed, text without a file as well.
  api.post('/agente-bot/conversaciones/:id/mensajes', 'agente_bot.read', ({ params, body, user }) => {
    const una = conversacionesBot.need(params.id);
    const [texto, mediaRef, contentType] = ['texto', 'mediaRef', 'contentType'].map((campo) => textOf(body[campo]));
    const { telefono, bsuid } = linea.contactoDe(una) ?? {};
    if (!texto?.trim() && !mediaRef) throw refuse(422, 'El mensaje está vacío.');
    if (mediaRef && !mediosBot.get(mediaRef)) throw refuse(422, 'Ese archivo ya no está. Adjúntalo de nuevo.');
    // Groups need no number. For a deleted contact the copy kept on the conversation supplies it.
    if (!una.esGrupo && !telefono?.celularCompleto && !bsuid) throw refuse(409, 'Este contacto no tiene a dónde escribirle.');
    if (!linea.ventanaDe(una).abierta) throw refuse(409, 'Se cerró la ventana de 24 horas: WhatsApp no entregaría este mensaje.');
    const enviado = linea.envia(una._id, {
      senderType: 'agent',
      autorNombre: autor(user.employee),
      texto: texto || null,
      ...(mediaRef ? { mediaRef, contentType: contentType || 'documento' } : {}),
    });
    return mensajeDe(enviado);
  });
  // Goes through 'escribe' and not 'envia', so a note gets no receipts and needs no open window.
  // It does not move the conversation up the list either.
  api.post('/agente-bot/conversaciones/:id/notas', 'agente_bot.read', ({ params, body, user }) => {
    const texto = textOf(body['texto']).trim();
    if (!texto) throw refuse(422, 'La nota está vacía.');
    const { _id } = conversacionesBot.need(params.id);
    return mensajeDe(linea.escribe(_id, { direccion: 'out', senderType: 'internal_note', autorNombre: autor(user.employee), texto }));
  });
  api.post('/agente-bot/conversaciones/:id/pedir-numero', 'agente_bot.read', ({ params }) =>
    mensajeDe(
      linea.envia(conversacionesBot.need(params.id)._id, {
        senderType: 'agent',
        contentType: 'botones',
        texto: '¿Nos compartes tu número para poder llamarte? Toca «Compartir info. de contacto».',
      }),
    ),
  );

  // Registers a route that changes one conversation and answers with no body. The lookup comes
  // first, so an unknown identifier is refused before the change runs. The cast is there because
  // the path is put together from a variable.
  const cambio = (ruta: string, cambia: (id: string, body: Fields) => void, con: 'post' | 'put' = 'post'): void => {
    api[con](`/agente-bot/conversaciones/:id/${ruta}`, 'agente_bot.read', ({ params, body }) => {
      cambia(conversacionesBot.need((params as { id: string }).id)._id, body);
    });
  };
  cambio('leida', (id) => conversacionesBot.update(id, { noLeidos: 0 }));
  cambio('cerrar', linea.cierra);
  cambio('reabrir', linea.reabre);
  // Mode and stage stay as they are; an open conversation turns up in the queue again.
  cambio('liberar', (id) => conversacionesBot.update(id, { asignadoA: null }));
  cambio('asignar', (id, { agentUserId }) => {
    // The agent is looked up before anything is stored, so an unknown one leaves the conversation
    // untouched.
    conversacionesBot.update(id, { asignadoA: company.agentesBot.need(textOf(agentUserId))._id });
    linea.toma(id);
  });
  cambio(
    'modo',
    (id, { modo }) => {
      if (modo !== 'ia' && modo !== 'humano') throw refuse(422, 'Ese modo no existe.');
      conversacionesBot.update(id, { modo });
      // Going back to 'ia' moves no stage, since only a takeover has a rule for it.
      if (modo === 'humano') linea.toma(id);
    },
    'put',
  );
  cambio(
    'etapa',
    (id, { stateId }) => {
      linea.mueve(id, textOf(stateId));
    },
    'put',
  );

  /* Opening a closed window again */
  api.get('/agente-bot/recuperacion', 'agente_bot.read', () => linea.ajustes().recuperacion);
  // Sends the template without looking at the window, as this is the way to write when it is
  // closed. The number of attempts is limited instead, and the count starts again when the contact
  // writes.
  api.post('/agente-bot/recuperacion/:id', 'agente_bot.read', ({ params, user }) => {
    const autorNombre = autor(user.employee);
    const { _id, recuperaciones } = conversacionesBot.need(params.id);
    // Without a configured limit there are no attempts at all.
    const { activa, tope = 0, plantilla } = linea.ajustes().recuperacion;
    if (!activa || recuperaciones >= tope) throw refuse(409, 'Ya no quedan intentos con esta persona.');
    // Two operators may see the same closed window.
    const ultimo = linea.mensajesDe(_id).findLast(({ senderType }) => senderType !== 'internal_note');
    // Concerns a template by somebody else, less than a minute old. The same operator may send the
    // next one at once, within the limit.
    const deOtro = ultimo?.contentType === 'plantilla' && ultimo.autorNombre !== autorNombre;
    if (deOtro && Date.parse(ultimo.createdAt) > Date.now() - 60_000) {
      throw refuse(409, 'Alguien del equipo se lo acaba de enviar. Espera a que conteste.');
    }
    linea.envia(_id, { senderType: 'agent', autorNombre, contentType: 'plantilla', texto: plantilla?.texto });
    conversacionesBot.update(_id, { recuperaciones: recuperaciones + 1 });
    // The count was read before the update, hence the extra one: with a limit of 2 and none used,
    // 1 is left.
    return { categoriaCambiada: false, restantes: tope - recuperaciones - 1 };
  });

  /* Those who write to the company. Each takes `conversacion` (its identifier), `nombre` of a contact or `numero`; else the newest open one is meant. */
  const quien = ({ conversacion, nombre, numero }: Fields): string => {
    if (conversacion) return conversacionesBot.need(textOf(conversacion))._id;
    if (numero || nombre) {
      const una = conversacionesBot.find((otra) => {
        const contacto = linea.contactoDe(otra);
        return numero ? contacto?.telefono?.celularCompleto === textOf(numero) : contacto?.nombre === textOf(nombre);
      });
      // A name alone gets an invented number: the prefix and the last seven digits of the clock,
      // twelve digits in all.
      return una?._id ?? nuevo(textOf(nombre), textOf(numero) || `57315${String(Date.now()).slice(-7)}`);
    }
    const abiertas = conversacionesBot.filter(({ status }) => status === 'abierta');
    // The times are ISO strings in UTC, so comparing them as text puts the newest first.
    const [una] = abiertas.sort((a, b) => b.ultimoMensajeEn.localeCompare(a.ultimoMensajeEn));
    if (!una) throw refuse(404, 'There is no open conversation.');
    return una._id;
  };
  /** Contacts come into being as soon as somebody writes. */
  const nuevo = (nombre: string, celularCompleto: string): string => {
    const contacto = contactosBot.put({ _id: newId(), nombre, telefono: { celularCompleto }, canal: 'cloud', createdAt: ahora() });
    return abreConversacion(demo, linea, contacto._id)._id;
  };
  // A contact writes: { "nombre": "Ana Gil", "texto": "Hola" }; with "tipo": "imagen" | "voz" | "documento" a file.
  control.action('whatsapp', ({ texto, tipo, ...datos }) => {
    // The type also names the sample file: 'imagen' refers to 'muestra-imagen'.
    const escrito = { texto: textOf(texto), ...(tipo ? { contentType: textOf(tipo), mediaRef: `muestra-${textOf(tipo)}` } : {}) };
    const mensaje = linea.recibe(quien(datos), escrito);
    return { conversacion: mensaje.conversacionId, mensaje: mensaje._id };
  });
  // What was sent last gets its receipt now: { "status": "leido" } or { "status": "fallido", "motivo": "…" }
  control.action('whatsapp-acuse', ({ status, motivo, ...datos }) => {
    // Internal notes are stored as outgoing, too, and have to be skipped, as no contact receives
    // them.
    const ultimo = linea
      .mensajesDe(quien(datos))
      .findLast(({ direccion, senderType }) => direccion === 'out' && senderType !== 'internal_note');
    if (ultimo) linea.acusa(ultimo._id, textOf(status) || 'leido', textOf(motivo) || undefined);
    return { mensaje: ultimo?._id };
  });
  // Time has passed since the contact wrote: { "horas": 25 }
  control.action('whatsapp-espera', ({ horas, ...datos }) => {
    const id = quien(datos);
    const hace = new Date(Date.now() - Number(horas ?? 25) * 3_600_000).toISOString();
    // Only the time that the window is reckoned from is set back; the messages keep their dates.
    conversacionesBot.update(id, { ultimaEntradaEn: hace });
    return { conversacion: id };
  });

  const FRASES = [
    '¿Siguen ahí?',
    'Buenas, una pregunta sobre el servicio',
    '¿Cuánto vale la vigilancia por horas?',
    'Gracias',
    '¿A qué hora abren?',
  ];
  timers.every(50, () => {
    // Picks among the twelve open conversations with the latest activity. With none open the pick
    // is undefined and the round passes without a message.
    const recientes = answerList(conversacionesBot.all(), { status: 'abierta', limit: '12' }, { sort: '-ultimoMensajeEn' }).items;
    const una = recientes[Math.floor(Math.random() * recientes.length)];
    if (una) linea.recibe(una._id, { texto: FRASES[Math.floor(Math.random() * FRASES.length)] });
  });
}

/** The open conversation with a contact, or a new one. */
export function abreConversacion({ company }: Demo, linea: Linea, contactId: string): ConversacionGuardada {
  const { conversacionesBot } = company;
  // Status plays no part in the search, so a contact who already has a conversation does not get a
  // second one here.
  const abierta = conversacionesBot.find((una) => una.contactId === contactId);
  if (abierta) return abierta;
  // Starts in the default funnel's stage that carries the 'arrancaIA' rule, otherwise in the first
  // stage of the first funnel that has any.
  const entrada = company.embudosBot.find(({ esDefault }) => !!esDefault)?.estados?.find(({ reglas }) => reglas?.arrancaIA);
  const estadoId = entrada?._id ?? linea.etapas()[0]?._id ?? '';
  return conversacionesBot.put({
    _id: newId(),
    contactId,
    lineaId: 'linea-oficial',
    esGrupo: false,
    modo: 'ia',
    status: 'abierta',
    estadoId,
    etapaMovidaPor: 'sistema',
    asignadoA: null,
    noLeidos: 0,
    ultimoMensajeEn: ahora(),
    // Nobody has written yet: WhatsApp would take templates only.
    ultimaEntradaEn: new Date(0).toISOString(),
    recuperaciones: 0,
  });
}
