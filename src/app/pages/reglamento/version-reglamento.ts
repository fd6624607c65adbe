import { instantOf } from '@core/days/days';

/** One published version of the internal work rules. */
export interface VersionReglamento {
  _id: string;
  /** Given by the backend, never twice. */
  version: number;
  titulo: string;
  /** Only in the answer for a single version: pictures make it large. */
  html?: string;
  /** What the employees see in their portal. */
  is_current: boolean;
  created_at?: string | null;
}

export const archivoDe = ({ version }: Pick<VersionReglamento, 'version'>): string => `reglamento_v${version}.pdf`;

const moment = new Intl.DateTimeFormat('es-CO', {
  day: '2-digit',
  month: 'short',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
});

export function fmtFecha({ created_at }: Pick<VersionReglamento, 'created_at'>): string {
  const instant = instantOf(created_at);
  return instant ? moment.format(instant) : '—';
}
