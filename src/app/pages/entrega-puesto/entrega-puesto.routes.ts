import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const ENTREGA_PUESTO_ROUTES: Routes = [{ path: '', ...pendingScreen }];
