/*
 * Loads the page's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const CERTIFICACION_LABORAL_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./certificacion-laboral-page').then((m) => m.CertificacionLaboralPage) },
];
