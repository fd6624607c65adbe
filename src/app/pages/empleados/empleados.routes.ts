import { Routes } from '@angular/router';
import { permissionGuard } from '@core/session/guards';
import { pendingScreen } from '@shared/page/pending-screen';

export const EMPLEADOS_ROUTES: Routes = [
  { path: '', pathMatch: 'full', ...pendingScreen },
  { path: 'solicitudes', canActivate: [permissionGuard('employees.update')], ...pendingScreen },
];
