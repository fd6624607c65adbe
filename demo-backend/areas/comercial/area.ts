/*
 * Sets up the commercial area by running its eight parts on the same demo, in the order listed. A
 * further part takes effect only once it is added to that list.
 */
import type { Area } from '../../core/area';
import { basesArea } from './bases';
import { cotizacionesArea } from './cotizaciones';
import { estrategiaArea } from './estrategia';
import { ganarArea } from './ganar';
import { oportunidadesArea } from './oportunidades';
import { prospectosArea } from './prospectos';
import { publicaArea } from './publica';
import { tarifasArea } from './tarifas';

export const area: Area = (demo) => {
  for (const part of [
    oportunidadesArea,
    ganarArea,
    cotizacionesArea,
    prospectosArea,
    basesArea,
    estrategiaArea,
    tarifasArea,
    publicaArea,
  ]) {
    part(demo);
  }
};
