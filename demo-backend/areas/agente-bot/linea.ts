/*
 * Holds the rules of the messaging line and returns them as one object that the routes share. An
 * incoming message reopens the conversation, is stored, raises the unread count, is announced to
 * the consoles, and after a delay lets the assistant answer or hand over to a person. An outgoing
 * message is stored as pending, and timers then bring its receipts. Stages follow along: rules
 * move a conversation forward within its funnel, staff move it anywhere, and the closing stage
 * goes together with the closed status. State lives in the company's collections and is read again
 * whenever a timer fires.
 */
import type { Agente } from '@pages/agente-bot/asistente';
import type { Contacto } from '@pages/agente-bot/contacto';
import type { AcuseEntrega, MensajeEntrante } from '@pages/agente-bot/mensaje';
import type { EtapaEmbudo, ReglaEtapa } from '@pages/agente-bot/embudo';
import { AJUSTES_BOT, AjustesAgente, ConversacionGuardada, MensajeGuardado, NUMERO_QUE_FALLA } from '../../company/agente-bot';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { refuse } from '../../core/refusal';
import { ahora, conId } from './con-id';
import { sigueAqui } from './cuenta';
import { atiende } from './horario';

const DIA_MS = 86_400_000;
/** Only who may read the assistant hears of it. */
const SALA = 'agente_bot';

/** In seconds: what takes its time. */
const ENTREGA = 1.5;
/**
 * Counted from sending, like the delivery, so it has to be the longer of the two.
 */
const LECTURA = 4;
const RESPUESTA_IA = 2.5;

/**
 * The position is the rank. Failure stands last and can thus follow any other status; a status
 * that is not listed ranks below all and is ignored.
 */
const ORDEN_ACUSES = ['pendiente', 'entregado', 'leido', 'fallido'];

const PIDE_PERSONA = /\b(persona|asesor|asesora|humano|alguien que me atienda)\b/i;
/**
 * The first match wins, so the order matters: '¿Cuánto vale la vigilancia por horas?' contains
 * both 'vale' and 'hora' and gets the answer about prices.
 */
const RESPUESTAS: readonly (readonly [RegExp, string])[] = [
  [/preci|cotiz|vale|cuesta/i, 'Con gusto te cotizamos. ¿En qué ciudad es y cuántas horas al día lo necesitas?'],
  [/hora|abren|atienden/i, 'Atendemos de lunes a viernes de *8:00 a. m. a 6:00 p. m.*'],
  [/trabajo|vacante|hoja de vida/i, 'Puedes enviar tu hoja de vida por aquí en PDF. Talento humano la revisa y te escribe.'],
  [/gracias/i, '¡Con gusto! Aquí estamos para lo que necesites.'],
];
const OTRA_RESPUESTA = 'Gracias por escribirnos. ¿Me cuentas un poco más para ayudarte mejor?';

type Escrito = Pick<MensajeGuardado, 'direccion'> & Partial<MensajeGuardado>;

