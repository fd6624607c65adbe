/*
 * Maps the addresses of the console to its screens in one table that is searched from top to
 * bottom, the first match winning. Pages without a session come first, then the frame, whose empty
 * path takes in SCREENS, then the sign-in pages, the extra routes and the page for unknown
 * addresses. An address in the frame passes authGuard and then, where its entry has one,
 * permissionGuard, before its screen is fetched. What comes through import() stays out of the
 * first download; the route lists imported at the top are part of it.
 */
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
    // Matched in full, so only the bare '/' opens the dashboard. weighPages in
    // scripts/transfer-limits.ts opens this address signed in, waits for mv-dashboard and allows
    // 540 kB, compressed and without fonts, for all that the page asks for. A static import added
    // to this file or to the dashboard counts towards that.
    loadComponent: () => import('@pages/dashboard/dashboard-page').then((m) => m.DashboardPage),
  },
  {
    path: 'unidades-negocio',
    data: { breadcrumb: 'Unidades de Negocio' },
    canActivate: [permissionGuard('un.read')],
    // The router needs the child paths to tell whether an address matches, so it fetches this list
    // while matching, before permissionGuard is asked. Screens that the list names with
    // loadComponent wait until the guards have agreed. The entry has no component of its own, so a
    // child without a breadcrumb inherits this one.
    loadChildren: () => import('@pages/unidades-negocio/unidades-negocio.routes').then((m) => m.UN_ROUTES),
  },
  {
    path: 'mapa-riesgo',
    data: { breadcrumb: 'Mapa de Riesgo' },
    canActivate: [permissionGuard('un.read')],
    // Asks for the same 'un.read' as 'unidades-negocio'; if the key changes, both entries have to
    // follow.
    loadComponent: () => import('@pages/mapa-riesgo/mapa-riesgo-page').then((m) => m.MapaRiesgoPage),
  },
  {
    path: 'instituciones-educativas',
    data: { breadcrumb: 'Instituciones Educativas' },
    canActivate: [permissionGuard('instituciones.read')],
    // The page lies in the folder of 'educativa', yet the entry stands beside that one, not under
    // it: a guard or data set on 'educativa' would not reach this screen.
    loadComponent: () => import('@pages/educativa/instituciones/instituciones-educativas-page').then((m) => m.InstitucionesEducativasPage),
  },
  {
    path: 'agente-bot',
    canActivate: [permissionGuard('agente_bot.read')],
    // The guard stands before every child of the list. A breadcrumb is not handed down from here,
    // so it has to come from AGENTE_BOT_ROUTES.
    loadChildren: () => import('@pages/agente-bot/agente-bot.routes').then((m) => m.AGENTE_BOT_ROUTES),
  },
  { path: 'educativa', loadChildren: () => import('@pages/educativa/educativa.routes').then((m) => m.EDUCATIVA_ROUTES) },
  {
    path: 'supervision',
    data: { breadcrumb: 'Supervisión' },
    canActivate: [permissionGuard('supervisiones.read')],
    // With loadComponent the code of the screen is fetched only after authGuard and
    // permissionGuard have agreed, so whoever is refused doesn't download it. The class is a named
    // export, which is why then() has to pick it out of the module.
    loadComponent: () => import('@pages/supervision/supervision-list-page').then((m) => m.SupervisionListPage),
  },
  {
    path: 'rondas',
    data: { breadcrumb: 'Rondas' },
    canActivate: [permissionGuard('rondas.read')],
    loadComponent: () => import('@pages/rondas/rondas-list-page').then((m) => m.RondasListPage),
  },
  {
    path: 'incidencias',
    data: { breadcrumb: 'Incidencias' },
    canActivate: [permissionGuard('incidencias.read')],
    loadComponent: () => import('@pages/incidencias/incidencias-list-page').then((m) => m.IncidenciasListPage),
  },
  {
    path: 'novedades',
    data: { breadcrumb: 'Novedades' },
    canActivate: [permissionGuard('novedades.read')],
    loadComponent: () => import('@pages/novedades/novedades-list-page').then((m) => m.NovedadesListPage),
  },
  {
    path: 'facturacion',
    data: { breadcrumb: 'Facturación y cartera' },
    canActivate: [permissionGuard('facturacion.read')],
    loadComponent: () => import('@pages/facturacion/facturacion-page').then((m) => m.FacturacionPage),
  },
  {
    path: 'disciplinario',
    data: { breadcrumb: 'Procesos disciplinarios' },
    canActivate: [permissionGuard('disciplinario.read')],
    loadComponent: () => import('@pages/disciplinario/disciplinario-page').then((m) => m.DisciplinarioPage),
  },
  {
    path: 'bienestar',
    data: { breadcrumb: 'Bienestar' },
    canActivate: [permissionGuard('bienestar.read')],
    loadComponent: () => import('@pages/bienestar/bienestar-page').then((m) => m.BienestarPage),
  },
  {
    path: 'estudios-seguridad',
    data: { breadcrumb: 'Estudios y consignas' },
    canActivate: [permissionGuard('estudios.read')],
    loadComponent: () => import('@pages/estudios-seguridad/estudios-page').then((m) => m.EstudiosPage),
  },
  {
    path: 'firma-electronica',
    data: { breadcrumb: 'Firma electrónica' },
    canActivate: [permissionGuard('firma.read')],
    // This area also has pages without a session. FIRMA_ELECTRONICA_PUBLIC_ROUTES stands before
    // the frame in APP_ROUTES, so a public route that fits the same address would be taken first,
    // and neither authGuard nor this guard would be asked. The same holds for 'pqrs', 'escoltas',
    // 'comercial' and 'educativa'.
    loadComponent: () => import('@pages/firma-electronica/firma-page').then((m) => m.FirmaPage),
  },
  {
    path: 'expediente',
    data: { breadcrumb: 'Expediente laboral' },
    canActivate: [permissionGuard('expediente.read')],
    loadComponent: () => import('@pages/expediente/expediente-page').then((m) => m.ExpedientePage),
  },
  {
    path: 'retiros',
    data: { breadcrumb: 'Retiros' },
    canActivate: [permissionGuard('retiros.read')],
    loadComponent: () => import('@pages/retiros/retiros-page').then((m) => m.RetirosPage),
  },
  {
    path: 'pqrs',
    data: { breadcrumb: 'PQRS' },
    canActivate: [permissionGuard('pqrs.read')],
    loadComponent: () => import('@pages/pqrs/pqrs-page').then((m) => m.PqrsPage),
  },
  {
    path: 'incapacidades',
    data: { breadcrumb: 'Incapacidades' },
    canActivate: [permissionGuard('incapacidades.read')],
    // permissionGuard keeps the router's default: it is asked when the entry is entered or its
    // parameters change. A step from one child of this list to another asks authGuard on the frame
    // again, but not this guard.
    loadChildren: () => import('@pages/incapacidades/incapacidades.routes').then((m) => m.INCAPACIDADES_ROUTES),
  },
  {
    path: 'programacion',
    data: { breadcrumb: 'Programación de turnos' },
    canActivate: [permissionGuard('programacion.read')],
    loadComponent: () => import('@pages/programacion/programacion-page').then((m) => m.ProgramacionPage),
  },
  {
    path: 'liquidacion-nomina',
    data: { breadcrumb: 'Liquidación de nómina' },
    canActivate: [permissionGuard('liquidacion.read')],
    // Independent of 'nomina' further down: that one has its own pages and asks for
    // 'nomina.gestionar'.
    loadComponent: () => import('@pages/liquidacion-nomina/liquidacion-page').then((m) => m.LiquidacionPage),
  },
  {
    path: 'escoltas',
    data: { breadcrumb: 'Escoltas en ruta' },
    canActivate: [permissionGuard('escoltas.read')],
    loadComponent: () => import('@pages/escoltas/escoltas-page').then((m) => m.EscoltasPage),
  },
  {
    path: 'operacion',
    data: { breadcrumb: 'Operación central' },
    canActivate: [permissionGuard('operacion.read')],
    loadComponent: () => import('@pages/operacion/operacion-page').then((m) => m.OperacionPage),
  },
  {
    path: 'talento',
    data: { breadcrumb: 'Gestión de personas' },
    canActivate: [permissionGuard('talento.read')],
    loadComponent: () => import('@pages/talento/talento-page').then((m) => m.TalentoPage),
  },
  {
    path: 'clientes-servicio',
    data: { breadcrumb: 'Informes y avisos al cliente' },
    canActivate: [permissionGuard('clientes.read')],
    loadComponent: () => import('@pages/clientes-servicio/clientes-page').then((m) => m.ClientesPage),
  },
  {
    path: 'gerente',
    data: { breadcrumb: 'Tablero del gerente' },
    canActivate: [permissionGuard('gerente.read')],
    loadComponent: () => import('@pages/gerente/gerente-page').then((m) => m.GerentePage),
  },
  {
    path: 'plan-anual',
    data: { breadcrumb: 'Plan anual de adquisiciones' },
    canActivate: [permissionGuard('licitaciones.read')],
    // Has no key of its own: 'licitaciones.read' also guards 'licitaciones', so whoever lacks it
    // is kept from both.
    loadComponent: () => import('@pages/plan-anual/plan-anual-page').then((m) => m.PlanAnualPage),
  },
  {
    path: 'domus-control',
    data: { breadcrumb: 'Domus: lista restrictiva y visitantes' },
    canActivate: [permissionGuard('domus.manage')],
    // Paths are compared by whole segments, so 'domus' further down doesn't take '/domus-control',
    // whichever of the two stands first. The keys differ as well: 'domus.manage' here,
    // 'domus.read' there.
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
    // If no route of the list fits the rest of the address, the router backs out of this entry and
    // tries the later ones. An unknown address below '/licitaciones' thus ends at '**' and then at
    // 'notfound', unless the list has a wildcard of its own.
    loadChildren: () => import('@pages/licitaciones/licitaciones.routes').then((m) => m.LICITACIONES_ROUTES),
  },
  {
    path: 'encuestas',
    data: { breadcrumb: 'Encuestas' },
    canActivate: [permissionGuard('encuestas.read')],
    loadComponent: () => import('@pages/encuestas/encuestas-list-page').then((m) => m.EncuestasListPage),
  },
  {
    path: 'registros-sesion',
    data: { breadcrumb: 'Registros de sesión' },
    canActivate: [permissionGuard('registros_sesion.read')],
    // Path and key are written independently: a hyphen in the address, an underscore in
    // 'registros_sesion.read'. Nothing here derives one from the other, so renaming a path leaves
    // its permission as it is.
    loadComponent: () => import('@pages/registros-sesion/registros-sesion-list-page').then((m) => m.RegistrosSesionListPage),
  },
  {
    path: 'sos',
    data: { breadcrumb: 'Alertas SOS' },
    canActivate: [permissionGuard('sos.read')],
    loadComponent: () => import('@pages/sos/sos-list-page').then((m) => m.SosListPage),
  },
  {
    path: 'tracking-gps',
    data: { breadcrumb: 'Tracking GPS' },
    canActivate: [permissionGuard('gps.read')],
    loadComponent: () => import('@pages/tracking-gps/tracking-gps-page').then((m) => m.TrackingGpsPage),
  },
  {
    path: 'entrega-puesto',
    data: { breadcrumb: 'Entrega de Puesto' },
    canActivate: [permissionGuard('entrega_puesto.read')],
    loadComponent: () => import('@pages/entrega-puesto/entrega-puesto-page').then((m) => m.EntregaPuestoPage),
  },
  {
    path: 'visitas-programadas',
    data: { breadcrumb: 'Reuniones Programadas' },
    canActivate: [permissionGuard('visitas-programadas.read')],
    // This key does carry the hyphen of its path, unlike 'entrega_puesto.read' above. The
    // breadcrumb speaks of Reuniones, but 'reuniones' is a different entry with a different key.
    loadComponent: () => import('@pages/visitas-programadas/visitas-programadas-page').then((m) => m.VisitasProgramadasPage),
  },
  {
    path: 'informes',
    data: { breadcrumb: 'Informes y Métricas' },
    canActivate: [permissionGuard('informes.read')],
    loadComponent: () => import('@pages/informes/informes-page').then((m) => m.InformesPage),
  },
  {
    path: 'empleados',
    data: { breadcrumb: 'Empleados' },
    canActivate: [permissionGuard('employees.read')],
    // A child route with a parameter such as ':id' needs an example in its data, because addressOf
    // in scripts/screens.ts fills the address from it and throws when one is missing. With { id:
    // '/employees' } it takes the first record of that list; a value without a leading slash is
    // used as it stands.
    loadChildren: () => import('@pages/empleados/empleados.routes').then((m) => m.EMPLEADOS_ROUTES),
  },
  {
    path: 'capacitacion',
    data: { breadcrumb: 'Control Capacitación' },
    canActivate: [permissionGuard('cursos.read')],
    // The key isn't a word of the path: 'cursos.read' here, 'cartas.read' in the next entry.
    // Search for a permission by its key, not by the address.
    loadComponent: () => import('@pages/capacitacion/capacitacion-page').then((m) => m.CapacitacionPage),
  },
  {
    path: 'certificacion-laboral',
    data: { breadcrumb: 'Certificación Laboral' },
    canActivate: [permissionGuard('cartas.read')],
    loadComponent: () => import('@pages/certificacion-laboral/certificacion-laboral-page').then((m) => m.CertificacionLaboralPage),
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
    // Shares 'employees.read' with 'empleados'; a change to that key concerns both areas.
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
    // Without a permissionGuard, authGuard on the frame is the only guard on the way here. 'links'
    // and 'mi-perfil' are entered in the same way.
    loadComponent: () => import('@pages/reglamento/reglamento-list-page').then((m) => m.ReglamentoListPage),
  },
  {
    path: 'politicas',
    data: { breadcrumb: 'Políticas' },
    canActivate: [permissionGuard('politicas.read')],
    loadComponent: () => import('@pages/politicas/politicas-page').then((m) => m.PoliticasPage),
  },
  {
    path: 'reuniones',
    data: { breadcrumb: 'Reuniones internas' },
    canActivate: [permissionGuard('reuniones.read')],
    loadComponent: () => import('@pages/reuniones/reuniones-page').then((m) => m.ReunionesPage),
  },
  {
    path: 'links',
    data: { breadcrumb: 'Links / Accesos internos' },
    loadComponent: () => import('@pages/links/links-page').then((m) => m.LinksPage),
  },
  { path: 'documentacion', loadChildren: () => import('@pages/documentacion/documentacion.routes').then((m) => m.DOCUMENTACION_ROUTES) },
  {
    path: 'candidatos',
    data: { breadcrumb: 'Candidatos' },
    canActivate: [permissionGuard('candidatos.read')],
    loadComponent: () => import('@pages/candidatos/candidatos-list-page').then((m) => m.CandidatosListPage),
  },
  {
    path: 'monitoreo-salud',
    data: { breadcrumb: 'Monitoreo de Salud' },
    canActivate: [permissionGuard('monitoreo_salud.read')],
    loadComponent: () => import('@pages/monitoreo-salud/monitoreo-salud-page').then((m) => m.MonitoreoSaludPage),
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
    loadComponent: () => import('@pages/medios-tecnologicos/medios-tecnologicos-page').then((m) => m.MediosTecnologicosPage),
  },
  {
    path: 'armamento',
    data: { breadcrumb: 'Armamento' },
    canActivate: [permissionGuard('armamento.read')],
    loadComponent: () => import('@pages/armamento/armamento-page').then((m) => m.ArmamentoPage),
  },
  {
    path: 'tips',
    data: { breadcrumb: 'Tips' },
    canActivate: [permissionGuard('tips.read')],
    loadComponent: () => import('@pages/tips/tips-page').then((m) => m.TipsPage),
  },
  {
    path: 'notificaciones',
    data: { breadcrumb: 'Enviar notificación' },
    canActivate: [permissionGuard('notificaciones.send')],
    loadComponent: () => import('@pages/notificaciones/notificaciones-page').then((m) => m.NotificacionesPage),
  },
  {
    path: 'configuracion',
    data: { breadcrumb: 'Configuración' },
    canActivate: [permissionGuard('config.read')],
    // One key opens the door to the whole area. Anything finer belongs on the routes in
    // CONFIG_ROUTES, whose guards are asked after this one has agreed.
    loadChildren: () => import('@pages/configuracion/configuracion.routes').then((m) => m.CONFIG_ROUTES),
  },
  {
    path: 'roles-permisos',
    data: { breadcrumb: 'Roles y Permisos' },
    canActivate: [permissionGuard('roles.read')],
    loadComponent: () => import('@pages/roles-permisos/roles-permisos-page').then((m) => m.RolesPermisosPage),
  },
  {
    path: 'versiones',
    data: { breadcrumb: 'Versiones de App' },
    loadComponent: () => import('@pages/versiones/versiones-page').then((m) => m.VersionesPage),
  },
  {
    path: 'backups',
    data: { breadcrumb: 'Validación de Backups' },
    loadComponent: () => import('@pages/backups/backups-page').then((m) => m.BackupsPage),
  },
  {
    path: 'seguridad-informacion',
    data: { breadcrumb: 'Seguridad de la Información' },
    loadComponent: () => import('@pages/seguridad-informacion/seguridad-informacion-page').then((m) => m.SeguridadInformacionPage),
  },
  {
    path: 'vulnerabilidades',
    loadChildren: () => import('@pages/vulnerabilidades/vulnerabilidades.routes').then((m) => m.VULNERABILIDADES_ROUTES),
  },
  {
    path: 'integraciones',
    data: { breadcrumb: 'Integraciones' },
    loadComponent: () => import('@pages/integraciones/integraciones-page').then((m) => m.IntegracionesPage),
  },
  {
    path: 'manuales',
    data: { breadcrumb: 'Manuales' },
    canActivate: [permissionGuard('manuales.read')],
    loadComponent: () => import('@pages/manuales/manuales-page').then((m) => m.ManualesPage),
  },
  {
    path: 'mi-perfil',
    data: { breadcrumb: 'Mi Perfil' },
    // The address names no person, so the page can't learn from its path whose profile to show.
    loadComponent: () => import('@pages/mi-perfil/perfil-page').then((m) => m.PerfilPage),
  },
  {
    path: 'accesos',
    data: { breadcrumb: 'Accesos a Apps' },
    canActivate: [permissionGuard('employees.update')],
    // Asks for 'employees.update', where 'empleados' and 'fechas' ask for 'employees.read'. The
    // entries of SCREENS all differ in their first segment, so their order has no effect; it would
    // count as soon as two of them could fit the same address.
    loadComponent: () => import('@pages/accesos/accesos-page').then((m) => m.AccesosPage),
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

/**
 * The order matters. The frame has an empty path, so it is tried for every address that no public
 * page took; if none of its screens fits, the router backs out and goes on. '/auth/login' gets
 * past the frame in this way, which a screen with the path 'auth' could prevent. '**' fits
 * everything and has to stay last, since an entry behind it would never be reached. map() hands
 * onKit the index and the array besides the route, so a second parameter of onKit would receive
 * the index.
 */
export const APP_ROUTES: Routes = [
  ...PUBLIC_PAGES,
  onKit({
    path: '',
    // Guards are asked from the outside in: a screen's permissionGuard has its turn only once
    // authGuard has agreed, and AppLayout is fetched after both. The frame stays in place while
    // one screen follows another. VISITORS in scripts/screens.ts looks up authGuard by its name;
    // for a name that it doesn't know, visitorOf returns null, as for a screen that needs no
    // sign-in.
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
