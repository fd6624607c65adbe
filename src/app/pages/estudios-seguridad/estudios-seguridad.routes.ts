import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const ESTUDIOS_SEGURIDAD_ROUTES: Routes = [{ path: '', ...pendingScreen }];
