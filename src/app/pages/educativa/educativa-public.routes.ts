import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';
import { pendingScreen } from '@shared/page/pending-screen';

export const EDUCATIVA_PUBLIC_ROUTES: Routes = [
  onKit({ path: 'canal/seguimiento', ...pendingScreen }),
  onKit({ path: 'canal/:institucionId', ...pendingScreen }),
];
