import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const MEDIOS_TECNOLOGICOS_ROUTES: Routes = [{ path: '', ...pendingScreen }];
