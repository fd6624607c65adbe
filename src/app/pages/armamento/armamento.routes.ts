import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const ARMAMENTO_ROUTES: Routes = [{ path: '', ...pendingScreen }];