/** The company's messaging line: what goes in and out, and what follows from it. */
export function lineaDe({ company, events, timers }: Demo) {
  const { conversacionesBot, mensajesBot, contactosBot, embudosBot, agentesBot, ajustesBot } = company;

  const ajustes = (): AjustesAgente => ajustesBot.need(AJUSTES_BOT);
  const etapas = (): EtapaEmbudo[] => embudosBot.all().flatMap(({ estados = [] }) => estados);
  // Stages know nothing of their funnel, so it is found through them. An unknown stage gives an
  // empty list, and rules then move nothing.
  const embudoDe = (estadoId: string): readonly EtapaEmbudo[] =>
    embudosBot.find(({ estados = [] }) => estados.some(({ _id }) => _id === estadoId))?.estados ?? [];
  const contactoDe = ({ contactId, contactoBorrado }: ConversacionGuardada): Contacto | undefined => {
    const contacto = contactosBot.get(contactId);
    // After a deletion the copy stored on the conversation takes over, so its name and number stay
    // available.
    return contacto ? conId(contacto) : contactoBorrado;
  };
  const mensajesDe = (conversacionId: string): MensajeGuardado[] =>
    mensajesBot.filter((uno) => uno.conversacionId === conversacionId).sort((a, b) => a.createdAt.localeCompare(b.createdAt));

  // The window lasts 24 hours from the contact's last message: after 23 hours it is open, after 25
  // it is closed. Groups and lines of another kind than 'cloud' have none and count as open.
  const ventanaDe = ({ lineaId, esGrupo, ultimaEntradaEn }: ConversacionGuardada) => {
    const expiraEn = new Date(Date.parse(ultimaEntradaEn) + DIA_MS);
    const aplica = !esGrupo && company.lineasBot.get(lineaId)?.tipo === 'cloud';
    return aplica
      ? { aplica, abierta: expiraEn.getTime() > Date.now(), expiraEn: expiraEn.toISOString() }
      : { aplica: false, abierta: true };
  };

  /** Rules only lead on; back is for people. */
  const mueveRegla = (id: string, cumple: (etapa: EtapaEmbudo) => boolean): void => {
    const { estadoId } = conversacionesBot.need(id);
    const embudo = embudoDe(estadoId);
    // A stage that is not found has position -1, so a funnel without a matching stage leaves the
    // conversation where it is. From position 3, a match at 1 is ignored and one at 4 is taken.
    const [de, a] = [embudo.findIndex(({ _id }) => _id === estadoId), embudo.findIndex(cumple)];
    const destino = embudo[a]?._id;
    if (a > de && destino) conversacionesBot.update(id, { estadoId: destino, etapaMovidaPor: 'sistema' });
  };
  const conRegla =
    (regla: ReglaEtapa) =>
    ({ reglas }: EtapaEmbudo): boolean =>
      !!reglas?.[regla];

  const escribe = (conversacionId: string, escrito: Escrito): MensajeGuardado => {
    // What the caller passes overrides the defaults before it, but the conversation's identifier
    // comes last and cannot be overridden.
    const mensaje = mensajesBot.put({ _id: newId(), contentType: 'texto', createdAt: ahora(), ...escrito, conversacionId });
    // Lists are sorted by this time, and a note among the staff is no news from or for the
    // contact.
    if (mensaje.senderType !== 'internal_note') conversacionesBot.update(conversacionId, { ultimoMensajeEn: mensaje.createdAt });
    return mensaje;
  };

  /** A receipt, told to every console; one that comes late changes nothing. */
  const acusa = (id: string, status: string, motivo?: string): void => {
    const mensaje = mensajesBot.get(id);
    // Equal rank is dropped as well, so a repeated receipt is not announced twice. Once 'leido' is
    // set, the 'entregado' of a slower timer has no effect.
    if (!mensaje || ORDEN_ACUSES.indexOf(status) <= ORDEN_ACUSES.indexOf(mensaje.status ?? 'pendiente')) return;
    mensajesBot.put({ ...mensaje, status, ...(motivo ? { payload: { motivoFallo: motivo } } : {}) });
    const acuse: AcuseEntrega = { conversationId: mensaje.conversacionId, messageId: id, status, ...(motivo ? { motivo } : {}) };
    events.emit('agente_bot:message.status', acuse, SALA);
  };

  /** Something goes out to the contact. Consoles learn of it by its receipts. */
  const envia = (id: string, escrito: Omit<Escrito, 'direccion'>): MensajeGuardado => {
    const mensaje = escribe(id, { direccion: 'out', status: 'pendiente', ...escrito });
    // This number gets a failure as its sole receipt and never the other two, which gives the
    // console a case to show.
    if (contactoDe(conversacionesBot.need(id))?.telefono?.celularCompleto === NUMERO_QUE_FALLA) {
      timers.after(ENTREGA, () => {
        acusa(mensaje._id, 'fallido', 'El número no tiene una cuenta de WhatsApp activa');
      });
      return mensaje;
    }
    timers.after(ENTREGA, () => {
      acusa(mensaje._id, 'entregado');
    });
    timers.after(LECTURA, () => {
      acusa(mensaje._id, 'leido');
    });
    return mensaje;
  };

  /** Who gets the next conversation: nobody while they wait for somebody to take them, and out of hours. */
  const libre = (): string | null => {
    const { empresa, horario } = ajustes();
    if (empresa.modoAsignacion === 'manual') return null;
    // Own hours count only if inheriting is switched off explicitly and there are some; otherwise
    // the company's apply.
    const atiendeAhora = ({ heredaHorario, horario: propio }: Partial<Agente>): boolean =>
      atiende(heredaHorario === false && propio ? propio : horario);
    const uno = agentesBot.find(
      (otro) => !!otro.atiendePublico && otro.estado === 'en_linea' && sigueAqui(company, otro) && atiendeAhora(otro),
    );
    return uno?._id ?? null;
  };
  const pasaAPersona = (id: string): void => {
    mueveRegla(id, conRegla('disparaAsignacion'));
    const agente = libre();
    // With nobody free the field is left out, so an agent who is already assigned stays.
    conversacionesBot.update(id, { modo: 'humano', ...(agente ? { asignadoA: agente } : {}) });
  };

  const contestaIa = (id: string, texto: string): void => {
    // Read when the timer fires and not when the message came in: if somebody took over in the
    // meantime, the mode is 'humano' and the assistant keeps silent. A conversation that no longer
    // exists ends here, too.
    const { modo, lineaId = '', esGrupo } = conversacionesBot.get(id) ?? {};
    if (modo !== 'ia') return;
    const { iaActiva, iaGruposActiva } = company.lineasBot.get(lineaId) ?? {};
    // Where the assistant is switched off, the contact goes to a person without an answer. Groups
    // need a switch of their own as well.
    if (!iaActiva || (esGrupo && !iaGruposActiva)) {
      pasaAPersona(id);
      return;
    }
    // Whole words only, regardless of case: 'asesor' asks for a person, 'asesoría' does not have
    // to.
    if (!PIDE_PERSONA.test(texto)) {
      envia(id, { senderType: 'ia', texto: RESPUESTAS.find(([tema]) => tema.test(texto))?.[1] ?? OTRA_RESPUESTA });
      mueveRegla(id, conRegla('atiendeIA'));
      return;
    }
    // The announcement goes out before the handover, so the contact is told first.
    envia(id, { senderType: 'ia', texto: 'Claro, te paso con una persona del equipo.' });
    pasaAPersona(id);
  };

  const reabre = (id: string): void => {
    const { status, estadoId, estadoAntes } = conversacionesBot.need(id);
    // An open conversation is left alone, which is why an incoming message can call this without
    // checking.
    if (status !== 'cerrada') return;
    // Out of the closing stage again, or the next closing would have nowhere to go.
    conversacionesBot.update(id, { status: 'abierta', estadoId: estadoAntes ?? estadoId, estadoAntes: undefined });
  };

  return {
    ajustes,
    etapas,
    embudoDe,
    contactoDe,
    mensajesDe,
    ventanaDe,
    escribe,
    acusa,
    envia,
    reabre,

    /** A contact writes. The assistant answers after a while, where it is its turn. */
    recibe: (id: string, { texto = '', ...escrito }: Omit<Escrito, 'direccion'>): MensajeGuardado => {
      // Comes first, so that the message and what follows from it apply to an open conversation in
      // its former stage.
      reabre(id);
      // Somebody who has left would never read it.
      const suyo = agentesBot.get(conversacionesBot.need(id).asignadoA ?? '');
      // With nobody free this stores null, which puts the conversation back into the queue.
      if (suyo && !sigueAqui(company, suyo)) conversacionesBot.update(id, { asignadoA: libre() });
      const mensaje = escribe(id, { direccion: 'in', senderType: 'contact', texto, ...escrito });
      const { noLeidos } = conversacionesBot.need(id);
      // The contact's message opens the window for another day and gives back all attempts with
      // the paid template.
      conversacionesBot.update(id, { noLeidos: noLeidos + 1, ultimaEntradaEn: mensaje.createdAt, recuperaciones: 0 });
      const { contentType, mediaRef, autorNombre, createdAt } = mensaje;
      const evento: MensajeEntrante = { conversationId: id, message: { contentType, texto, mediaRef, autorNombre, at: createdAt } };
      events.emit('agente_bot:message.inbound', evento, SALA);
      timers.after(RESPUESTA_IA, () => {
        contestaIa(id, texto ?? '');
      });
      return mensaje;
    },

    /** Somebody of the staff takes it over. */
    toma: (id: string): void => {
      mueveRegla(id, conRegla('silenciaIA'));
    },

    cierra: (id: string): void => {
      const { estadoId, status } = conversacionesBot.need(id);
      const cierre = embudoDe(estadoId).find(({ tipo }) => tipo === 'cerrado')?._id;
      // The stage is remembered for reopening: closing from 'et-nuevo' stores 'et-cerrado' and
      // keeps 'et-nuevo' aside. A funnel without a closing stage changes the status alone.
      const mueve = cierre && cierre !== estadoId ? { estadoId: cierre, estadoAntes: estadoId, etapaMovidaPor: 'sistema' as const } : {};
      // Closing twice must not write again, or the remembered stage could be replaced.
      if (status !== 'cerrada') conversacionesBot.update(id, { status: 'cerrada', ...mueve });
    },

    mueve: (id: string, estadoId: string): void => {
      // Searched in all funnels, so staff may move a conversation into another funnel, and
      // backwards, too.
      const etapa = etapas().find(({ _id }) => _id === estadoId);
      if (!etapa) throw refuse(409, 'Esa etapa ya no existe. Recarga para ver las de ahora.');
      const { status, estadoId: antes } = conversacionesBot.need(id);
      // Entering a closing stage closes an open conversation and remembers where it came from, so
      // that reopening finds the way back.
      const cierra = etapa.tipo === 'cerrado' && status !== 'cerrada';
      conversacionesBot.update(id, {
        estadoId,
        etapaMovidaPor: 'humano',
        ...(cierra ? { status: 'cerrada', estadoAntes: antes } : {}),
      });
    },
  };
}

/**
 * Derived from the function, so a member added to the returned object is known to the routes at
 * once.
 */
export type Linea = ReturnType<typeof lineaDe>;
