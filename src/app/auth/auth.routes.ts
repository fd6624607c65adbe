import { Routes } from '@angular/router';
import { forcePasswordGuard } from '@core/session/guards';
import { LoginPage } from './login-page';

export const AUTH_ROUTES: Routes = [
  // The first screen of every day is part of the first files: nothing more has to be asked for.
  { path: 'login', component: LoginPage },
  {
    path: 'cambiar-clave',
    canActivate: [forcePasswordGuard],
    loadComponent: () => import('./cambiar-clave-page').then((m) => m.CambiarClavePage),
  },
  { path: '', pathMatch: 'full', redirectTo: 'login' },
];
