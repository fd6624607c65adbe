/*
 * Loads the settlement page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const LIQUIDACION_NOMINA_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./liquidacion-page').then((m) => m.LiquidacionPage) },
];
