/*
 * Gives the section's root path its page, whose code is fetched only when somebody first opens it.
 */
import { Routes } from '@angular/router';

export const FIRMA_ELECTRONICA_ROUTES: Routes = [{ path: '', loadComponent: () => import('./firma-page').then((m) => m.FirmaPage) }];
