import { Routes } from '@angular/router';

/** The living page of the shared pieces, in every state. */
export const EXTRA_ROUTES: Routes = [
  { path: 'piezas', loadComponent: () => import('./pages/piezas/piezas-page').then((m) => m.PiezasPage) },
];
