import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const DOCUMENTACION_ROUTES: Routes = [
  { path: '', pathMatch: 'full', data: { breadcrumb: 'Documentación', categoria: 'documentacion' }, ...pendingScreen },
  { path: 'fichas-tecnicas', data: { breadcrumb: 'Fichas técnicas', categoria: 'ficha_tecnica' }, ...pendingScreen },
  { path: 'ver/:id', data: { breadcrumb: 'Documento' }, ...pendingScreen },
];
