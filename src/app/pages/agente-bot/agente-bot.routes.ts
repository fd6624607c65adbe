import { Routes } from '@angular/router';
import { pendingScreen } from '@shared/page/pending-screen';

export const AGENTE_BOT_ROUTES: Routes = [
  { path: 'chat', data: { breadcrumb: 'Agente bot · Chat' }, ...pendingScreen },
  { path: 'embudo', data: { breadcrumb: 'Agente bot · Embudo' }, ...pendingScreen },
  { path: 'contactos', data: { breadcrumb: 'Agente bot · Contactos' }, ...pendingScreen },
  { path: 'prompt', data: { breadcrumb: 'Agente bot · Prompt' }, ...pendingScreen },
  { path: 'configuracion', data: { breadcrumb: 'Agente bot · Configuración' }, ...pendingScreen },
];
