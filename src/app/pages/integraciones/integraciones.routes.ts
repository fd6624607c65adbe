/*
 * Loads the page's code only once its path is opened.
 */
import { Routes } from '@angular/router';

export const INTEGRACIONES_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./integraciones-page').then((m) => m.IntegracionesPage) },
];
