/*
 * Fetches the code of the page when its route is entered.
 */
import { Routes } from '@angular/router';

export const ENTREGA_PUESTO_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./entrega-puesto-page').then((m) => m.EntregaPuestoPage) },
];
