/*
 * Sends the area's bare path to one page, loaded on demand.
 */
import { Routes } from '@angular/router';

export const ACCESOS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./accesos-page').then((m) => m.AccesosPage) }];
