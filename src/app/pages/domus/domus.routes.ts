/*
 * Fetches the page's code when its route is first opened.
 */
import { Routes } from '@angular/router';

export const DOMUS_ROUTES: Routes = [{ path: '', loadComponent: async () => (await import('./domus-page')).DomusDashboardPage }];
