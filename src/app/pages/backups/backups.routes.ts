/*
 * Loads the page's code lazily, when its route is first opened.
 */
import { Routes } from '@angular/router';

export const BACKUPS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./backups-page').then((m) => m.BackupsPage) }];
