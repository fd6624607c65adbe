/*
 * Loads the incidents page when its route is opened.
 */
import { Routes } from '@angular/router';

export const INCIDENCIAS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./incidencias-list-page').then((m) => m.IncidenciasListPage) },
];
