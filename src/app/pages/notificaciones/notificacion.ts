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

export const LARGO_TITULO = 200;
export const LARGO_MENSAJE = 1000;
