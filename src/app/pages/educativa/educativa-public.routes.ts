import { Routes } from '@angular/router';

/* Without the kit: people open them on a phone, often on a bad line. */
export const EDUCATIVA_PUBLIC_ROUTES: Routes = [
  { path: 'canal/seguimiento', loadComponent: () => import('./canal/canal-seguimiento-page').then((m) => m.CanalSeguimientoPage) },
  {
    path: 'canal/:institucionId',
    data: { example: { institucionId: '/instituciones-educativas?convenio.estado=vigente' } },
    loadComponent: () => import('./canal/canal-publico-page').then((m) => m.CanalPublicoPage),
  },
];
