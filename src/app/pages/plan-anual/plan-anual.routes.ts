/*
 * Loads the yearly plan page lazily, when its route is first opened.
 */
import { Routes } from '@angular/router';

export const PLAN_ANUAL_ROUTES: Routes = [{ path: '', loadComponent: () => import('./plan-anual-page').then((m) => m.PlanAnualPage) }];
