import { instantOf } from '@core/days/days';
import { vuelveAEntregarse } from '../entrega-dotacion';
import type { EntregaDotacion } from '../entrega-dotacion';

export interface DotResumen {
  vencida: boolean;
  fecha: string;
  /** Left until then, or gone since. */
  dias: number;
}

/** The delivery that is due last of all speaks for the whole equipment. */
export function dotResumen(entregas: readonly EntregaDotacion[], now = Date.now()): DotResumen | null {
  const fecha = entregas
    .filter(vuelveAEntregarse)
    .flatMap(({ proxima_entrega }) => (proxima_entrega && instantOf(proxima_entrega) ? proxima_entrega : []))
    .reduce<string | null>((last, next) => (last && Date.parse(last) > Date.parse(next) ? last : next), null);
  if (!fecha) return null;
  const dias = Math.ceil((Date.parse(fecha) - now) / 86_400_000);
  return { vencida: dias < 0, fecha, dias: Math.abs(dias) };
}
