import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const CERTIFICACION_LABORAL_ROUTES: Routes = [{ path: '', ...pendingScreen }];
