import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const MONITOREO_SALUD_ROUTES: Routes = [{ path: '', ...pendingScreen }];
