import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const REUNIONES_ROUTES: Routes = [{ path: '', ...pendingScreen }];
