import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const FIRMA_ELECTRONICA_ROUTES: Routes = [{ path: '', ...pendingScreen }];
