import { Routes } from '@angular/router';
import { forcePasswordGuard } from '@core/session/guards';

export const AUTH_ROUTES: Routes = [
  { path: 'login', loadComponent: () => import('./login-page').then((m) => m.LoginPage) },
  {
    path: 'cambiar-clave',
    canActivate: [forcePasswordGuard],
    loadComponent: () => import('./cambiar-clave-page').then((m) => m.CambiarClavePage),
  },
  { path: '', pathMatch: 'full', redirectTo: 'login' },
];
