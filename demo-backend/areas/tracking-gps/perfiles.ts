/*
 * Lists the tracking profiles and saves changes to one of them, with the limits that the
 * configuration page uses. Values are checked after the merge and before the write, so a refused
 * save leaves the stored profile as it was.
 */
import { enForma, errorDe, isValid, LIMITES, PerfilRastreo } from '@pages/configuracion/perfil-rastreo';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import { merge } from '../../core/records';
import { refuse } from '../../core/refusal';

/** How the guards' phones track. A saved profile reaches the running apps at once. */
export function perfilRoutes({ api, company, events }: Demo): void {
  const { perfilesRastreo } = company;
  api.get('/gps-tracker-profiles', 'config.read', () => ({ items: perfilesRastreo.all() }));
  api.put('/gps-tracker-profiles/:perfil', 'config.update', ({ params, body, user }) => {
    const stored = perfilesRastreo.need(params.perfil);
    const next: PerfilRastreo & { _id: string } = merge(stored, body, { fixed: ['perfil', 'updated_by_nombre'] });
    const forma = enForma(next);
    if (!isValid(forma)) {
      // Names the first field that has an error; if none can be singled out, the message says 'un
      // campo'.
      const wrong = Object.keys(LIMITES).find((campo) => errorDe(forma, campo as keyof typeof LIMITES));
      throw refuse(400, `El valor de ${wrong ?? 'un campo'} está fuera de rango.`, { code: 'out_of_range' });
    }
    const item = perfilesRastreo.put({ ...next, updated_by_nombre: nombrePropio(user.employee), updated_at: new Date().toISOString() });
    // Goes out after the write, with the name of the profile and not its values.
    events.emit('gps-tracker-profile:update', { perfil: item.perfil });
    return { item };
  });
}
