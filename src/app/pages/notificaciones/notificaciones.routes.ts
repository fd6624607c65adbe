/*
 * Loads the notifications page lazily, when its route is opened.
 */
import { Routes } from '@angular/router';

export const NOTIFICACIONES_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./notificaciones-page').then((m) => m.NotificacionesPage) },
];
