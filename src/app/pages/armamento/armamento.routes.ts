/*
 * Loads the page's code only once its route is visited.
 */
import { Routes } from '@angular/router';

export const ARMAMENTO_ROUTES: Routes = [{ path: '', loadComponent: () => import('./armamento-page').then((m) => m.ArmamentoPage) }];
