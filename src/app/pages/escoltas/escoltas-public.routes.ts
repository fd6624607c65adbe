/*
 * Lazy routes for pages opened from a link: each page's code is fetched when its path is first
 * visited. Every route carries an example `t` in its data, and the tracking route is also wrapped
 * by onKit for its map.
 */
import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';

/** What escorts and clients open from their links. */
export const ESCOLTAS_PUBLIC_ROUTES: Routes = [
  {
    path: 'escolta',
    data: { example: { t: 'muestra-del-escolta-en-la-consola-demo' } },
    loadComponent: () => import('./publico/escolta-publico-page').then((m) => m.EscoltaPublicoPage),
  },
  // The map brings the kit along.
  onKit({
    path: 'seguimiento',
    data: { example: { t: 'muestra-del-cliente-en-la-consola-demo' } },
    loadComponent: () => import('./publico/seguimiento-escolta-page').then((m) => m.SeguimientoEscoltaPage),
  }),
  {
    path: 'calificar-escolta',
    data: { example: { t: 'muestra-por-calificar-en-la-consola-demo' } },
    loadComponent: () => import('./publico/calificar-escolta-page').then((m) => m.CalificarEscoltaPage),
  },
];
