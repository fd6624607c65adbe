/*
 * Loads the page's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const MANUALES_ROUTES: Routes = [{ path: '', loadComponent: () => import('./manuales-page').then((m) => m.ManualesPage) }];
