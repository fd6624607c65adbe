/** Everybody whose devices follow a topic of the push service. */
export interface AudienciaPush {
  topic: string;
  label: string;
}

export interface Notificacion {
  topic: string;
  title: string;
  body: string;
  /** Where a tap leads: an address of the console, such as /sos, or a web address. */
  link?: string;
}

/** Nobody would get anywhere with it: it is neither a place in the console nor a web address. */
export const esEnlaceRoto = (link: string): boolean => !!link.trim() && !/^(\/(?!\/)|https?:\/\/)/i.test(link.trim());

export const LARGO_TITULO = 200;
export const LARGO_MENSAJE = 1000;
