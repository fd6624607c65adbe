/*
 * Shows the schools page at the bare path, loaded on demand.
 */
import { Routes } from '@angular/router';

export const INSTITUCIONES_EDUCATIVAS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./instituciones/instituciones-educativas-page').then((m) => m.InstitucionesEducativasPage) },
];
