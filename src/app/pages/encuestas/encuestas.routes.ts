/*
 * Loads the list page lazily when the empty path is visited.
 */
import { Routes } from '@angular/router';

export const ENCUESTAS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./encuestas-list-page').then((m) => m.EncuestasListPage) },
];
