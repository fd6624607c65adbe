import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const TRACKING_GPS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
