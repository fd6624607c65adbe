/*
 * Loads the page's code only once its route is visited.
 */
import { Routes } from '@angular/router';

export const DISCIPLINARIO_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./disciplinario-page').then((m) => m.DisciplinarioPage) },
];
