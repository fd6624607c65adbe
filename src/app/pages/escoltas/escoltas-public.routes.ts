import { Routes } from '@angular/router';
import { onKit } from '@core/theme/on-kit';
import { pendingScreen } from '@shared/page/pending-screen';

export const ESCOLTAS_PUBLIC_ROUTES: Routes = [
  onKit({ path: 'escolta', ...pendingScreen }),
  onKit({ path: 'seguimiento', ...pendingScreen }),
  onKit({ path: 'calificar-escolta', ...pendingScreen }),
];
