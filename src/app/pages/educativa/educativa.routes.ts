/*
 * Maps the staff screens for reports, cases, trends and configuration to their paths, each behind
 * a permission and loaded only when visited.
 */
import { Routes } from '@angular/router';
import { permissionGuard } from '@core/session/guards';

export const EDUCATIVA_ROUTES: Routes = [
  {
    path: 'reportes',
    data: { breadcrumb: 'Reportes de comunidad' },
    canActivate: [permissionGuard('educativa.read')],
    loadComponent: () => import('./reportes/educativa-reportes-page').then((m) => m.EducativaReportesPage),
  },
  {
    path: 'casos',
    data: { breadcrumb: 'Casos' },
    canActivate: [permissionGuard('educativa.read')],
    loadComponent: () => import('./casos/educativa-casos-page').then((m) => m.EducativaCasosPage),
  },
  {
    path: 'tendencias',
    data: { breadcrumb: 'Tendencias' },
    canActivate: [permissionGuard('educativa.read')],
    loadComponent: () => import('./tendencias/educativa-tendencias-page').then((m) => m.EducativaTendenciasPage),
  },
  {
    path: 'configuracion',
    data: { breadcrumb: 'Configuración educativa' },
    canActivate: [permissionGuard('config.read')],
    // Reading is enough to get in. The tabs for types, scoring and policy ask for `config.update`
    // themselves before they offer changes, so this guard does not protect the saving.
    loadComponent: () => import('./configuracion/educativa-configuracion-page').then((m) => m.EducativaConfiguracionPage),
  },
  // The word alone names no screen: the frame would stay empty.
  { path: '', pathMatch: 'full', redirectTo: '/notfound' },
];
