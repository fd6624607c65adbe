/*
 * Loads the board's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const OPERACION_ROUTES: Routes = [{ path: '', loadComponent: () => import('./operacion-page').then((m) => m.OperacionPage) }];
