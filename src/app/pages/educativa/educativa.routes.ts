import { Routes } from '@angular/router';
import { permissionGuard } from '@core/session/guards';
import { pendingScreen } from '@shared/page/pending-screen';

export const EDUCATIVA_ROUTES: Routes = [
  { path: 'reportes', data: { breadcrumb: 'Reportes de comunidad' }, canActivate: [permissionGuard('educativa.read')], ...pendingScreen },
  { path: 'casos', data: { breadcrumb: 'Casos' }, canActivate: [permissionGuard('educativa.read')], ...pendingScreen },
  { path: 'tendencias', data: { breadcrumb: 'Tendencias' }, canActivate: [permissionGuard('educativa.read')], ...pendingScreen },
  {
    path: 'configuracion',
    data: { breadcrumb: 'Configuración educativa' },
    canActivate: [permissionGuard('config.read')],
    ...pendingScreen,
  },
];
