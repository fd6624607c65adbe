/*
 * Leads the empty path to the tender list and mercado to the market page, loading each page's code
 * on demand.
 */
import { Routes } from '@angular/router';

export const LICITACIONES_ROUTES: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./licitaciones-list-page').then((m) => m.LicitacionesListPage) },
  { path: 'mercado', loadComponent: () => import('./mercado/licitaciones-mercado-page').then((m) => m.LicitacionesMercadoPage) },
];
