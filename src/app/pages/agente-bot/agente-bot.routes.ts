/*
 * Gives the assistant's five screens a path, a breadcrumb and a component that is imported when
 * its route is first visited. The breadcrumbs are plain route data, to be read by whoever draws
 * the frame. The bare path leaves this area through an absolute redirect; it needs the full match,
 * as an empty path is a prefix of any address.
 */
import { Routes } from '@angular/router';

export const AGENTE_BOT_ROUTES: Routes = [
  {
    path: 'chat',
    data: { breadcrumb: 'Agente bot · Chat' },
    loadComponent: () => import('./chat/agente-bot-chat-page').then((m) => m.AgenteBotChatPage),
  },
  {
    path: 'embudo',
    data: { breadcrumb: 'Agente bot · Embudo' },
    loadComponent: () => import('./embudo/agente-bot-embudos-page').then((m) => m.AgenteBotEmbudosPage),
  },
  {
    path: 'contactos',
    data: { breadcrumb: 'Agente bot · Contactos' },
    loadComponent: () => import('./contactos/agente-bot-contactos-page').then((m) => m.AgenteBotContactosPage),
  },
  {
    path: 'prompt',
    data: { breadcrumb: 'Agente bot · Prompt' },
    loadComponent: () => import('./prompt/agente-bot-prompt-page').then((m) => m.AgenteBotPromptPage),
  },
  {
    path: 'configuracion',
    data: { breadcrumb: 'Agente bot · Configuración' },
    loadComponent: () => import('./configuracion/agente-bot-configuracion-page').then((m) => m.AgenteBotConfiguracionPage),
  },
  // The word alone names no screen: the frame would stay empty.
  { path: '', pathMatch: 'full', redirectTo: '/notfound' },
];
