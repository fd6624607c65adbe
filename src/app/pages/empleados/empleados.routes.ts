/*
 * Loads each page's code on first visit. The requests under `solicitudes` need the permission to
 * update employees; the list has no guard here.
 */
import { Routes } from '@angular/router';
import { permissionGuard } from '@core/session/guards';

export const EMPLEADOS_ROUTES: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./empleados-list-page').then((m) => m.EmpleadosListPage) },
  {
    path: 'solicitudes',
    canActivate: [permissionGuard('employees.update')],
    loadComponent: () => import('./solicitudes/update-requests-page').then((m) => m.UpdateRequestsPage),
  },
];
