/*
 * Loads the policies page lazily, when its route is first opened.
 */
import { Routes } from '@angular/router';

export const POLITICAS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./politicas-page').then((m) => m.PoliticasPage) }];
