/*
 * Loads the page's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const GERENTE_ROUTES: Routes = [{ path: '', loadComponent: () => import('./gerente-page').then((m) => m.GerentePage) }];
