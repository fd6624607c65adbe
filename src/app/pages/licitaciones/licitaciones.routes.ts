import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const LICITACIONES_ROUTES: Routes = [
  { path: '', pathMatch: 'full', ...pendingScreen },
  { path: 'mercado', ...pendingScreen },
];
