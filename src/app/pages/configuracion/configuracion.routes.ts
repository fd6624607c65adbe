/*
 * Loads each configuration page when it is first visited; `gps-tracking` must also pass
 * `allowListGuard` before it opens.
 */
import { Routes } from '@angular/router';
import { allowListGuard } from '@core/session/guards';

export const CONFIG_ROUTES: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./config-list-page').then((m) => m.ConfigListPage) },
  {
    path: 'gps-tracking',
    canActivate: [allowListGuard],
    loadComponent: () => import('./gps-tracking-profiles-page').then((m) => m.GpsTrackingProfilesPage),
  },
];
