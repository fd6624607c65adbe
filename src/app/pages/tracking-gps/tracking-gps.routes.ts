/*
 * Loads the tracking page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const TRACKING_GPS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./tracking-gps-page').then((m) => m.TrackingGpsPage) },
];
