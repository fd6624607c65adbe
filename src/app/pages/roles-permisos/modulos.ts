/*
 * Turns the flat list of permissions into named blocks for the grid. `moduleGroups` gathers the
 * permissions by module key, takes name and icon from a fixed table, and sorts the result for
 * display. Keys and actions that the tables lack still get a readable name made from the key
 * itself, so a new permission shows up without a change here. Nothing is kept between calls, and
 * the lists passed in stay untouched.
 */
import type { Permiso } from '@company/rol';

/** What the grid calls a module, and its icon. Some modules have two keys, each with its own codes. */
const MODULE_LABELS: Readonly<Record<string, readonly [label: string, icon: string]>> = {
  users: ['Usuarios del sistema', 'pi-users'],
  roles: ['Roles y permisos', 'pi-shield'],
  employees: ['Empleados', 'pi-id-card'],
  un: ['Unidades de negocio (puestos)', 'pi-sitemap'],
  qr: ['Códigos QR', 'pi-qrcode'],
  rondas: ['Rondas', 'pi-directions'],
  supervisiones: ['Supervisiones', 'pi-verified'],
  incidencias: ['Incidencias', 'pi-exclamation-triangle'],
  novedades: ['Novedades', 'pi-flag'],
  sos: ['Alertas SOS', 'pi-megaphone'],
  gps: ['GPS / Rastreo', 'pi-map-marker'],
  cartas: ['Cartas laborales', 'pi-file'],
  encuestas: ['Encuestas', 'pi-star'],
  tips: ['Tips / Consejos', 'pi-lightbulb'],
  config: ['Configuración', 'pi-cog'],
  audit: ['Auditoría', 'pi-history'],
  monitoreo_salud: ['Monitoreo de salud', 'pi-heart'],
  cursos: ['Cursos', 'pi-book'],
  enrollments: ['Inscripciones a cursos', 'pi-user-plus'],
  versiones: ['Versiones de apps', 'pi-code'],
  manuales: ['Manuales', 'pi-book'],
  politicas: ['Políticas', 'pi-file-check'],
  domus: ['Domus (Conjuntos)', 'pi-building'],
  informes: ['Informes', 'pi-chart-bar'],
  entrega_puesto: ['Entrega de puesto', 'pi-sync'],
  inventarios: ['Inventarios', 'pi-list'],
  candidatos: ['Candidatos', 'pi-user-plus'],
  gps_profile: ['Perfiles de GPS', 'pi-sliders-h'],
  armamento: ['Armamento', 'pi-shield'],
  ausencias: ['Ausencias e incapacidades', 'pi-calendar-times'],
  reuniones: ['Reuniones y agenda', 'pi-calendar'],
  'tipos-evento': ['Tipos de evento de la agenda', 'pi-tags'],
  cargos: ['Cargos', 'pi-briefcase'],
  centros_costo: ['Centros de costo', 'pi-building-columns'],
  ciudades: ['Ciudades', 'pi-map'],
  dotaciones: ['Dotaciones', 'pi-shopping-bag'],
  'intendencia-tipos': ['Catálogo de intendencia', 'pi-box'],
  nomina: ['Nómina y desprendibles', 'pi-money-bill'],
  cartas_laborales: ['Cartas laborales', 'pi-file'],
  'monitoreo-salud': ['Monitoreo de salud', 'pi-heart'],
  cursos_peis: ['Cursos PEIS', 'pi-book'],
  course_enrollments: ['Inscripciones a cursos', 'pi-user-plus'],
  educativa: ['Seguridad educativa', 'pi-building'],
  instituciones: ['Instituciones educativas', 'pi-building'],
  'entregas-puesto': ['Entrega de puesto', 'pi-sync'],
  'visitas-programadas': ['Visitas programadas', 'pi-calendar-clock'],
  medios: ['Medios tecnológicos', 'pi-video'],
  reglamento: ['Reglamento interno', 'pi-book'],
  notificaciones: ['Notificaciones', 'pi-send'],
  integraciones: ['Integraciones', 'pi-link'],
  links: ['Enlaces internos', 'pi-external-link'],
  agente_bot: ['Agente bot (WhatsApp)', 'pi-comments'],
  registros_sesion: ['Registros de sesión', 'pi-sign-in'],
  permissions: ['Catálogo de permisos', 'pi-key'],
  tipos_documento: ['Tipos de documento', 'pi-id-card'],
  parentescos: ['Parentescos', 'pi-users'],
  'un-tipos': ['Tipos de unidad de negocio', 'pi-sitemap'],
  operacion: ['Operación central', 'pi-sitemap'],
  programacion: ['Programación de turnos', 'pi-calendar'],
  pqrs: ['PQRS', 'pi-inbox'],
  facturacion: ['Facturación y cartera', 'pi-receipt'],
  liquidacion: ['Liquidación de nómina', 'pi-wallet'],
  firma: ['Firma electrónica', 'pi-pen-to-square'],
};

