import { Routes } from '@angular/router';

/** For whoever has no session. They load without the kit: many come once, on a phone. */
export const PQRS_PUBLIC_ROUTES: Routes = [
  { path: 'pqrs/radicar', loadComponent: () => import('./publico/pqrs-radicar-page').then((m) => m.PqrsRadicarPage) },
  { path: 'pqrs/consultar', loadComponent: () => import('./publico/pqrs-consultar-page').then((m) => m.PqrsConsultarPage) },
  {
    path: 'pqrs/encuesta/:token',
    data: { example: { token: 'encuesta-abierta-de-demostracion' } },
    loadComponent: () => import('./publico/pqrs-encuesta-page').then((m) => m.PqrsEncuestaPage),
  },
];
