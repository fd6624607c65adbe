/*
 * Lists the sections and entries of the menu as plain data, with the shapes of the rows and of the
 * counters they read. Nothing here keeps state: menuFor goes through MENU, leaves out what the
 * session may not see, and calls the badge functions with the current MenuCounters. The order of
 * the rows is the order of the menu. MenuBadge is an interface, so the import back from menu-model
 * disappears at run time; importing a value from there would make the two modules depend on each
 * other while they load.
 */
import { MenuBadge } from './menu-model';

/** The figures that the menu shows. */
export interface MenuCounters {
  /**
   * Shown on the Candidatos entry. As with the other figures, 0 leaves no badge, because badgesOf
   * keeps only counts above 0.
   */
  candidatos: number;
  /** Changes that employees asked for in their own data. */
  solicitudes: number;
  /**
   * Shown on the Ausencias entry as a single red badge.
   */
  ausencias: number;
  /** Weapons: expired permits, permits about to expire, urgent and upcoming maintenance. */
  vencidas: number;
  /**
   * Goes only to the Armamento entry, in yellow: with 4 here and 0 in the rest, the title of
   * Configuración shows no counter.
   */
  porVencer: number;
  /**
   * Appears in two places: as a badge of Armamento and, added to vencidas, in the red total on the
   * title of Configuración.
   */
  mantRojo: number;
  /**
   * Yellow like porVencer, and equally left out of the section's total.
   */
  mantAmarillo: number;
}

/**
 * One entry as the table writes it, before entryOf turns it into a MenuEntry. If perm and
 * systemsOnly are both given, both must be met; with neither, the entry is there for everybody.
 * Reglamento Interno has neither, so Recursos Humanos stays in every person's menu. The badge
 * functions run again whenever the menu is computed, so they should only read the counters they
 * are given.
 */
export interface EntryRow {
  label: string;
  /**
   * Bare name of the icon: iconClasses puts the prefix before it, so "home" becomes "pi pi-fw
   * pi-home". A prefix written here would end up there twice.
   */
  icon: string;
  /**
   * Absolute path, which entryOf wraps into a routerLink of one element. AppMenuitem compares it
   * with the whole current path, so the entry of /empleados isn't the current one on
   * /empleados/solicitudes.
   */
  path: string;
  /**
   * Kept apart from path, because the router would encode a question mark written there as part of
   * the segment. Two entries may share a path and differ only in this, like the two of
   * /agente-bot/configuracion.
   */
  queryParams?: Readonly<Record<string, string>>;
  /** Permission without which the entry isn't there. */
  perm?: string;
  /** Only for the systems staff. */
  systemsOnly?: boolean;
  /** A red counter; 0 shows none. */
  badge?: (counters: MenuCounters) => number;
  /** Several counters side by side. */
  badges?: (counters: MenuCounters) => Omit<MenuBadge, 'pulse'>[];
}

/**
 * A title with the entries under it. menuFor drops a section when none of its entries is left, and
 * AppMenu numbers the remaining ones from 0, so positions differ between people. Without
 * permissions Documentación has index 2, after Inicio and Recursos Humanos, although it is the
 * ninth row of MENU. A key such as "2-1" therefore has a meaning only within one person's current
 * menu.
 */
export interface SectionRow {
  /**
   * Must differ from the label of every other section: AppMenu tracks the sections by it, and
   * seccionesAbiertas remembers the open ones by it. Two equal labels would share one remembered
   * state, and a changed label counts as a new, closed section.
   */
  label: string;
  icon: string;
  /**
   * Filtered with its order kept. The rows are shared by every computation of the menu, which
   * builds new objects from them and leaves these as they are.
   */
  items: readonly EntryRow[];
  /** A red counter on the section's title. */
  rootBadge?: (counters: MenuCounters) => number;
  /**
   * Belongs to rootBadge; where it is left out, menuFor puts an empty text.
   */
  rootBadgeTooltip?: string;
}

