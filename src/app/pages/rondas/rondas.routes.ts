import { Routes } from '@angular/router';

export const RONDAS_ROUTES: Routes = [{ path: '', loadComponent: () => import('./rondas-list-page').then((m) => m.RondasListPage) }];
