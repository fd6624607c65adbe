/*
 * Loads the PQRS desk on demand, at its parent's own path.
 */
import { Routes } from '@angular/router';

export const PQRS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./pqrs-page').then((m) => m.PqrsPage) }];
