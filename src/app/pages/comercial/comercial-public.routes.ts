/*
 * Maps the path 'cotizar' to one page that loads on demand.
 */
import { Routes } from '@angular/router';

export const COMERCIAL_PUBLIC_ROUTES: Routes = [
  { path: 'cotizar', loadComponent: () => import('./cotizar/cotizar-publico-page').then((m) => m.CotizarPublicoPage) },
];
