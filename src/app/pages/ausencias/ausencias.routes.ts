/*
 * Loads the absences page on demand at the route's empty path.
 */
import { Routes } from '@angular/router';

export const AUSENCIAS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./ausencias-page').then(({ AusenciasPage }) => AusenciasPage) },
];
