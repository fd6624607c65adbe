import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const SEGURIDAD_INFORMACION_ROUTES: Routes = [{ path: '', ...pendingScreen }];
