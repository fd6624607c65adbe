/*
 * Loads the links page only when its route is opened.
 */
import { Routes } from '@angular/router';

export const LINKS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./links-page').then((m) => m.LinksPage) }];