/**
 * Gives four figures in a fixed order, permits before maintenance and red before yellow in each
 * pair. Those at 0 are returned too, and badgesOf takes them out: with 3 vencidas and 2 mantRojo
 * the entry shows a red 3 and a red 2. The type leaves pulse out because entryOf derives it from
 * the count.
 */
const ARMAMENTO: EntryRow['badges'] = (n) => [
  { count: n.vencidas, color: 'red', tooltip: 'Armas vencidas' },
  { count: n.porVencer, color: 'yellow', tooltip: 'Por vencer (<60d)' },
  { count: n.mantRojo, color: 'red', tooltip: 'Mantenimiento urgente (≤7 días)' },
  { count: n.mantAmarillo, color: 'yellow', tooltip: 'Mantenimiento próximo (8-15 días)' },
];

/** The whole menu. Who sees which entry, and how it is shown, follows from it in `menuFor`. */
export const MENU: readonly SectionRow[] = [
  {
    label: 'Inicio',
    icon: 'home',
    items: [{ label: 'Dashboard', icon: 'home', path: '/' }],
  },
  {
    label: 'Core Negocio',
    icon: 'building',
    items: [
      { label: 'Tablero del gerente', icon: 'chart-line', path: '/gerente', perm: 'gerente.read' },
      { label: 'Informes y avisos al cliente', icon: 'envelope', path: '/clientes-servicio', perm: 'clientes.read' },
      { label: 'Operación central', icon: 'sitemap', path: '/operacion', perm: 'operacion.read' },
      { label: 'Escoltas en ruta', icon: 'car', path: '/escoltas', perm: 'escoltas.read' },
      { label: 'Programación de turnos', icon: 'calendar', path: '/programacion', perm: 'programacion.read' },
      { label: 'PQRS', icon: 'inbox', path: '/pqrs', perm: 'pqrs.read' },
      { label: 'Estudios y consignas', icon: 'shield', path: '/estudios-seguridad', perm: 'estudios.read' },
      { label: 'Unidades de Negocio', icon: 'building', path: '/unidades-negocio', perm: 'un.read' },
      { label: 'Mapa de Riesgo', icon: 'map', path: '/mapa-riesgo', perm: 'un.read' },
      { label: 'Rondas', icon: 'shield', path: '/rondas', perm: 'rondas.read' },
      { label: 'Supervisión', icon: 'eye', path: '/supervision', perm: 'supervisiones.read' },
      { label: 'Incidencias', icon: 'exclamation-triangle', path: '/incidencias', perm: 'incidencias.read' },
      { label: 'Novedades', icon: 'bell', path: '/novedades', perm: 'novedades.read' },
      { label: 'Entrega de Puesto', icon: 'clipboard', path: '/entrega-puesto', perm: 'entrega_puesto.read' },
      { label: 'Encuestas', icon: 'comments', path: '/encuestas', perm: 'encuestas.read' },
      { label: 'Alertas SOS', icon: 'bolt', path: '/sos', perm: 'sos.read' },
      { label: 'Tracking GPS', icon: 'map-marker', path: '/tracking-gps', perm: 'gps.read' },
      { label: 'Reuniones Programadas', icon: 'calendar-clock', path: '/visitas-programadas', perm: 'visitas-programadas.read' },
      { label: 'Medios Tecnológicos', icon: 'video', path: '/medios-tecnologicos', perm: 'medios.read' },
      { label: 'Informes y Métricas', icon: 'chart-bar', path: '/informes', perm: 'informes.read' },
    ],
  },
  {
    label: 'Comercial',
    icon: 'briefcase',
    items: [
      { label: 'Embudo comercial', icon: 'chart-line', path: '/comercial/embudo', perm: 'comercial.read' },
      { label: 'Lista de llamadas', icon: 'phone', path: '/comercial/llamadas', perm: 'comercial.read' },
      { label: 'Bases de prospectos', icon: 'database', path: '/comercial/bases', perm: 'comercial.read' },
      { label: 'Agenda y seguimiento', icon: 'calendar', path: '/comercial/agenda', perm: 'comercial.read' },
      { label: 'Estrategia y tarifas', icon: 'bullseye', path: '/comercial/estrategia', perm: 'comercial.read' },
      { label: 'Licitaciones', icon: 'briefcase', path: '/licitaciones', perm: 'licitaciones.read' },
      { label: 'Plan anual de adquisiciones', icon: 'calendar-plus', path: '/plan-anual', perm: 'licitaciones.read' },
      { label: 'Facturación y cartera', icon: 'receipt', path: '/facturacion', perm: 'facturacion.read' },
    ],
  },
  {
    label: 'Agente bot',
    icon: 'comments',
    items: [
      { label: 'Chat', icon: 'comments', path: '/agente-bot/chat', perm: 'agente_bot.read' },
      { label: 'Embudo', icon: 'filter', path: '/agente-bot/embudo', perm: 'agente_bot.read' },
      { label: 'Contactos', icon: 'address-book', path: '/agente-bot/contactos', perm: 'agente_bot.read' },
      { label: 'Prompt', icon: 'sparkles', path: '/agente-bot/prompt', perm: 'agente_bot.read' },
      {
        label: 'A quién avisamos',
        icon: 'send',
        path: '/agente-bot/configuracion',
        queryParams: { tab: 'avisos' },
        perm: 'agente_bot.read',
      },
      { label: 'Configuración', icon: 'sliders-h', path: '/agente-bot/configuracion', perm: 'agente_bot.read' },
    ],
  },
  {
    label: 'Seguridad Educativa',
    icon: 'graduation-cap',
    items: [
      { label: 'Instituciones Educativas', icon: 'building-columns', path: '/instituciones-educativas', perm: 'instituciones.read' },
      { label: 'Reportes de comunidad', icon: 'inbox', path: '/educativa/reportes', perm: 'educativa.read' },
      { label: 'Casos', icon: 'folder-open', path: '/educativa/casos', perm: 'educativa.read' },
      { label: 'Tendencias', icon: 'chart-bar', path: '/educativa/tendencias', perm: 'educativa.read' },
      { label: 'Configuración del canal', icon: 'sliders-h', path: '/educativa/configuracion', perm: 'config.read' },
    ],
  },
  {
    label: 'Recursos Humanos',
    icon: 'users',
    items: [
      { label: 'Gestión de personas', icon: 'id-card', path: '/talento', perm: 'talento.read' },
      { label: 'Liquidación de nómina', icon: 'wallet', path: '/liquidacion-nomina', perm: 'liquidacion.read' },
      { label: 'Incapacidades', icon: 'heart', path: '/incapacidades', perm: 'incapacidades.read' },
      { label: 'Retiros', icon: 'sign-out', path: '/retiros', perm: 'retiros.read' },
      { label: 'Expediente laboral', icon: 'folder-open', path: '/expediente', perm: 'expediente.read' },
      { label: 'Firma electrónica', icon: 'pen-to-square', path: '/firma-electronica', perm: 'firma.read' },
      { label: 'Bienestar', icon: 'heart', path: '/bienestar', perm: 'bienestar.read' },
      { label: 'Procesos disciplinarios', icon: 'hammer', path: '/disciplinario', perm: 'disciplinario.read' },
      { label: 'Candidatos', icon: 'user-plus', path: '/candidatos', perm: 'candidatos.read', badge: (n) => n.candidatos },
      { label: 'Empleados', icon: 'users', path: '/empleados', perm: 'employees.read' },
      { label: 'Registros de sesión', icon: 'history', path: '/registros-sesion', perm: 'registros_sesion.read' },
      {
        label: 'Sol. de actualización',
        icon: 'inbox',
        path: '/empleados/solicitudes',
        perm: 'employees.update',
        // Seen only with employees.update: employees.read alone brings Empleados and Planificador,
        // but neither this entry nor its counter.
        badge: (n) => n.solicitudes,
      },
      { label: 'Certificación Laboral', icon: 'id-card', path: '/certificacion-laboral', perm: 'cartas.read' },
      { label: 'Nómina / Desprendibles', icon: 'money-bill', path: '/nomina', perm: 'nomina.gestionar' },
      { label: 'Planificador', icon: 'calendar-clock', path: '/fechas', perm: 'employees.read' },
      { label: 'Ausencias', icon: 'calendar-times', path: '/ausencias', perm: 'ausencias.read', badge: (n) => n.ausencias },
      { label: 'Reglamento Interno', icon: 'book', path: '/reglamento' },
      { label: 'Políticas', icon: 'file-check', path: '/politicas', perm: 'politicas.read' },
      { label: 'Reuniones internas', icon: 'calendar', path: '/reuniones', perm: 'reuniones.read' },
      { label: 'Control Capacitación', icon: 'book', path: '/capacitacion', perm: 'cursos.read' },
      { label: 'Monitoreo de Salud', icon: 'heart', path: '/monitoreo-salud', perm: 'monitoreo_salud.read' },
    ],
  },
  {
    label: 'Configuración',
    icon: 'cog',
    // Only the two red figures add up: 3 expired permits and 2 urgent maintenances give 5,
    // whatever the yellow ones are. At 0 menuFor turns the total into null, and the title has no
    // badge.
    rootBadge: (n) => n.vencidas + n.mantRojo,
    rootBadgeTooltip: 'Armamento requiere atención',
    items: [
      { label: 'Accesos a Apps', icon: 'key', path: '/accesos', perm: 'employees.update' },
      { label: 'Armamento', icon: 'shield', path: '/armamento', perm: 'armamento.read', badges: ARMAMENTO },
      { label: 'Tips', icon: 'info-circle', path: '/tips', perm: 'tips.read' },
      { label: 'Enviar notificación', icon: 'send', path: '/notificaciones', perm: 'notificaciones.send' },
      { label: 'Catálogos', icon: 'cog', path: '/configuracion', perm: 'config.read' },
      { label: 'Roles y Permisos', icon: 'shield', path: '/roles-permisos', perm: 'roles.read' },
      { label: 'Manuales', icon: 'book', path: '/manuales', perm: 'manuales.read' },
    ],
  },
  {
    label: 'Domus',
    icon: 'th-large',
    items: [
      { label: 'Empresas / PH', icon: 'th-large', path: '/domus', perm: 'domus.read' },
      { label: 'Lista restrictiva y visitantes', icon: 'ban', path: '/domus-control', perm: 'domus.manage' },
    ],
  },
  {
    label: 'Documentación',
    icon: 'folder-open',
    items: [
      { label: 'Documentación', icon: 'folder-open', path: '/documentacion' },
      { label: 'Fichas técnicas', icon: 'file-pdf', path: '/documentacion/fichas-tecnicas' },
    ],
  },
  {
    label: 'Documentos internos',
    icon: 'link',
    items: [{ label: 'Links', icon: 'link', path: '/links' }],
  },
  {
    label: 'Sistemas',
    icon: 'server',
    items: [
      { label: 'GPS Tracking', icon: 'map', path: '/configuracion/gps-tracking', systemsOnly: true },
      { label: 'Versiones Apps', icon: 'mobile', path: '/versiones' },
      { label: 'Validación de Backups', icon: 'database', path: '/backups' },
      { label: 'Análisis de Vulnerabilidades', icon: 'shield', path: '/vulnerabilidades' },
      { label: 'Seguridad de la Información', icon: 'lock', path: '/seguridad-informacion' },
      { label: 'Interfaz para integradores', icon: 'share-alt', path: '/integraciones' },
    ],
  },
];
