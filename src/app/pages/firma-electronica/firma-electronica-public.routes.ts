import { Routes } from '@angular/router';

/** For whoever has no session. They load without the kit: many come once, on a phone. */
export const FIRMA_ELECTRONICA_PUBLIC_ROUTES: Routes = [
  {
    path: 'firmar',
    data: { example: { t: 'muestra-para-firmar-en-la-consola-demo' } },
    loadComponent: () => import('./publico/firmar-publico-page').then((m) => m.FirmarPublicoPage),
  },
  {
    path: 'verificar-firma',
    data: { example: { c: 'ZDVA-2026' } },
    loadComponent: () => import('./publico/verificar-firma-page').then((m) => m.VerificarFirmaPage),
  },
];
