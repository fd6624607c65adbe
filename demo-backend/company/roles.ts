/*
 * Builds the roles of the demo console with their permission codes. Each role is written
 * compactly, as a map from module to a string of actions, and seedRoles expands that map into
 * codes such as 'rondas.read' while giving the role an id. The read-only map is made from a plain
 * list of module names, split at any white space, so its line breaks and indentation don't matter.
 * Roles that share rights reuse the same map.
 */
import type { Rol } from '@company/rol';
import { Collection } from '../core/collection';
import { Chance } from './chance';

/** What a role may do in each module. */
type Puede = Readonly<Record<string, string>>;

/**
 * Everything that can be read, but for pay and billing. The assistant, Domus and the live map are missing: each knows
 * one permission only, and who has it also answers customers, deletes companies or closes alerts. So are the escorts,
 * whose links anybody can act with who reads them.
 */
const LECTURA: Puede = Object.fromEntries(
  `armamento ausencias bienestar candidatos cartas clientes comercial config cursos disciplinario educativa employees
  encuestas entrega_puesto estudios expediente firma incapacidades incidencias informes instituciones licitaciones manuales medios
  monitoreo_salud novedades operacion politicas pqrs programacion registros_sesion retiros reuniones roles rondas sos supervisiones talento tips
  un visitas-programadas`
    .split(/\s+/)
    .map((modulo) => [modulo, 'read']),
);

/**
 * The sales role uses this map as it is, and the sales manager spreads it first. A module named
 * again there replaces the whole string and adds nothing to it, so 'read update bases' has to
 * repeat 'read update'. agente_bot and un reach the manager from here alone.
 */
const VENTAS: Puede = { agente_bot: 'read', comercial: 'read update', licitaciones: 'read update', un: 'read' };

/**
 * Neither ids nor permissions are written here, because seedRoles makes both. A role without
 * `puede`, such as the two system roles, ends up with an empty list of permissions. No action
 * implies another: qr has 'create' and nomina has 'gestionar' without any 'read', and that is all
 * their roles get.
 */
const ROLES: readonly (Omit<Rol, '_id' | 'permissions'> & { puede?: Puede })[] = [
  { name: 'Superadmin', slug: 'superadmin', scope: 'all', description: 'Todo, también los sistemas.', is_system: true },
  { name: 'Admin Master', slug: 'admin_master', scope: 'master', description: 'Administra la consola.', is_system: true },
  {
    name: 'Coordinador de Seguridad',
    slug: 'coordinador_seguridad',
    scope: 'master',
    description: 'Puestos, turnos y novedades de sus sedes.',
    puede: {
      armamento: 'read asignar',
      ausencias: 'read',
      clientes: 'read update',
      employees: 'read',
      encuestas: 'read',
      entrega_puesto: 'read update',
      escoltas: 'read update config',
      estudios: 'read update',
      gps: 'read',
      incidencias: 'read update',
      informes: 'read',
      medios: 'read create update',
      novedades: 'read update',
      operacion: 'read update',
      pqrs: 'read update',
      programacion: 'read update config',
      qr: 'create',
      rondas: 'read update',
      sos: 'read update',
      supervisiones: 'read',
      un: 'read create update',
      'visitas-programadas': 'read',
    },
  },
  {
    name: 'Recursos Humanos',
    slug: 'rrhh',
    scope: 'master',
    description: 'Hojas de vida, nómina y ausencias.',
    puede: {
      armamento: 'read generar_acta',
      ausencias: 'read create update',
      bienestar: 'read atender config',
      candidatos: 'read create update',
      cartas: 'read create',
      cartas_laborales: 'update',
      config: 'read',
      cursos: 'read create update delete',
      disciplinario: 'read update config',
      employees: 'read create update',
      expediente: 'read update config',
      firma: 'read update config',
      incapacidades: 'read update',
      informes: 'read',
      liquidacion: 'read update config',
      monitoreo_salud: 'read update',
      nomina: 'gestionar',
      politicas: 'read create update delete',
      registros_sesion: 'read',
      reglamento: 'create delete',
      retiros: 'read create update',
      reuniones: 'read create update delete',
      talento: 'read update config',
    },
  },
  { name: 'Ejecutivo Comercial', slug: 'comercial', scope: 'master', description: 'Prospectos, llamadas y cotizaciones.', puede: VENTAS },
  {
    name: 'Gerente Comercial',
    slug: 'gerente_comercial',
    scope: 'master',
    description: 'Metas, tarifas, licitaciones y cartera.',
    puede: {
      ...VENTAS,
      clientes: 'read update',
      comercial: 'read update bases',
      encuestas: 'read update',
      facturacion: 'read update config',
      gerente: 'read',
      licitaciones: 'read update config',
      pqrs: 'read',
    },
  },
  { name: 'Consulta', slug: 'consulta', scope: 'master', description: 'Lee casi todo, menos nómina y cartera.', puede: LECTURA },
  { name: 'Guarda', slug: 'guarda', scope: 'velaris', description: 'Usa las aplicaciones móviles.' },
  { name: 'Supervisor', slug: 'supervisor', scope: 'velaris', description: 'Visita los puestos.', puede: { visitas_app: 'registrar' } },
  { name: 'Empleado', slug: 'empleado', scope: 'portal', description: 'Entra al portal de empleados.' },
];

export function seedRoles(): Collection<Rol> {
  // Ids are drawn in the order of ROLES, so a role put in the middle shifts the draws of those
  // after it.
  const chance = new Chance('roles');
  // `armamento: 'read asignar'` becomes 'armamento.read' and 'armamento.asignar'. Actions must be
  // parted by exactly one space, since a second one would produce a code that ends in the dot.
  const codes = (puede: Puede): string[] =>
    Object.entries(puede).flatMap(([modulo, acciones]) => acciones.split(' ').map((accion) => `${modulo}.${accion}`));
  // `puede` is taken out of the rest, so the stored role carries the expanded codes and not the
  // map. The list is built right here, when seedRoles is called.
  return new Collection(ROLES.map(({ puede = {}, ...role }) => ({ _id: chance.id(), ...role, permissions: codes(puede) })));
}
