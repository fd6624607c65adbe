import { tipoMensaje } from '../mensaje';

/** An uploaded file that waits to be sent. */
export interface Adjunto {
  /** Reference of the stored file. */
  id: string;
  tipo: string;
  nombre: string;
  /** Of the browser's own copy, to look at. */
  urlLocal: string;
}

export const TOPE_ADJUNTOS = 10;
export const TOPE_BYTES = 3.5 * 1024 * 1024;
export const topeLegible = '3,5 MB';

/** What WhatsApp takes. */
export const MIMES: ReadonlySet<string> = new Set([
  ...['jpeg', 'png', 'webp', 'gif', 'heic', 'heif'].map((tipo) => `image/${tipo}`),
  ...['mp4', '3gpp', 'quicktime'].map((tipo) => `video/${tipo}`),
  ...['aac', 'mp4', 'x-m4a', 'mpeg', 'amr', 'ogg', 'opus', 'wav', 'webm'].map((tipo) => `audio/${tipo}`),
  ...['pdf', 'zip', 'x-zip-compressed', 'rtf', 'msword'].map((tipo) => `application/${tipo}`),
  ...['vcard', 'x-vcard', 'plain', 'csv'].map((tipo) => `text/${tipo}`),
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.ms-powerpoint',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation',
]);

/** "audio/webm" for "audio/webm;codecs=opus": what follows the semicolon is no part of the type. */
export const mimeDe = ({ type }: Blob): string => (type.split(';')[0] ?? '').trim().toLowerCase();

/** How a picture, sound or film travels. */
export function tipoDeMedio(archivo: Blob): string {
  const mime = mimeDe(archivo);
  if (mime === 'image/gif') return 'gif';
  const [clase = ''] = mime.split('/');
  return { image: 'imagen', video: 'video', audio: 'voz' }[clase] ?? 'documento';
}

export const planPermite = (permitidos: readonly string[], tipo: string): boolean => !permitidos.length || permitidos.includes(tipo);

type Reparo = readonly [summary: string, detail: string, life?: number];

/** Why the file is not even uploaded, or nothing. */
export function reparoDe(archivo: File, tipo: string, permitidos: readonly string[]): Reparo | null {
  const nombre = archivo.name || 'el archivo';
  const mime = mimeDe(archivo);
  if (!planPermite(permitidos, tipo)) {
    return ['Tu plan no incluye este tipo', `No se pueden mandar archivos de tipo ${tipoMensaje(tipo).toLowerCase()}.`];
  }
  if (mime && !MIMES.has(mime)) {
    return [
      `No se puede mandar ${nombre}`,
      'WhatsApp no acepta ese formato. Prueba con JPG, PNG, MP4, PDF o un documento de Office.',
      8000,
    ];
  }
  if (archivo.size > TOPE_BYTES) {
    const pesa = (archivo.size / 1_048_576).toFixed(1);
    return [`${nombre} pesa demasiado`, `El máximo son ${topeLegible} por archivo y este pesa ${pesa} MB.`, 9000];
  }
  return null;
}
