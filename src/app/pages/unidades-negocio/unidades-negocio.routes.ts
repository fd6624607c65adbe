import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const UN_ROUTES: Routes = [
  { path: '', pathMatch: 'full', ...pendingScreen },
  { path: ':id', ...pendingScreen },
];
