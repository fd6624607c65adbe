import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const LIQUIDACION_NOMINA_ROUTES: Routes = [{ path: '', ...pendingScreen }];
