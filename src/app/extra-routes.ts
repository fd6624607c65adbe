import { Routes } from '@angular/router';

/** Routes that only the demo has; its build replaces this file. */
export const EXTRA_ROUTES: Routes = [];
