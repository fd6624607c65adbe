/*
 * Loads the page's code on demand, once the empty child path is matched.
 */
import { Routes } from '@angular/router';

export const MEDIOS_TECNOLOGICOS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./medios-tecnologicos-page').then((m) => m.MediosTecnologicosPage) },
];
