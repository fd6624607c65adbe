import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';
import { pendingScreen } from '@shared/page/pending-screen';

export const FIRMA_ELECTRONICA_PUBLIC_ROUTES: Routes = [
  onKit({ path: 'firmar', ...pendingScreen }),
  onKit({ path: 'verificar-firma', ...pendingScreen }),
];
