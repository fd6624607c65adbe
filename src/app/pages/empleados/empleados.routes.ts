import { Routes } from '@angular/router';
import { permissionGuard } from '@core/session/guards';
import { pendingScreen } from '@shared/page/pending-screen';

export const EMPLEADOS_ROUTES: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./empleados-list-page').then((m) => m.EmpleadosListPage) },
  { path: 'solicitudes', canActivate: [permissionGuard('employees.update')], ...pendingScreen },
];
