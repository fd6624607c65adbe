import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const AUSENCIAS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
