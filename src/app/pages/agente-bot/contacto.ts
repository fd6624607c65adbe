/** A person, or a group, in the assistant's contact book. */
export interface Contacto {
  id: string;
  nombre?: string | null;
  email?: string | null;
  /** Digits with the dial code, without "+". WhatsApp doesn't share every number. */
  telefono?: { celularCompleto?: string | null } | null;
  /** WhatsApp's own identifier of a person who writes under a user name. */
  bsuid?: string | null;
  canal?: string;
  /** "grupo" for a group. */
  origen?: string | null;
  etiquetas?: string[];
  notas?: string | null;
  /** Asked not to get messages that the company starts. */
  noInteresado?: boolean;
  createdAt?: string;
}
