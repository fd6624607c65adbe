/*
 * Loads the catalogue page lazily, when its route is first opened.
 */
import { Routes } from '@angular/router';

export const PIEZAS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./piezas-page').then((m) => m.PiezasPage) }];
