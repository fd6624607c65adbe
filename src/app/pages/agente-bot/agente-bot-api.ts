/*
 * Turns operations of the assistant's backend into HTTP calls and hands back their Observables.
 * The answer types are declarations and are not checked here, so optional fields really have to be
 * treated as optional. Ids and references go into the path through the `apiPath` tag, while some
 * arguments are renamed on their way into the body. Answers mostly pass through as they come;
 * `contacto`, `agente` and `embudos` reshape theirs first. The class keeps no data between calls:
 * whoever changes something has to read again or patch its own copy.
 */
import { inject, Injectable } from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { withItem } from '@core/api/with-item';
import { map, Observable } from 'rxjs';
import type { Agente, EmpresaAsistente, EstadoAsistente, LineaWhatsapp } from './asistente';
import type { Recuperado, ReglasRecuperacion } from './chat/recuperacion';
import type { DestinatarioAviso, DestinatariosAviso } from './configuracion/destinatario-aviso';
import type { HorarioAtencion } from './configuracion/horario-atencion';
import type { Contacto } from './contacto';
import type { ConversacionRecibida, ModoConversacion } from './conversacion';
import type { ConteoEtapa, Embudo, EtapaEmbudo } from './embudo';
import type { MensajeConversacion } from './mensaje';
import type { EndpointDatos, ResultadoPrueba } from './prompt/consulta-datos';
import type { FuenteConocimiento, NuevaFuente } from './prompt/fuente-conocimiento';
import type { UsoMedia, Voces } from './prompt/uso-media';

/** Some lists come bare, some as `items`: `itemsDe` reads both. */
export type Lista<Item> = Item[] | { items?: Item[] } | null;

/**
 * Gives a list that can be walked without a check: `[a]` and `{ items: [a] }` both become `[a]`,
 * while null, undefined, `{}` and `{ items: null }` become `[]`. An answer of the wrong shape
 * therefore looks the same as an empty one. The elements themselves are not looked at.
 */
export function itemsDe<Item>(lista: Lista<Item> | undefined): Item[] {
  // Held as `unknown` because the declared type is no proof of what the server sent; the next line
  // has to test it for real.
  const items: unknown = Array.isArray(lista) ? lista : lista?.items;
  return Array.isArray(items) ? (items as Item[]) : [];
}

/**
 * `items` may be missing even from a successful answer, so read it through `itemsDe` or with a
 * fallback.
 */
type Items<Item> = Partial<ListAnswer<Item>>;

/**
 * Extends `Query` so that it can be handed to the list call as it stands, without a conversion.
 */
export interface FiltrosConversaciones extends Query {
  status?: string | null;
  modo?: string | null;
  estadoId?: string | null;
  scope?: 'sin_asignar' | null;
  contactId?: string | null;
  search?: string;
  expand?: string;
  page?: number;
  limit?: number;
}

/**
 * Either half may be missing or null, and `messages` may come bare or wrapped, so it needs
 * `itemsDe` before use.
 */
export interface HiloRecibido {
  conversation?: ConversacionRecibida | null;
  messages?: Lista<MensajeConversacion>;
}

/** A file on its way to WhatsApp or to the assistant's knowledge. */
export interface ArchivoMedia {
  /**
   * Base64 characters alone; `aBase64` yields them with the data URL prefix already cut off.
   */
  contenidoBase64: string;
  filename: string;
  mimetype: string;
  tipo: string;
}

/** A reply: a text, or a file that may carry one. */
export type Respuesta = { texto: string } | { contentType: string; mediaRef: string; texto?: string };

/**
 * Creating and updating share this body. The name may be left out, but the stages may not: even a
 * mere change of name has to carry the list of stages.
 */
type CuerpoEmbudo = Partial<Pick<Embudo, 'nombre'>> & { estados: EtapaEmbudo[] };

/** The one client of the assistant's backend. Failures belong to the caller. */
@Injectable({ providedIn: 'root' })
export class AgenteBotApi {
  private readonly api = inject(ApiService);

  estado(): Observable<EstadoAsistente> {
    return this.api.get('/agente-bot/estado');
  }

  plan(): Observable<unknown> {
    return this.api.get('/agente-bot/plan');
  }

  /* Conversations */

  conversaciones(filtros: FiltrosConversaciones): Observable<Items<ConversacionRecibida>> {
    return this.api.list('/agente-bot/conversaciones', filtros);
  }

  /**
   * Typed `unknown` on purpose of the compiler: the caller has to narrow the answer before reading
   * anything from it.
   */
  cola(): Observable<unknown> {
    return this.api.get('/agente-bot/conversaciones/cola');
  }

  conversacion(id: string): Observable<HiloRecibido> {
    return this.api.get(apiPath`/agente-bot/conversaciones/${id}`);
  }

  /**
   * The messages may come bare, wrapped or as null; pass the answer through `itemsDe` before
   * walking it.
   */
  mensajes(id: string, params: Query): Observable<Lista<MensajeConversacion>> {
    return this.api.getRaw(apiPath`/agente-bot/conversaciones/${id}/mensajes`, params);
  }

