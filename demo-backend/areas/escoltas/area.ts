/*
 * Puts the escort area together: each module registers its own routes on the demo, the settings
 * are read and changed here, and a timer keeps the phones moving. The settings are one record,
 * which the alarms also read through configDe.
 */
import { LISTAS_CONFIG, NUMEROS_CONFIG } from '@pages/escoltas/config-escoltas';
import { CONFIG_ID } from '../../company/escoltas';
import type { Area } from '../../core/area';
import { merge } from '../../core/records';
import { refuse } from '../../core/refusal';
import { configDe } from './alarmas';
import { clienteRoutes } from './cliente';
import { celulares } from './celulares';
import { liquidacionRoutes } from './liquidaciones';
import { escoltaRoutes } from './publico';
import { registroRoutes } from './registros';
import { servicioRoutes } from './servicios';

export const area: Area = (demo) => {
  const { api, company, timers } = demo;
  servicioRoutes(demo);
  registroRoutes(demo);
  liquidacionRoutes(demo);
  escoltaRoutes(demo);
  clienteRoutes(demo);

  api.get('/escoltas/config', 'escoltas.config', () => ({ config: configDe(company) }));
  api.put('/escoltas/config', 'escoltas.config', ({ body }) => {
    for (const [name, label] of Object.entries(NUMEROS_CONFIG)) {
      // A number left out passes the check as 0, but the merge below still gets the body as it
      // came.
      const value = body[name] ?? 0;
      if (typeof value !== 'number' || value < 0) throw refuse(400, `«${label}» no es un número válido.`);
    }
    for (const name of Object.keys(LISTAS_CONFIG)) {
      if (typeof (body[name] ?? '') !== 'string') throw refuse(400, 'Una de las listas no llegó bien.');
    }
    // Reached only after both loops are through, so one bad value leaves all the settings as they
    // were.
    return { config: company.configEscoltas.put(merge(company.configEscoltas.need(CONFIG_ID), body)) };
  });

  timers.every(60, () => {
    celulares(company);
  });
};
