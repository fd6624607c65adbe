import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const VULNERABILIDADES_ROUTES: Routes = [
  { path: '', pathMatch: 'full', data: { breadcrumb: 'Análisis de Vulnerabilidades' }, ...pendingScreen },
  { path: ':id/informe', data: { breadcrumb: 'Informe' }, ...pendingScreen },
];
