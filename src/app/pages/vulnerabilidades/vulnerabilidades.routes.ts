/*
 * Maps the list and the report of one analysis to pages that are imported on demand, apart from
 * this table of routes.
 */
import { Routes } from '@angular/router';

export const VULNERABILIDADES_ROUTES: Routes = [
  {
    path: '',
    pathMatch: 'full',
    data: { breadcrumb: 'Análisis de Vulnerabilidades' },
    loadComponent: () => import('./vulnerabilidades-page').then((m) => m.VulnerabilidadesPage),
  },
  {
    path: ':id/informe',
    data: { breadcrumb: 'Informe', example: { id: '/vulnerabilidades' } },
    loadComponent: () => import('./informe-visor-page').then((m) => m.InformeVisorPage),
  },
];
