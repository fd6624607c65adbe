/*
 * Reads and changes the settings of the cases, which opening, mailing and the catalogues consult
 * through configDe; a change is checked as a whole and stored only if it passes.
 */
import type { SeveridadCaso } from '@pages/operacion/caso-operacion';
import { itemsDe } from '@pages/operacion/config-operacion';
import { CONFIG_ID } from '../../company/operacion';
import type { Demo } from '../../core/area';
import { isRecord, merge, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { configDe } from './casos';

/** The rules of the cases: read and changed by who may set the board up. */
export function configRoutes({ api, company }: Demo): void {
  api.get('/operacion/config', 'operacion.config', () => ({ config: configDe(company) }));

  api.put('/operacion/config', 'operacion.config', ({ body }) => {
    // The checks look at the merged settings and not at the body, so a partial change is judged
    // together with what was stored before.
    const next = merge(company.configOperacion.need(CONFIG_ID), body);
    const horas = isRecord(next.plazo_horas) ? Object.values(next.plazo_horas as Record<SeveridadCaso, unknown>) : [];
    // Null is let through for a severity; anything else has to be a number in range.
    if (horas.some((value) => value !== null && !(typeof value === 'number' && value > 0 && value <= 8760))) {
      throw refuse(400, 'Cada plazo va de 1 a 8760 horas.', { code: 'bad_hours' });
    }
    if (!itemsDe(next.categorias).length || !itemsDe(next.causas).length) {
      throw refuse(400, 'Deje al menos una categoría y una causa.', { code: 'lists_required' });
    }
    const correo = textOf(next.correo_central);
    // An empty address is allowed.
    if (correo && !/^\S+@\S+\.\S+$/.test(correo)) throw refuse(400, 'El correo de la central no es válido.', { code: 'bad_email' });
    return { config: company.configOperacion.put(next) };
  });
}
