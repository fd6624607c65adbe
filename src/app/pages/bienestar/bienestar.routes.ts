import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const BIENESTAR_ROUTES: Routes = [{ path: '', ...pendingScreen }];
