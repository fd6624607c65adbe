/*
 * Loads the risk map page lazily, when its route is opened.
 */
import { Routes } from '@angular/router';

export const MAPA_RIESGO_ROUTES: Routes = [{ path: '', loadComponent: () => import('./mapa-riesgo-page').then((m) => m.MapaRiesgoPage) }];
