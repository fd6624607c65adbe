/*
 * Loads the candidates' list page lazily at the empty path.
 */
import { Routes } from '@angular/router';

export const CANDIDATOS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./candidatos-list-page').then((m) => m.CandidatosListPage) },
];
