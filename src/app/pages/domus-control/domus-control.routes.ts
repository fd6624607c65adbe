import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const DOMUS_CONTROL_ROUTES: Routes = [{ path: '', ...pendingScreen }];
