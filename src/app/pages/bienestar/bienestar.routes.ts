/*
 * Loads the wellbeing page only when its route is visited.
 */
import { Routes } from '@angular/router';

export const BIENESTAR_ROUTES: Routes = [{ path: '', loadComponent: () => import('./bienestar-page').then((m) => m.BienestarPage) }];
