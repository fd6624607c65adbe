/*
 * Gives five pages their paths and breadcrumb texts, and sends the bare path on to 'embudo'. The
 * code of a page is fetched when its route is first needed.
 */
import { Routes } from '@angular/router';

/**
 * The empty path is a prefix of whatever URL comes in, so the redirect needs pathMatch 'full' to
 * answer the bare path alone.
 */
export const COMERCIAL_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'embudo' },
  {
    path: 'embudo',
    data: { breadcrumb: 'Embudo' },
    loadComponent: () => import('./embudo/comercial-embudo-page').then((m) => m.ComercialEmbudoPage),
  },
  {
    path: 'llamadas',
    data: { breadcrumb: 'Lista de llamadas' },
    loadComponent: () => import('./llamadas/comercial-llamadas-page').then((m) => m.ComercialLlamadasPage),
  },
  {
    path: 'bases',
    data: { breadcrumb: 'Bases de prospectos' },
    loadComponent: () => import('./bases/comercial-bases-page').then((m) => m.ComercialBasesPage),
  },
  {
    path: 'estrategia',
    data: { breadcrumb: 'Estrategia' },
    loadComponent: () => import('./estrategia/comercial-estrategia-page').then((m) => m.ComercialEstrategiaPage),
  },
  {
    path: 'agenda',
    data: { breadcrumb: 'Agenda y seguimiento' },
    loadComponent: () => import('./agenda/comercial-agenda-page').then((m) => m.ComercialAgendaPage),
  },
];
