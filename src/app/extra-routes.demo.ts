import { Routes } from '@angular/router';

/** The living page of the shared pieces, in every state. */
export const EXTRA_ROUTES: Routes = [
  { path: 'piezas', loadChildren: () => import('./pages/piezas/piezas.routes').then((m) => m.PIEZAS_ROUTES) },
];
