/*
 * Maps the empty path to a page fetched when first visited.
 */
import { Routes } from '@angular/router';

export const SOS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./sos-list-page').then((m) => m.SosListPage) }];
