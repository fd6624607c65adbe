import { Routes } from '@angular/router';
import { authGuard } from '@core/session/guards';

/** The living page of the shared pieces, in every state, and a plain area to copy. */
export const EXTRA_ROUTES: Routes = [
  { path: 'piezas', pathMatch: 'full', loadComponent: () => import('./pages/piezas/piezas-page').then((m) => m.PiezasPage) },
  {
    path: 'piezas/oficinas',
    canActivate: [authGuard],
    data: { breadcrumb: 'Oficinas' },
    loadComponent: () => import('./layout/app-layout').then((m) => m.AppLayout),
    children: [{ path: '', loadComponent: () => import('./pages/piezas/oficinas/oficinas-page').then((m) => m.OficinasPage) }],
  },
  { path: 'piezas/marco-publico', loadComponent: () => import('./pages/piezas/muestras/marco-publico').then((m) => m.MarcoPublico) },
];
