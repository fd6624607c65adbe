/*
 * One lazy route, which fetches the escorts page when its path is opened.
 */
import { Routes } from '@angular/router';

export const ESCOLTAS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./escoltas-page').then((m) => m.EscoltasPage) }];
