import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const INSTITUCIONES_EDUCATIVAS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
