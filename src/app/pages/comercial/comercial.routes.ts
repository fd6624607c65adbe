import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const COMERCIAL_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'embudo' },
  { path: 'embudo', data: { breadcrumb: 'Embudo' }, ...pendingScreen },
  { path: 'llamadas', data: { breadcrumb: 'Lista de llamadas' }, ...pendingScreen },
  { path: 'bases', data: { breadcrumb: 'Bases de prospectos' }, ...pendingScreen },
  { path: 'estrategia', data: { breadcrumb: 'Estrategia' }, ...pendingScreen },
  { path: 'agenda', data: { breadcrumb: 'Agenda y seguimiento' }, ...pendingScreen },
];
