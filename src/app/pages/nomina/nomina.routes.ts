import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const NOMINA_ROUTES: Routes = [
  { path: '', pathMatch: 'full', ...pendingScreen },
  { path: ':id', data: { breadcrumb: 'Detalle' }, ...pendingScreen },
];
