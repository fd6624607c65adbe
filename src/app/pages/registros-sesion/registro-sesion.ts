import type { Estado } from '@core/names/words';

/** Somebody was signed in to an application, or looked whether a certificate is ours. */
export interface RegistroSesion {
  _id: string;
  /** "sesion", "validacion_certificado", or a kind that came later. */
  tipo?: string;
  tipo_label?: string;
  app?: string;
  app_label?: string;
  inicio_at?: string;
  /** Missing while the session is open, and where there is none. */
  fin_at?: string | null;
  duracion_seg?: number | null;
  /** Missing for outsiders who look up a certificate. */
  persona?: string | null;
  documento?: string | null;
  cargo?: string | null;
  ip?: string | null;
  rol?: string | null;
  detalle?: string | null;
  referencia?: string | null;
}

/** "59 s", "1 min", "2 h", "1 h 59 min" */
export function duracion(segundos: number): string {
  if (segundos < 60) return `${segundos} s`;
  const [horas, minutos] = [Math.floor(segundos / 3600), Math.floor((segundos % 3600) / 60)];
  if (!horas) return `${minutos} min`;
  return minutos ? `${horas} h ${minutos} min` : `${horas} h`;
}

/** Where a request came from; nothing for the server's own addresses, which stand where none was kept. */
export function origen(ip: string | null | undefined): string {
  const address = (ip ?? '').trim().replace(/^::ffff:/i, '');
  return ['127.0.0.1', '::1', '0.0.0.0', 'localhost'].includes(address) ? '' : address;
}

export function estadoDelTipo({ tipo, tipo_label }: RegistroSesion): Estado {
  const severity = tipo === 'sesion' ? 'info' : tipo === 'validacion_certificado' ? 'success' : 'warn';
  return { label: tipo_label || tipo || '—', severity };
}
