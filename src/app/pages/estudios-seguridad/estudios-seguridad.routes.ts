/*
 * Loads the page's code only when its route is visited.
 */
import { Routes } from '@angular/router';

export const ESTUDIOS_SEGURIDAD_ROUTES: Routes = [{ path: '', loadComponent: () => import('./estudios-page').then((m) => m.EstudiosPage) }];
