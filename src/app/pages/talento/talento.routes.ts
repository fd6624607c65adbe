/*
 * Loads the page's code only once its route is opened.
 */
import { Routes } from '@angular/router';

export const TALENTO_ROUTES: Routes = [{ path: '', loadComponent: () => import('./talento-page').then((m) => m.TalentoPage) }];
