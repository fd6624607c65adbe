import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const PLAN_ANUAL_ROUTES: Routes = [{ path: '', ...pendingScreen }];
