/*
 * Loads the terminations page when its route is first visited.
 */
import { Routes } from '@angular/router';

export const RETIROS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./retiros-page').then((m) => m.RetirosPage) }];
