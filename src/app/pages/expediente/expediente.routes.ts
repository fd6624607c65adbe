/*
 * Loads the code of the page when its route is first opened.
 */
import { Routes } from '@angular/router';

export const EXPEDIENTE_ROUTES: Routes = [{ path: '', loadComponent: () => import('./expediente-page').then((m) => m.ExpedientePage) }];
