/*
 * Loads the page's code only once its route is visited.
 */
import { Routes } from '@angular/router';

export const INFORMES_ROUTES: Routes = [{ path: '', loadComponent: () => import('./informes-page').then((m) => m.InformesPage) }];
