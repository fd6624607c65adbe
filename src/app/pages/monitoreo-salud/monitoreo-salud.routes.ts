/*
 * Loads the health checks page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const MONITOREO_SALUD_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./monitoreo-salud-page').then((m) => m.MonitoreoSaludPage) },
];
