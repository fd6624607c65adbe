import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const POLITICAS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
