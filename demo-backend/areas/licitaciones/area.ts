/*
 * Sets up the tenders by handing the same demo to each of three parts.
 */
import type { Area } from '../../core/area';
import { busquedaArea } from './busqueda';
import { mercadoArea } from './mercado';
import { procesosArea } from './procesos';

export const area: Area = (demo) => {
  for (const part of [procesosArea, busquedaArea, mercadoArea]) part(demo);
};
