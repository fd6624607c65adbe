/*
 * Loads the roles page lazily, when its empty child path is visited.
 */
import { Routes } from '@angular/router';

export const ROLES_PERMISOS_ROUTES: Routes = [
  { path: '', loadComponent: () => import('./roles-permisos-page').then((m) => m.RolesPermisosPage) },
];
