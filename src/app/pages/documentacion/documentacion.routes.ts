/*
 * Maps the library's addresses to pages whose code is loaded on the first visit. Both lists share
 * one component and differ only in the `categoria` of their data, which DocumentacionPage reads.
 */
import { Routes } from '@angular/router';

const loadComponent = () => import('./documentacion-page').then((m) => m.DocumentacionPage);

export const DOCUMENTACION_ROUTES: Routes = [
  { path: '', pathMatch: 'full', data: { breadcrumb: 'Documentación', categoria: 'documentacion' }, loadComponent },
  { path: 'fichas-tecnicas', data: { breadcrumb: 'Fichas técnicas', categoria: 'ficha_tecnica' }, loadComponent },
  {
    path: 'ver/:id',
    data: { breadcrumb: 'Documento', example: { id: '/documentacion' } },
    loadComponent: () => import('./documento-visor-page').then((m) => m.DocumentoVisorPage),
  },
];
