import { outsideServices } from '@settings';
import type { EscoltaAsignado } from './servicio-escolta';

/** Some phones are stored as numbers. */
type ConEnlace = Pick<EscoltaAsignado, 'nombre' | 'enlace'> & { celular?: string | number | null };

/** Opens a chat with an escort, in which the link to the order is already written. */
export function enlaceWhatsApp({ nombre, celular, enlace }: ConEnlace): string {
  const digits = String(celular ?? '').replace(/\D/g, '');
  const text = `Hola ${nombre}, este es el enlace del servicio de escolta. Ábralo en el celular y déjelo abierto durante el recorrido: ${enlace ?? ''}`;
  return `${outsideServices.chatLinks}${digits.length === 10 ? '57' : ''}${digits}?text=${encodeURIComponent(text)}`;
}
