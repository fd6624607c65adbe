/*
 * Loads the tips page only when its route is first opened.
 */
import { Routes } from '@angular/router';

export const TIPS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./tips-page').then((m) => m.TipsPage) }];
