import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const NOVEDADES_ROUTES: Routes = [{ path: '', ...pendingScreen }];
