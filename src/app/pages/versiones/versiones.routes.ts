/*
 * Loads the versions page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const VERSIONES_ROUTES: Routes = [{ path: '', loadComponent: () => import('./versiones-page').then((m) => m.VersionesPage) }];
