/*
 * Loads the session list page on demand, at the empty path.
 */
import { Routes } from '@angular/router';

export const REGISTROS_SESION_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./registros-sesion-list-page').then((m) => m.RegistrosSesionListPage) },
];
