/*
 * Sets up the area by handing the same demo to each route function in turn; dotacionRoutes, for
 * one, reads the settings record that configRoutes saves.
 */
import type { Area } from '../../core/area';
import { archivoRoutes } from './archivo';
import { configRoutes } from './config';
import { distanciasRoutes } from './distancias';
import { dotacionRoutes } from './dotacion';
import { evaluacionesRoutes } from './evaluaciones';
import { hojasDeVidaRoutes } from './hojas-de-vida';
import { pruebasRoutes } from './pruebas';

export const area: Area = (demo) => {
  evaluacionesRoutes(demo);
  pruebasRoutes(demo);
  distanciasRoutes(demo);
  dotacionRoutes(demo);
  hojasDeVidaRoutes(demo);
  archivoRoutes(demo);
  configRoutes(demo);
};
