/*
 * Reads and saves the one settings record of the area, kept under a fixed id that is stripped
 * before the settings go out.
 */
import { ConfigTalento } from '@pages/talento/config-talento';
import { CONFIG_TALENTO } from '../../company/talento';
import type { Demo } from '../../core/area';
import { merge } from '../../core/records';
import { refuse } from '../../core/refusal';

export function configRoutes({ api, company: { configTalento } }: Demo): void {
  const contenido = ({ _id, ...config }: ConfigTalento & { _id: string }): ConfigTalento => config;
  const actual = (): ConfigTalento => contenido(configTalento.need(CONFIG_TALENTO));
  api.get('/talento/config', 'talento.config', () => ({ config: actual() }));
  api.put('/talento/config', 'talento.config', ({ body }) => {
    // Merged over the stored settings first, so the check below sees the values as they would be
    // saved.
    const next = merge(actual(), body);
    const { dotacion_tope_smmlv, dotacion_meses_minimos, dotacion_avisar_dias } = next;
    // Zero, null and missing values pass; dotacionRoutes has its own defaults for the last two.
    if ([dotacion_tope_smmlv, dotacion_meses_minimos, dotacion_avisar_dias].some((value) => typeof value === 'number' && value < 0)) {
      throw refuse(422, 'Los parámetros de dotación no pueden ser negativos.', { code: 'validation_error' });
    }
    configTalento.update(CONFIG_TALENTO, next);
  });
}
