import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const INCAPACIDADES_ROUTES: Routes = [{ path: '', ...pendingScreen }];
