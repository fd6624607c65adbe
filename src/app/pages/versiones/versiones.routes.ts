import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const VERSIONES_ROUTES: Routes = [{ path: '', ...pendingScreen }];
