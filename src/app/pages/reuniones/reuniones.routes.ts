/*
 * Loads the meetings page on demand, at its parent route's own path.
 */
import { Routes } from '@angular/router';

export const REUNIONES_ROUTES: Routes = [{ path: '', loadComponent: () => import('./reuniones-page').then((m) => m.ReunionesPage) }];
