import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';
import { pendingScreen } from '@shared/page/pending-screen';

export const COMERCIAL_PUBLIC_ROUTES: Routes = [onKit({ path: 'cotizar', ...pendingScreen })];