/** Actions whose permission brings no words of its own. */
const ACTION_LABELS: Readonly<Record<string, string>> = {
  read: 'Ver / consultar',
  create: 'Crear',
  update: 'Editar',
  delete: 'Eliminar',
  disable: 'Inhabilitar',
  approve: 'Aprobar',
  asignar: 'Asignar y devolver',
  firmar: 'Firmar actas',
  generar_acta: 'Generar actas',
};

/** The permissions of one module, as a block of the grid. */
export interface BloquePermisos {
  /**
   * The key, not the label, tells blocks apart: 'cartas' and 'cartas_laborales' are both called
   * 'Cartas laborales'.
   */
  module: string;
  label: string;
  icon: string;
  /**
   * Never empty when built by `moduleGroups`, since a block exists only because some permission
   * names its module.
   */
  permisos: readonly Permiso[];
}

/**
 * Looks at own keys only. A plain `table[key]` would find inherited members for a key such as
 * 'constructor', and hand back a function where a label is expected.
 */
const entry = <Value>(table: Readonly<Record<string, Value>>, key: string): Value | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

/** A module that nobody has named here reads as its key does. */
export const moduleLabel = (module: string): string =>
  entry(MODULE_LABELS, module)?.[0] ??
  module.replaceAll('_', ' ').replace(/[\p{L}\d]+/gu, (word) => word.charAt(0).toUpperCase() + word.slice(1));

/**
 * An empty description falls through to the action as well, which is why this is `||` and not
 * `??`. An action outside the table only gets its first letter raised: 'liquidar' becomes
 * 'Liquidar'.
 */
export const permLabel = ({ description, action }: Permiso): string =>
  description || (entry(ACTION_LABELS, action) ?? action.charAt(0).toUpperCase() + action.slice(1));

/**
 * Groups by the exact key, so 'monitoreo-salud' and 'monitoreo_salud' give two blocks with the
 * same name. Blocks are ordered by label, and equal labels keep the order in which their keys
 * first came. Within a block the order follows the action key rather than the words shown:
 * 'update' and 'create' come out as 'create', 'update', though they read 'Editar' and 'Crear'. An
 * empty list gives no blocks.
 */
export function moduleGroups(permisos: readonly Permiso[]): BloquePermisos[] {
  // A Set keeps first appearances in order, which settles the order of blocks with equal labels.
  const modules = [...new Set(permisos.map(({ module }) => module))];
  // Both sorts work on arrays made here by `map` and `filter`; sorting `permisos` itself would
  // reorder the caller's list.
  return modules
    .map((module) => ({
      module,
      label: moduleLabel(module),
      icon: entry(MODULE_LABELS, module)?.[1] ?? 'pi-folder',
      permisos: permisos.filter((permiso) => permiso.module === module).sort((a, b) => a.action.localeCompare(b.action)),
    }))
    .sort((a, b) => a.label.localeCompare(b.label));
}
