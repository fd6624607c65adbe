/*
 * Registers all the billing routes by handing the same demo to each part in turn, from the clients
 * to the payments.
 */
import type { Area } from '../../core/area';
import { cargosArea } from './cargos';
import { carteraArea } from './cartera';
import { clientesArea } from './clientes';
import { documentosArea } from './documentos';
import { pagosArea } from './pagos';
import { reglasArea } from './reglas';

export const area: Area = (demo) => {
  for (const part of [clientesArea, cargosArea, carteraArea, reglasArea, documentosArea, pagosArea]) part(demo);
};
