/** A message of a conversation. */
export interface MensajeConversacion {
  id: string;
  /** From the contact, or to the contact. */
  direccion: 'in' | 'out';
  /** "ia" for the assistant, "internal_note" for what never leaves the console. */
  senderType?: string;
  contentType?: string;
  texto?: string | null;
  /** Of the stored file; `AgenteBotApi.media` gives its address. */
  mediaRef?: string | null;
  autorNombre?: string | null;
  /** Delivery of an outbound message. */
  status?: string | null;
  payload?: { motivoFallo?: string } | null;
  /** Of a voice note. */
  transcripcion?: string | null;
  createdAt?: string;
}

/** A contact has written: "agente_bot:message.inbound". */
export interface MensajeEntrante {
  conversationId?: string;
  message?: {
    contentType?: string;
    texto?: string | null;
    mediaRef?: string | null;
    autorNombre?: string | null;
    at?: string;
  };
}

/** How the delivery of a message goes: "agente_bot:message.status". */
export interface AcuseEntrega {
  conversationId?: string;
  messageId?: string;
  status?: string;
  /** Why it failed. */
  motivo?: string;
}

const TIPOS: Readonly<Record<string, string>> = {
  voz: 'Nota de voz',
  audio: 'Audio',
  imagen: 'Imagen',
  video: 'Video',
  gif: 'GIF',
  documento: 'Documento',
  ubicacion: 'Ubicación',
  contactos: 'Tarjeta de contacto',
  botones: 'Mensaje con botones',
  lista: 'Mensaje con lista',
  plantilla: 'Plantilla',
};

export const tipoMensaje = (contentType: string): string => TIPOS[contentType] ?? contentType;

interface Acuse {
  texto: string;
  icono: string;
}

const ACUSES: Readonly<Record<string, Acuse>> = {
  pendiente: { texto: 'Enviando…', icono: 'pi-clock' },
  entregado: { texto: 'Entregado', icono: 'pi-check-circle' },
  leido: { texto: 'Leído', icono: 'pi-check-circle text-sky-500' },
  fallido: { texto: 'No se pudo enviar', icono: 'pi-times-circle text-red-500' },
};

export const acuseDe = (status: string | null | undefined): Acuse =>
  ACUSES[status?.toLowerCase() ?? ''] ?? { texto: 'Enviado', icono: 'pi-check' };

export const esNota = ({ senderType }: MensajeConversacion): boolean => senderType === 'internal_note';
export const esTexto = ({ contentType }: MensajeConversacion): boolean => (contentType || 'texto') === 'texto';
