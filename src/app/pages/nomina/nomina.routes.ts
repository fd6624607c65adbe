/*
 * Routes the payroll pages, loading each when first visited: the empty path lists runs, an id
 * opens one.
 */
import { Routes } from '@angular/router';

export const NOMINA_ROUTES: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./nomina-list-page').then((m) => m.NominaListPage) },
  {
    path: ':id',
    data: { breadcrumb: 'Detalle', example: { id: '/payroll' } },
    loadComponent: () => import('./nomina-detail-page').then((m) => m.NominaDetailPage),
  },
];
