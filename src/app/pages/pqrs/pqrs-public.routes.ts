import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';
import { pendingScreen } from '@shared/page/pending-screen';

export const PQRS_PUBLIC_ROUTES: Routes = [
  onKit({ path: 'pqrs/radicar', ...pendingScreen }),
  onKit({ path: 'pqrs/consultar', ...pendingScreen }),
  onKit({ path: 'pqrs/encuesta/:token', ...pendingScreen }),
];
