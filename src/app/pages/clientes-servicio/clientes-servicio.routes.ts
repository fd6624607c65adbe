/*
 * Loads the page's code only when its route is opened.
 */
import { Routes } from '@angular/router';

export const CLIENTES_SERVICIO_ROUTES: Routes = [{ path: '', loadComponent: () => import('./clientes-page').then((m) => m.ClientesPage) }];
