/*
 * Loads the month-plan page lazily, once its empty path is matched.
 */
import { Routes } from '@angular/router';

export const PROGRAMACION_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./programacion-page').then((m) => m.ProgramacionPage) },
];
