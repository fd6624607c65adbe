import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const REGISTROS_SESION_ROUTES: Routes = [{ path: '', ...pendingScreen }];
