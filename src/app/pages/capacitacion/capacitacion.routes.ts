/*
 * Loads the page's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const CAPACITACION_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./capacitacion-page').then((m) => m.CapacitacionPage) },
];
