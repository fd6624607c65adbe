/*
 * Loads the list page lazily, once the empty path matches.
 */
import { Routes } from '@angular/router';

export const REGLAMENTO_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./reglamento-list-page').then((m) => m.ReglamentoListPage) },
];
