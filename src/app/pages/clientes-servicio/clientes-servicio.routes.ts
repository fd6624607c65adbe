import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const CLIENTES_SERVICIO_ROUTES: Routes = [{ path: '', ...pendingScreen }];
