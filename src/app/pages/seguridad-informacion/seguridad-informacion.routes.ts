/*
 * Loads the page only when its empty child path is opened.
 */
import { Routes } from '@angular/router';

export const SEGURIDAD_INFORMACION_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./seguridad-informacion-page').then((m) => m.SeguridadInformacionPage) },
];
