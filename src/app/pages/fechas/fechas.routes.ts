/*
 * Loads the planner page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const FECHAS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./fechas-page').then(({ FechasPage }) => FechasPage) }];