  /**
   * The body goes out as given. For a file, `mediaRef` names one that was uploaded beforehand, so
   * `subirMedia` has to have answered first. The message that comes back is partial: even its id
   * may be missing.
   */
  enviar(id: string, cuerpo: Respuesta): Observable<Partial<MensajeConversacion>> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/mensajes`, cuerpo);
  }

  /**
   * Answers with the message that went out, which `AccionesChat` adds to the thread instead of
   * patching the conversation.
   */
  pedirNumero(id: string): Observable<Partial<MensajeConversacion>> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/pedir-numero`, {});
  }

  nota(id: string, texto: string): Observable<Partial<MensajeConversacion>> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/notas`, { texto });
  }

  marcarLeida(id: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/leida`, {});
  }

  cerrar(id: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/cerrar`, {});
  }

  reabrir(id: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/reabrir`, {});
  }

  modo(id: string, modo: ModoConversacion): Observable<unknown> {
    return this.api.put(apiPath`/agente-bot/conversaciones/${id}/modo`, { modo });
  }

  /**
   * The stage is called `stateId` in this body but `estadoId` on the conversation itself, so the
   * two names must not be swapped when patching.
   */
  moverEtapa(id: string, stateId: string): Observable<unknown> {
    return this.api.put(apiPath`/agente-bot/conversaciones/${id}/etapa`, { stateId });
  }

  /**
   * The user travels as `agentUserId`. Handing a conversation back to the queue is not an empty
   * user here but a call of its own, `liberar`.
   */
  asignar(id: string, userId: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/asignar`, { agentUserId: userId });
  }

  liberar(id: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conversaciones/${id}/liberar`, {});
  }

  recuperacion(): Observable<ReglasRecuperacion> {
    return this.api.get('/agente-bot/recuperacion');
  }

  recuperarLead(id: string): Observable<Recuperado> {
    return this.api.post(apiPath`/agente-bot/recuperacion/${id}`, {});
  }

  /* Files */

  media(ref: string): Observable<{ url?: string }> {
    return this.api.get(apiPath`/agente-bot/media/${ref}`);
  }

  /**
   * The file travels inside the JSON as base64, four characters for every three bytes: 3.5 MB on
   * disk become about 4.7 MB of text. Both references in the answer are optional, so check for one
   * before sending a message with it.
   */
  subirMedia(cuerpo: ArchivoMedia): Observable<{ mediaRef?: string; id?: string }> {
    return this.api.post('/agente-bot/media', cuerpo);
  }

  usoMedia(): Observable<UsoMedia> {
    return this.api.get('/agente-bot/media/uso');
  }

  voces(): Observable<Voces> {
    return this.api.get('/agente-bot/media/voces');
  }

  /* Contacts */

  contactos(params: Query): Observable<Items<Contacto>> {
    return this.api.list('/agente-bot/contactos', params);
  }

  /**
   * The answer passes through `withItem`, keyed by `id`, and is then unwrapped, so subscribers get
   * the contact itself and not an object around it.
   */
  contacto(id: string): Observable<Contacto> {
    return this.api.get(apiPath`/agente-bot/contactos/${id}`).pipe(
      withItem<ItemAnswer<Contacto>>('item', 'id'),
      map(({ item }) => item),
    );
  }

  /**
   * `object` lets the compiler accept any fields, so a misspelt one goes unnoticed until the
   * server answers.
   */
  crearContacto(cuerpo: object): Observable<unknown> {
    return this.api.post('/agente-bot/contactos', cuerpo);
  }

  actualizarContacto(id: string, cuerpo: object): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/contactos/${id}`, cuerpo);
  }

  borrarContacto(id: string): Observable<unknown> {
    return this.api.delete(apiPath`/agente-bot/contactos/${id}`);
  }

  /**
   * The id is a contact's, not a conversation's. Without a line, or with an empty string, the body
   * is `{}` and the key is absent; with "l1" it is `{ whatsappLineId: 'l1' }`.
   */
  abrirConversacion(id: string, lineaId?: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/contactos/${id}/conversacion`, lineaId ? { whatsappLineId: lineaId } : {});
  }

  /**
   * Sends the wanted value rather than a toggle, so repeating the call asks for the same state
   * again, and false takes the mark back.
   */
  noInteresado(id: string, valor: boolean): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/contactos/${id}/no-interesado`, { noInteresado: valor });
  }

  /* What the assistant is told, and may ask */

  prompt(): Observable<{ systemPrompt?: string } | null> {
    // The whole answer may be null, not just the text in it, so both levels need a fallback.
    return this.api.get('/agente-bot/prompt');
  }

  guardarPrompt(cuerpo: { systemPrompt: string }): Observable<unknown> {
    return this.api.put('/agente-bot/prompt', cuerpo);
  }

  conocimiento(): Observable<Lista<FuenteConocimiento>> {
    return this.api.get('/agente-bot/conocimiento');
  }

  verConocimiento(id: string): Observable<unknown> {
    return this.api.get(apiPath`/agente-bot/conocimiento/${id}`);
  }

  crearConocimiento(cuerpo: NuevaFuente): Observable<unknown> {
    return this.api.post('/agente-bot/conocimiento', cuerpo);
  }

  reindexarConocimiento(id: string): Observable<unknown> {
    return this.api.post(apiPath`/agente-bot/conocimiento/${id}/reindexar`, {});
  }

  borrarConocimiento(id: string): Observable<unknown> {
    return this.api.delete(apiPath`/agente-bot/conocimiento/${id}`);
  }

  endpointsDatos(): Observable<Lista<EndpointDatos>> {
    return this.api.get('/agente-bot/endpoints-datos');
  }

  crearEndpoint(cuerpo: Omit<EndpointDatos, 'id'>): Observable<unknown> {
    return this.api.post('/agente-bot/endpoints-datos', cuerpo);
  }

  /**
   * Though sent as a PATCH, the type is not partial: the caller has to supply all the required
   * fields of the endpoint, with the id in the path and not in the body.
   */
  actualizarEndpoint(id: string, cuerpo: Omit<EndpointDatos, 'id'>): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/endpoints-datos/${id}`, cuerpo);
  }

  borrarEndpoint(id: string): Observable<unknown> {
    return this.api.delete(apiPath`/agente-bot/endpoints-datos/${id}`);
  }

  /**
   * Leaving the sample out sends `{}`. An empty object is truthy and does get sent, as `{
   * sampleBody: {} }`, so the two are different requests.
   */
  probarEndpoint(id: string, muestra?: object): Observable<ResultadoPrueba> {
    return this.api.post(apiPath`/agente-bot/endpoints-datos/${id}/probar`, muestra ? { sampleBody: muestra } : {});
  }

  /* Funnels */

  embudos(): Observable<Items<Embudo>> {
    // Whatever the shape of the answer, subscribers get an object with an `items` array, empty if
    // nothing usable came. Each funnel goes through `completedBy` together with an empty name and
    // an empty list of stages.
    return this.api
      .get<Items<Embudo>>('/agente-bot/embudos')
      .pipe(map((lista) => ({ items: itemsDe(lista).map(completedBy<Embudo>({ nombre: '', estados: [] })) })));
  }

  /**
   * Unlike in `embudos`, nothing is filled in here: `items` may be missing.
   */
  statsEmbudo(params: Query = {}): Observable<Items<ConteoEtapa>> {
    return this.api.getRaw('/agente-bot/embudos/stats', params);
  }

  /**
   * The id of the new funnel is optional in the answer, so don't build a further call on it
   * unchecked.
   */
  crearEmbudo(cuerpo: CuerpoEmbudo): Observable<{ id?: string }> {
    return this.api.post('/agente-bot/embudos', cuerpo);
  }

  actualizarEmbudo(id: string, cuerpo: CuerpoEmbudo): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/embudos/${id}`, cuerpo);
  }

  borrarEmbudo(id: string): Observable<unknown> {
    return this.api.delete(apiPath`/agente-bot/embudos/${id}`);
  }

  /* The account, its hours, lines and people */

  empresa(): Observable<EmpresaAsistente> {
    return this.api.get('/agente-bot/empresa');
  }

  /**
   * Takes a partial account, so a form can send just the fields that it edits.
   */
  guardarEmpresa(cuerpo: Partial<EmpresaAsistente>): Observable<unknown> {
    return this.api.patch('/agente-bot/empresa', cuerpo);
  }

  destinatariosAviso(): Observable<DestinatariosAviso> {
    return this.api.get('/agente-bot/destinatarios-aviso');
  }

  /**
   * Pass the complete list and not merely what changed: PUT stands for replacing what is stored.
   * The array is wrapped because the body is an object with `destinatarios`.
   */
  guardarDestinatariosAviso(lista: DestinatarioAviso[]): Observable<unknown> {
    return this.api.put('/agente-bot/destinatarios-aviso', { destinatarios: lista });
  }

  horario(): Observable<HorarioAtencion> {
    return this.api.get('/agente-bot/horario');
  }

  guardarHorario(cuerpo: HorarioAtencion): Observable<unknown> {
    return this.api.put('/agente-bot/horario', cuerpo);
  }

  lineas(): Observable<Items<LineaWhatsapp>> {
    return this.api.get('/agente-bot/lineas');
  }

  actualizarLinea(id: string, cuerpo: Partial<LineaWhatsapp>): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/lineas/${id}`, cuerpo);
  }

  agentes(): Observable<Items<Agente>> {
    return this.api.get('/agente-bot/agentes');
  }

  /**
   * Unwrapped like `contacto`, but keyed by `userId`, since an `Agente` has no `id` field.
   */
  agente(userId: string): Observable<Agente> {
    return this.api.get(apiPath`/agente-bot/agentes/${userId}`).pipe(
      withItem<ItemAnswer<Agente>>('item', 'userId'),
      map(({ item }) => item),
    );
  }

  actualizarAgente(userId: string, cuerpo: Partial<Agente>): Observable<unknown> {
    return this.api.patch(apiPath`/agente-bot/agentes/${userId}`, cuerpo);
  }
}
