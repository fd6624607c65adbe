import { inject, Injector, Type } from '@angular/core';
import { Route, Routes } from '@angular/router';
import { authGuard, permissionGuard } from '@core/session/guards';
import { pendingScreen } from '@shared/page/pending-screen';
import { AUTH_ROUTES } from './auth/auth.routes';
import { EXTRA_ROUTES } from './extra-routes';

/* Every screen behind the login, in the frame. Each is fetched at its first visit. */
const SCREENS: Routes = [
  {
    path: '',
    pathMatch: 'full',
    data: { breadcrumb: 'Dashboard' },
    loadComponent: () => import('@pages/dashboard/dashboard-page').then((m) => m.DashboardPage),
  },
  {
    path: 'unidades-negocio',
    data: { breadcrumb: 'Unidades de Negocio' },
    canActivate: [permissionGuard('un.read')],
    loadChildren: () => import('@pages/unidades-negocio/unidades-negocio.routes').then((m) => m.UN_ROUTES),
  },
  { path: 'mapa-riesgo', data: { breadcrumb: 'Mapa de Riesgo' }, canActivate: [permissionGuard('un.read')], ...pendingScreen },
  {
    path: 'instituciones-educativas',
    data: { breadcrumb: 'Instituciones Educativas' },
    canActivate: [permissionGuard('instituciones.read')],
    ...pendingScreen,
  },
  {
    path: 'agente-bot/chat',
    data: { breadcrumb: 'Agente bot · Chat' },
    canActivate: [permissionGuard('agente_bot.read')],
    ...pendingScreen,
  },
  {
    path: 'agente-bot/embudo',
    data: { breadcrumb: 'Agente bot · Embudo' },
    canActivate: [permissionGuard('agente_bot.read')],
    ...pendingScreen,
  },
  {
    path: 'agente-bot/contactos',
    data: { breadcrumb: 'Agente bot · Contactos' },
    canActivate: [permissionGuard('agente_bot.read')],
    ...pendingScreen,
  },
  {
    path: 'agente-bot/prompt',
    data: { breadcrumb: 'Agente bot · Prompt' },
    canActivate: [permissionGuard('agente_bot.read')],
    ...pendingScreen,
  },
  {
    path: 'agente-bot/configuracion',
    data: { breadcrumb: 'Agente bot · Configuración' },
    canActivate: [permissionGuard('agente_bot.read')],
    ...pendingScreen,
  },
  {
    path: 'educativa/reportes',
    data: { breadcrumb: 'Reportes de comunidad' },
    canActivate: [permissionGuard('educativa.read')],
    ...pendingScreen,
  },
  { path: 'educativa/casos', data: { breadcrumb: 'Casos' }, canActivate: [permissionGuard('educativa.read')], ...pendingScreen },
  { path: 'educativa/tendencias', data: { breadcrumb: 'Tendencias' }, canActivate: [permissionGuard('educativa.read')], ...pendingScreen },
  {
    path: 'educativa/configuracion',
    data: { breadcrumb: 'Configuración educativa' },
    canActivate: [permissionGuard('config.read')],
    ...pendingScreen,
  },
  {
    path: 'supervision',
    data: { breadcrumb: 'Supervisión' },
    canActivate: [permissionGuard('supervisiones.read')],
    loadChildren: () => import('@pages/supervision/supervision.routes').then((m) => m.SUPERVISION_ROUTES),
  },
  {
    path: 'rondas',
    data: { breadcrumb: 'Rondas' },
    canActivate: [permissionGuard('rondas.read')],
    loadChildren: () => import('@pages/rondas/rondas.routes').then((m) => m.RONDAS_ROUTES),
  },
  {
    path: 'incidencias',
    data: { breadcrumb: 'Incidencias' },
    canActivate: [permissionGuard('incidencias.read')],
    loadChildren: () => import('@pages/incidencias/incidencias.routes').then((m) => m.INCIDENCIAS_ROUTES),
  },
  {
    path: 'novedades',
    data: { breadcrumb: 'Novedades' },
    canActivate: [permissionGuard('novedades.read')],
    loadChildren: () => import('@pages/novedades/novedades.routes').then((m) => m.NOVEDADES_ROUTES),
  },
  {
    path: 'facturacion',
    data: { breadcrumb: 'Facturación y cartera' },
    canActivate: [permissionGuard('facturacion.read')],
    ...pendingScreen,
  },
  {
    path: 'disciplinario',
    data: { breadcrumb: 'Procesos disciplinarios' },
    canActivate: [permissionGuard('disciplinario.read')],
    ...pendingScreen,
  },
  { path: 'bienestar', data: { breadcrumb: 'Bienestar' }, canActivate: [permissionGuard('bienestar.read')], ...pendingScreen },
  {
    path: 'estudios-seguridad',
    data: { breadcrumb: 'Estudios y consignas' },
    canActivate: [permissionGuard('estudios.read')],
    ...pendingScreen,
  },
  { path: 'firma-electronica', data: { breadcrumb: 'Firma electrónica' }, canActivate: [permissionGuard('firma.read')], ...pendingScreen },
  { path: 'expediente', data: { breadcrumb: 'Expediente laboral' }, canActivate: [permissionGuard('expediente.read')], ...pendingScreen },
  { path: 'retiros', data: { breadcrumb: 'Retiros' }, canActivate: [permissionGuard('retiros.read')], ...pendingScreen },
  { path: 'pqrs', data: { breadcrumb: 'PQRS' }, canActivate: [permissionGuard('pqrs.read')], ...pendingScreen },
  { path: 'incapacidades', data: { breadcrumb: 'Incapacidades' }, canActivate: [permissionGuard('incapacidades.read')], ...pendingScreen },
  {
    path: 'programacion',
    data: { breadcrumb: 'Programación de turnos' },
    canActivate: [permissionGuard('programacion.read')],
    ...pendingScreen,
  },
  {
    path: 'liquidacion-nomina',
    data: { breadcrumb: 'Liquidación de nómina' },
    canActivate: [permissionGuard('liquidacion.read')],
    ...pendingScreen,
  },
  { path: 'escoltas', data: { breadcrumb: 'Escoltas en ruta' }, canActivate: [permissionGuard('escoltas.read')], ...pendingScreen },
  { path: 'operacion', data: { breadcrumb: 'Operación central' }, canActivate: [permissionGuard('operacion.read')], ...pendingScreen },
  { path: 'talento', data: { breadcrumb: 'Gestión de personas' }, canActivate: [permissionGuard('talento.read')], ...pendingScreen },
  {
    path: 'clientes-servicio',
    data: { breadcrumb: 'Informes y avisos al cliente' },
    canActivate: [permissionGuard('clientes.read')],
    ...pendingScreen,
  },
  { path: 'gerente', data: { breadcrumb: 'Tablero del gerente' }, canActivate: [permissionGuard('gerente.read')], ...pendingScreen },
  {
    path: 'plan-anual',
    data: { breadcrumb: 'Plan anual de adquisiciones' },
    canActivate: [permissionGuard('licitaciones.read')],
    ...pendingScreen,
  },
  {
    path: 'domus-control',
    data: { breadcrumb: 'Domus: lista restrictiva y visitantes' },
    canActivate: [permissionGuard('domus.manage')],
    ...pendingScreen,
  },
  {
    path: 'comercial',
    data: { breadcrumb: 'Comercial' },
    canActivate: [permissionGuard('comercial.read')],
    loadChildren: () => import('@pages/comercial/comercial.routes').then((m) => m.COMERCIAL_ROUTES),
  },
  {
    path: 'licitaciones',
    data: { breadcrumb: 'Licitaciones' },
    canActivate: [permissionGuard('licitaciones.read')],
    loadChildren: () => import('@pages/licitaciones/licitaciones.routes').then((m) => m.LICITACIONES_ROUTES),
  },
  {
    path: 'encuestas',
    data: { breadcrumb: 'Encuestas' },
    canActivate: [permissionGuard('encuestas.read')],
    loadChildren: () => import('@pages/encuestas/encuestas.routes').then((m) => m.ENCUESTAS_ROUTES),
  },
  {
    path: 'registros-sesion',
    data: { breadcrumb: 'Registros de sesión' },
    canActivate: [permissionGuard('registros_sesion.read')],
    loadChildren: () => import('@pages/registros-sesion/registros-sesion.routes').then((m) => m.REGISTROS_SESION_ROUTES),
  },
  {
    path: 'sos',
    data: { breadcrumb: 'Alertas SOS' },
    canActivate: [permissionGuard('sos.read')],
    loadChildren: () => import('@pages/sos/sos.routes').then((m) => m.SOS_ROUTES),
  },
  { path: 'tracking-gps', data: { breadcrumb: 'Tracking GPS' }, canActivate: [permissionGuard('gps.read')], ...pendingScreen },
  {
    path: 'entrega-puesto',
    data: { breadcrumb: 'Entrega de Puesto' },
    canActivate: [permissionGuard('entrega_puesto.read')],
    ...pendingScreen,
  },
  { path: 'visitas-programadas', data: { breadcrumb: 'Reuniones Programadas' }, ...pendingScreen },
  { path: 'informes', data: { breadcrumb: 'Informes y Métricas' }, canActivate: [permissionGuard('informes.read')], ...pendingScreen },
  {
    path: 'empleados',
    data: { breadcrumb: 'Empleados' },
    canActivate: [permissionGuard('employees.read')],
    loadChildren: () => import('@pages/empleados/empleados.routes').then((m) => m.EMPLEADOS_ROUTES),
  },
  { path: 'capacitacion', data: { breadcrumb: 'Control Capacitación' }, canActivate: [permissionGuard('cursos.read')], ...pendingScreen },
  {
    path: 'certificacion-laboral',
    data: { breadcrumb: 'Certificación Laboral' },
    canActivate: [permissionGuard('cartas.read')],
    ...pendingScreen,
  },
  {
    path: 'nomina',
    data: { breadcrumb: 'Nómina / Desprendibles' },
    canActivate: [permissionGuard('nomina.gestionar')],
    loadChildren: () => import('@pages/nomina/nomina.routes').then((m) => m.NOMINA_ROUTES),
  },
  { path: 'fechas', data: { breadcrumb: 'Planificador' }, canActivate: [permissionGuard('employees.read')], ...pendingScreen },
  { path: 'ausencias', data: { breadcrumb: 'Ausencias' }, canActivate: [permissionGuard('ausencias.read')], ...pendingScreen },
  {
    path: 'reglamento',
    data: { breadcrumb: 'Reglamento Interno' },
    loadChildren: () => import('@pages/reglamento/reglamento.routes').then((m) => m.REGLAMENTO_ROUTES),
  },
  { path: 'politicas', data: { breadcrumb: 'Políticas' }, canActivate: [permissionGuard('politicas.read')], ...pendingScreen },
  { path: 'reuniones', data: { breadcrumb: 'Reuniones internas' }, canActivate: [permissionGuard('reuniones.read')], ...pendingScreen },
  { path: 'links', data: { breadcrumb: 'Links / Accesos internos' }, ...pendingScreen },
  { path: 'documentacion', data: { breadcrumb: 'Documentación', categoria: 'documentacion' }, ...pendingScreen },
  { path: 'documentacion/fichas-tecnicas', data: { breadcrumb: 'Fichas técnicas', categoria: 'ficha_tecnica' }, ...pendingScreen },
  { path: 'documentacion/ver/:id', data: { breadcrumb: 'Documento' }, ...pendingScreen },
  {
    path: 'candidatos',
    data: { breadcrumb: 'Candidatos' },
    canActivate: [permissionGuard('candidatos.read')],
    loadChildren: () => import('@pages/candidatos/candidatos.routes').then((m) => m.CANDIDATOS_ROUTES),
  },
  {
    path: 'monitoreo-salud',
    data: { breadcrumb: 'Monitoreo de Salud' },
    canActivate: [permissionGuard('monitoreo_salud.read')],
    ...pendingScreen,
  },
  {
    path: 'domus',
    data: { breadcrumb: 'Domus' },
    canActivate: [permissionGuard('domus.read')],
    loadChildren: () => import('@pages/domus/domus.routes').then((m) => m.DOMUS_ROUTES),
  },
  {
    path: 'medios-tecnologicos',
    data: { breadcrumb: 'Medios Tecnológicos' },
    canActivate: [permissionGuard('medios.read')],
    ...pendingScreen,
  },
  { path: 'armamento', data: { breadcrumb: 'Armamento' }, canActivate: [permissionGuard('armamento.read')], ...pendingScreen },
  { path: 'tips', data: { breadcrumb: 'Tips' }, canActivate: [permissionGuard('tips.read')], ...pendingScreen },
  {
    path: 'notificaciones',
    data: { breadcrumb: 'Enviar notificación' },
    canActivate: [permissionGuard('notificaciones.send')],
    ...pendingScreen,
  },
  {
    path: 'configuracion',
    data: { breadcrumb: 'Configuración' },
    canActivate: [permissionGuard('config.read')],
    loadChildren: () => import('@pages/configuracion/configuracion.routes').then((m) => m.CONFIG_ROUTES),
  },
  {
    path: 'roles-permisos',
    data: { breadcrumb: 'Roles y Permisos' },
    canActivate: [permissionGuard('roles.read')],
    loadChildren: () => import('@pages/roles-permisos/roles-permisos.routes').then((m) => m.ROLES_PERMISOS_ROUTES),
  },
  { path: 'versiones', data: { breadcrumb: 'Versiones de App' }, ...pendingScreen },
  { path: 'backups', data: { breadcrumb: 'Validación de Backups' }, ...pendingScreen },
  { path: 'seguridad-informacion', data: { breadcrumb: 'Seguridad de la Información' }, ...pendingScreen },
  { path: 'vulnerabilidades', data: { breadcrumb: 'Análisis de Vulnerabilidades' }, ...pendingScreen },
  { path: 'vulnerabilidades/:id/informe', data: { breadcrumb: 'Informe' }, ...pendingScreen },
  { path: 'integraciones', data: { breadcrumb: 'Integraciones' }, ...pendingScreen },
  { path: 'manuales', data: { breadcrumb: 'Manuales' }, canActivate: [permissionGuard('manuales.read')], ...pendingScreen },
  {
    path: 'mi-perfil',
    data: { breadcrumb: 'Mi Perfil' },
    loadComponent: () => import('@pages/mi-perfil/perfil-page').then((m) => m.PerfilPage),
  },
  { path: 'accesos', data: { breadcrumb: 'Accesos a Apps' }, canActivate: [permissionGuard('employees.update')], ...pendingScreen },
];

