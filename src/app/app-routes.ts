import { Routes } from '@angular/router';
import { authGuard, permissionGuard } from '@core/session/guards';
import { onKit } from '@core/theme/on-kit';
import { PQRS_PUBLIC_ROUTES } from '@pages/pqrs/pqrs-public.routes';
import { EDUCATIVA_PUBLIC_ROUTES } from '@pages/educativa/educativa-public.routes';
import { COMERCIAL_PUBLIC_ROUTES } from '@pages/comercial/comercial-public.routes';
import { PRUEBA_PUBLIC_ROUTES } from '@pages/prueba/prueba-public.routes';
import { ESCOLTAS_PUBLIC_ROUTES } from '@pages/escoltas/escoltas-public.routes';
import { FIRMA_ELECTRONICA_PUBLIC_ROUTES } from '@pages/firma-electronica/firma-electronica-public.routes';
import { AUTH_ROUTES } from './auth/auth.routes';
import { EXTRA_ROUTES } from './extra-routes';

/* Every screen behind the login, in the frame. Each area's routes are fetched at the first visit, its screens by these. */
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
  {
    path: 'mapa-riesgo',
    data: { breadcrumb: 'Mapa de Riesgo' },
    canActivate: [permissionGuard('un.read')],
    loadChildren: () => import('@pages/mapa-riesgo/mapa-riesgo.routes').then((m) => m.MAPA_RIESGO_ROUTES),
  },
  {
    path: 'instituciones-educativas',
    data: { breadcrumb: 'Instituciones Educativas' },
    canActivate: [permissionGuard('instituciones.read')],
    loadChildren: () => import('@pages/educativa/instituciones-educativas.routes').then((m) => m.INSTITUCIONES_EDUCATIVAS_ROUTES),
  },
  {
    path: 'agente-bot',
    canActivate: [permissionGuard('agente_bot.read')],
    loadChildren: () => import('@pages/agente-bot/agente-bot.routes').then((m) => m.AGENTE_BOT_ROUTES),
  },
  { path: 'educativa', loadChildren: () => import('@pages/educativa/educativa.routes').then((m) => m.EDUCATIVA_ROUTES) },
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
    loadChildren: () => import('@pages/facturacion/facturacion.routes').then((m) => m.FACTURACION_ROUTES),
  },
  {
    path: 'disciplinario',
    data: { breadcrumb: 'Procesos disciplinarios' },
    canActivate: [permissionGuard('disciplinario.read')],
    loadChildren: () => import('@pages/disciplinario/disciplinario.routes').then((m) => m.DISCIPLINARIO_ROUTES),
  },
  {
    path: 'bienestar',
    data: { breadcrumb: 'Bienestar' },
    canActivate: [permissionGuard('bienestar.read')],
    loadChildren: () => import('@pages/bienestar/bienestar.routes').then((m) => m.BIENESTAR_ROUTES),
  },
  {
    path: 'estudios-seguridad',
    data: { breadcrumb: 'Estudios y consignas' },
    canActivate: [permissionGuard('estudios.read')],
    loadChildren: () => import('@pages/estudios-seguridad/estudios-seguridad.routes').then((m) => m.ESTUDIOS_SEGURIDAD_ROUTES),
  },
  {
    path: 'firma-electronica',
    data: { breadcrumb: 'Firma electrónica' },
    canActivate: [permissionGuard('firma.read')],
    loadChildren: () => import('@pages/firma-electronica/firma-electronica.routes').then((m) => m.FIRMA_ELECTRONICA_ROUTES),
  },
  {
    path: 'expediente',
    data: { breadcrumb: 'Expediente laboral' },
    canActivate: [permissionGuard('expediente.read')],
    loadChildren: () => import('@pages/expediente/expediente.routes').then((m) => m.EXPEDIENTE_ROUTES),
  },
  {
    path: 'retiros',
    data: { breadcrumb: 'Retiros' },
    canActivate: [permissionGuard('retiros.read')],
    loadChildren: () => import('@pages/retiros/retiros.routes').then((m) => m.RETIROS_ROUTES),
  },
  {
    path: 'pqrs',
    data: { breadcrumb: 'PQRS' },
    canActivate: [permissionGuard('pqrs.read')],
    loadChildren: () => import('@pages/pqrs/pqrs.routes').then((m) => m.PQRS_ROUTES),
  },
  {
    path: 'incapacidades',
    data: { breadcrumb: 'Incapacidades' },
    canActivate: [permissionGuard('incapacidades.read')],
    loadChildren: () => import('@pages/incapacidades/incapacidades.routes').then((m) => m.INCAPACIDADES_ROUTES),
  },
  {
    path: 'programacion',
    data: { breadcrumb: 'Programación de turnos' },
    canActivate: [permissionGuard('programacion.read')],
    loadChildren: () => import('@pages/programacion/programacion.routes').then((m) => m.PROGRAMACION_ROUTES),
  },
  {
    path: 'liquidacion-nomina',
    data: { breadcrumb: 'Liquidación de nómina' },
    canActivate: [permissionGuard('liquidacion.read')],
    loadChildren: () => import('@pages/liquidacion-nomina/liquidacion-nomina.routes').then((m) => m.LIQUIDACION_NOMINA_ROUTES),
  },
  {
    path: 'escoltas',
    data: { breadcrumb: 'Escoltas en ruta' },
    canActivate: [permissionGuard('escoltas.read')],
    loadChildren: () => import('@pages/escoltas/escoltas.routes').then((m) => m.ESCOLTAS_ROUTES),
  },
  {
    path: 'operacion',
    data: { breadcrumb: 'Operación central' },
    canActivate: [permissionGuard('operacion.read')],
    loadChildren: () => import('@pages/operacion/operacion.routes').then((m) => m.OPERACION_ROUTES),
  },
  {
    path: 'talento',
    data: { breadcrumb: 'Gestión de personas' },
    canActivate: [permissionGuard('talento.read')],
    loadChildren: () => import('@pages/talento/talento.routes').then((m) => m.TALENTO_ROUTES),
  },
  {
    path: 'clientes-servicio',
    data: { breadcrumb: 'Informes y avisos al cliente' },
    canActivate: [permissionGuard('clientes.read')],
    loadChildren: () => import('@pages/clientes-servicio/clientes-servicio.routes').then((m) => m.CLIENTES_SERVICIO_ROUTES),
  },
  {
    path: 'gerente',
    data: { breadcrumb: 'Tablero del gerente' },
    canActivate: [permissionGuard('gerente.read')],
    loadChildren: () => import('@pages/gerente/gerente.routes').then((m) => m.GERENTE_ROUTES),
  },
  {
    path: 'plan-anual',
    data: { breadcrumb: 'Plan anual de adquisiciones' },
    canActivate: [permissionGuard('licitaciones.read')],
    loadChildren: () => import('@pages/plan-anual/plan-anual.routes').then((m) => m.PLAN_ANUAL_ROUTES),
  },
  {
    path: 'domus-control',
    data: { breadcrumb: 'Domus: lista restrictiva y visitantes' },
    canActivate: [permissionGuard('domus.manage')],
    loadChildren: () => import('@pages/domus-control/domus-control.routes').then((m) => m.DOMUS_CONTROL_ROUTES),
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
  {
    path: 'tracking-gps',
    data: { breadcrumb: 'Tracking GPS' },
    canActivate: [permissionGuard('gps.read')],
    loadChildren: () => import('@pages/tracking-gps/tracking-gps.routes').then((m) => m.TRACKING_GPS_ROUTES),
  },
  {
    path: 'entrega-puesto',
    data: { breadcrumb: 'Entrega de Puesto' },
    canActivate: [permissionGuard('entrega_puesto.read')],
    loadChildren: () => import('@pages/entrega-puesto/entrega-puesto.routes').then((m) => m.ENTREGA_PUESTO_ROUTES),
  },
  {
    path: 'visitas-programadas',
    data: { breadcrumb: 'Reuniones Programadas' },
    canActivate: [permissionGuard('visitas-programadas.read')],
    loadChildren: () => import('@pages/visitas-programadas/visitas-programadas.routes').then((m) => m.VISITAS_PROGRAMADAS_ROUTES),
  },
  {
    path: 'informes',
    data: { breadcrumb: 'Informes y Métricas' },
    canActivate: [permissionGuard('informes.read')],
    loadChildren: () => import('@pages/informes/informes.routes').then((m) => m.INFORMES_ROUTES),
  },
  {
    path: 'empleados',
    data: { breadcrumb: 'Empleados' },
    canActivate: [permissionGuard('employees.read')],
    loadChildren: () => import('@pages/empleados/empleados.routes').then((m) => m.EMPLEADOS_ROUTES),
  },
  {
    path: 'capacitacion',
    data: { breadcrumb: 'Control Capacitación' },
    canActivate: [permissionGuard('cursos.read')],
    loadChildren: () => import('@pages/capacitacion/capacitacion.routes').then((m) => m.CAPACITACION_ROUTES),
  },
  {
    path: 'certificacion-laboral',
    data: { breadcrumb: 'Certificación Laboral' },
    canActivate: [permissionGuard('cartas.read')],
    loadChildren: () => import('@pages/certificacion-laboral/certificacion-laboral.routes').then((m) => m.CERTIFICACION_LABORAL_ROUTES),
  },
  {
    path: 'nomina',
    data: { breadcrumb: 'Nómina / Desprendibles' },
    canActivate: [permissionGuard('nomina.gestionar')],
    loadChildren: () => import('@pages/nomina/nomina.routes').then((m) => m.NOMINA_ROUTES),
  },
  {
    path: 'fechas',
    data: { breadcrumb: 'Planificador' },
    canActivate: [permissionGuard('employees.read')],
    loadChildren: () => import('@pages/fechas/fechas.routes').then((m) => m.FECHAS_ROUTES),
  },
  {
    path: 'ausencias',
    data: { breadcrumb: 'Ausencias' },
    canActivate: [permissionGuard('ausencias.read')],
    loadChildren: () => import('@pages/ausencias/ausencias.routes').then((m) => m.AUSENCIAS_ROUTES),
  },
  {
    path: 'reglamento',
    data: { breadcrumb: 'Reglamento Interno' },
    loadChildren: () => import('@pages/reglamento/reglamento.routes').then((m) => m.REGLAMENTO_ROUTES),
  },
  {
    path: 'politicas',
    data: { breadcrumb: 'Políticas' },
    canActivate: [permissionGuard('politicas.read')],
    loadChildren: () => import('@pages/politicas/politicas.routes').then((m) => m.POLITICAS_ROUTES),
  },
  {
    path: 'reuniones',
    data: { breadcrumb: 'Reuniones internas' },
    canActivate: [permissionGuard('reuniones.read')],
    loadChildren: () => import('@pages/reuniones/reuniones.routes').then((m) => m.REUNIONES_ROUTES),
  },
  {
    path: 'links',
    data: { breadcrumb: 'Links / Accesos internos' },
    loadChildren: () => import('@pages/links/links.routes').then((m) => m.LINKS_ROUTES),
  },
  { path: 'documentacion', loadChildren: () => import('@pages/documentacion/documentacion.routes').then((m) => m.DOCUMENTACION_ROUTES) },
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
    loadChildren: () => import('@pages/monitoreo-salud/monitoreo-salud.routes').then((m) => m.MONITOREO_SALUD_ROUTES),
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
    loadChildren: () => import('@pages/medios-tecnologicos/medios-tecnologicos.routes').then((m) => m.MEDIOS_TECNOLOGICOS_ROUTES),
  },
  {
    path: 'armamento',
    data: { breadcrumb: 'Armamento' },
    canActivate: [permissionGuard('armamento.read')],
    loadChildren: () => import('@pages/armamento/armamento.routes').then((m) => m.ARMAMENTO_ROUTES),
  },
  {
    path: 'tips',
    data: { breadcrumb: 'Tips' },
    canActivate: [permissionGuard('tips.read')],
    loadChildren: () => import('@pages/tips/tips.routes').then((m) => m.TIPS_ROUTES),
  },
  {
    path: 'notificaciones',
    data: { breadcrumb: 'Enviar notificación' },
    canActivate: [permissionGuard('notificaciones.send')],
    loadChildren: () => import('@pages/notificaciones/notificaciones.routes').then((m) => m.NOTIFICACIONES_ROUTES),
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
  {
    path: 'versiones',
    data: { breadcrumb: 'Versiones de App' },
    loadChildren: () => import('@pages/versiones/versiones.routes').then((m) => m.VERSIONES_ROUTES),
  },
  {
    path: 'backups',
    data: { breadcrumb: 'Validación de Backups' },
    loadChildren: () => import('@pages/backups/backups.routes').then((m) => m.BACKUPS_ROUTES),
  },
  {
    path: 'seguridad-informacion',
    data: { breadcrumb: 'Seguridad de la Información' },
    loadChildren: () => import('@pages/seguridad-informacion/seguridad-informacion.routes').then((m) => m.SEGURIDAD_INFORMACION_ROUTES),
  },
  {
    path: 'vulnerabilidades',
    loadChildren: () => import('@pages/vulnerabilidades/vulnerabilidades.routes').then((m) => m.VULNERABILIDADES_ROUTES),
  },
  {
    path: 'integraciones',
    data: { breadcrumb: 'Integraciones' },
    loadChildren: () => import('@pages/integraciones/integraciones.routes').then((m) => m.INTEGRACIONES_ROUTES),
  },
  {
    path: 'manuales',
    data: { breadcrumb: 'Manuales' },
    canActivate: [permissionGuard('manuales.read')],
    loadChildren: () => import('@pages/manuales/manuales.routes').then((m) => m.MANUALES_ROUTES),
  },
  {
    path: 'mi-perfil',
    data: { breadcrumb: 'Mi Perfil' },
    loadComponent: () => import('@pages/mi-perfil/perfil-page').then((m) => m.PerfilPage),
  },
  {
    path: 'accesos',
    data: { breadcrumb: 'Accesos a Apps' },
    canActivate: [permissionGuard('employees.update')],
    loadChildren: () => import('@pages/accesos/accesos.routes').then((m) => m.ACCESOS_ROUTES),
  },
];

/* Pages without a session, opened from links that outsiders receive. */
const PUBLIC_PAGES: Routes = [
  ...PQRS_PUBLIC_ROUTES,
  ...EDUCATIVA_PUBLIC_ROUTES,
  ...COMERCIAL_PUBLIC_ROUTES,
  ...PRUEBA_PUBLIC_ROUTES,
  ...ESCOLTAS_PUBLIC_ROUTES,
  ...FIRMA_ELECTRONICA_PUBLIC_ROUTES,
];

export const APP_ROUTES: Routes = [
  ...PUBLIC_PAGES,
  onKit({
    path: '',
    loadComponent: () => import('./layout/app-layout').then((m) => m.AppLayout),
    canActivate: [authGuard],
    // A session that ended in another tab ends here at the next step.
    runGuardsAndResolvers: 'always',
    children: SCREENS,
  }),
  { path: 'auth', children: AUTH_ROUTES },
  ...EXTRA_ROUTES.map(onKit),
  onKit({ path: 'notfound', loadComponent: () => import('./layout/not-found-page').then((m) => m.NotFoundPage) }),
  { path: '**', redirectTo: 'notfound' },
];
