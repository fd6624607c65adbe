/*
 * Loads the shift reports page lazily, when its route is opened.
 */
import { Routes } from '@angular/router';

export const NOVEDADES_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./novedades-list-page').then((m) => m.NovedadesListPage) },
];
