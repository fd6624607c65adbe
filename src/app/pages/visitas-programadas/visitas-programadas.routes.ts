/*
 * Loads the page's code only once its route is visited.
 */
import { Routes } from '@angular/router';

export const VISITAS_PROGRAMADAS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./visitas-programadas-page').then((m) => m.VisitasProgramadasPage) },
];
