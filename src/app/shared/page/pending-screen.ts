import { Route } from '@angular/router';

/** Target of a route whose screen is still to be built. */
export const pendingScreen: Pick<Route, 'loadComponent'> = {
  loadComponent: () => import('./pending-page').then((m) => m.PendingPage),
};
