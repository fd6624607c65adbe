/*
 * Shows the list at the empty path and one site at ":id", each page's code being fetched on its
 * first visit.
 */
import { Routes } from '@angular/router';

export const UN_ROUTES: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./unidades-negocio-list-page').then((m) => m.UnidadesNegocioListPage),
  },
  { path: ':id', data: { example: { id: '/un' } }, loadComponent: () => import('./ficha/un-detail-page').then((m) => m.UnDetailPage) },
];
