import { groupedNumber } from '@core/names/words';
import type { KpisBackup } from '@pages/backups/copia';

/** 45 s, 30 min 30 s, 62 min 5 s */
export function dur(seconds: number | null | undefined): string {
  if (!seconds) return '—';
  const whole = Math.round(seconds);
  return whole < 60 ? `${whole} s` : `${Math.floor(whole / 60)} min ${whole % 60} s`;
}

/** What the last restoration proved about the way back; without one, nothing is claimed. */
export function tiempoDeVuelta(kpis: KpisBackup | null | undefined): string {
  const { ultima_restauracion_rto_seg: rto, ultima_restauracion_documentos: documentos } = kpis ?? {};
  const medido = `${dur(rto)} de restauración medida en la última prueba${documentos ? ` (${groupedNumber(documentos)} documentos)` : ''}`;
  return `${rto ? medido : 'según la última prueba de restauración'}, más el tiempo de levantar el servidor.`;
}