/* Pages without a session, opened from links that outsiders receive. */
const PUBLIC_PAGES: Routes = [
  { path: 'canal/seguimiento', ...pendingScreen },
  { path: 'canal/:institucionId', ...pendingScreen },
  { path: 'cotizar', ...pendingScreen },
  { path: 'prueba', ...pendingScreen },
  { path: 'escolta', ...pendingScreen },
  { path: 'seguimiento', ...pendingScreen },
  { path: 'calificar-escolta', ...pendingScreen },
  { path: 'firmar', ...pendingScreen },
  { path: 'verificar-firma', ...pendingScreen },
];

/** Fetches the kit beside the screen that stands on it. */
function onKit(route: Route): Route {
  const load = route.loadComponent;
  if (!load) return route;
  return {
    ...route,
    loadComponent: async () => {
      const injector = inject(Injector);
      const [screen, { Kit }] = await Promise.all([load() as Promise<Type<unknown>>, import('@core/theme/kit')]);
      injector.get(Kit);
      return screen;
    },
  };
}

export const APP_ROUTES: Routes = [
  ...[
    { path: 'pqrs/radicar', ...pendingScreen },
    { path: 'pqrs/consultar', ...pendingScreen },
    { path: 'pqrs/encuesta/:token', ...pendingScreen },
  ].map(onKit),
  onKit({
    path: '',
    loadComponent: () => import('./layout/app-layout').then((m) => m.AppLayout),
    canActivate: [authGuard],
    // A session that ended in another tab ends here at the next step.
    runGuardsAndResolvers: 'always',
    children: SCREENS,
  }),
  ...PUBLIC_PAGES.map(onKit),
  { path: 'auth', children: AUTH_ROUTES },
  ...EXTRA_ROUTES.map(onKit),
  onKit({ path: 'notfound', loadComponent: () => import('./layout/not-found-page').then((m) => m.NotFoundPage) }),
  { path: '**', redirectTo: 'notfound' },
];
