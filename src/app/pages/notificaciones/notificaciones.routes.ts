import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const NOTIFICACIONES_ROUTES: Routes = [{ path: '', ...pendingScreen }];
