import { Routes } from '@angular/router';
import { allowListGuard } from '@core/session/guards';
import { pendingScreen } from '@shared/page/pending-screen';

export const CONFIG_ROUTES: Routes = [
  { path: '', pathMatch: 'full', ...pendingScreen },
  {
    path: 'gps-tracking',
    canActivate: [allowListGuard],
    loadComponent: () => import('./gps-tracking-profiles-page').then((m) => m.GpsTrackingProfilesPage),
  },
];
