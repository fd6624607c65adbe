/*
 * Loads the supervision list page on demand at the empty path.
 */
import { Routes } from '@angular/router';

export const SUPERVISION_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./supervision-list-page').then((m) => m.SupervisionListPage) },
];
