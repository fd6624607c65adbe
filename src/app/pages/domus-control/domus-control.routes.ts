/*
 * Loads the page's code only when its route is visited.
 */
import { Routes } from '@angular/router';

export const DOMUS_CONTROL_ROUTES: Routes = [
  { path: '', loadComponent: async () => (await import('./domus-control-page')).DomusExtraPage },
];
