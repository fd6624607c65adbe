import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const MAPA_RIESGO_ROUTES: Routes = [{ path: '', ...pendingScreen }];
