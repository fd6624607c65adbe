import { Routes } from '@angular/router';

/** For candidates on their phones: it loads without the kit. */
export const PRUEBA_PUBLIC_ROUTES: Routes = [
  {
    path: 'prueba',
    data: { example: { t: 'prueba-de-muestra-en-la-consola-demo' } },
    loadComponent: () => import('./prueba-publico-page').then((m) => m.PruebaPublicoPage),
  },
];
