import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const ROLES_PERMISOS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
