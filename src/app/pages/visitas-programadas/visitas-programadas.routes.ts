import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const VISITAS_PROGRAMADAS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
