/*
 * Loads the page's code when its route is opened.
 */
import { Routes } from '@angular/router';

export const INCAPACIDADES_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./incapacidades-page').then(({ IncapacidadesPage }) => IncapacidadesPage) },
];
