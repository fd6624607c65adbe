import type { Rol } from '@pages/roles-permisos/rol';
import { Collection } from '../core/collection';
import { Chance } from './chance';

const ROLES: readonly (Omit<Rol, '_id' | 'permissions'> & { puede?: string })[] = [
  { name: 'Superadmin', slug: 'superadmin', scope: 'all', description: 'Todo, también los sistemas.', is_system: true },
  { name: 'Admin Master', slug: 'admin_master', scope: 'master', description: 'Administra la consola.', is_system: true },
  {
    name: 'Coordinador de Seguridad',
    slug: 'coordinador_seguridad',
    scope: 'master',
    description: 'Puestos, turnos y novedades de sus sedes.',
    puede: `operacion.read operacion.update sos.read sos.update gps.read rondas.read supervisiones.read incidencias.read incidencias.update
      novedades.read novedades.update entrega_puesto.read entrega_puesto.update programacion.read un.read estudios.read employees.read
      medios.read encuestas.read informes.read`,
  },
  {
    name: 'Recursos Humanos',
    slug: 'rrhh',
    scope: 'master',
    description: 'Hojas de vida, nómina y ausencias.',
    puede: `employees.read employees.create employees.update candidatos.read candidatos.update ausencias.read ausencias.update cartas.read
      cartas.create nomina.gestionar liquidacion.read liquidacion.update incapacidades.read incapacidades.update retiros.read retiros.create
      retiros.update expediente.read expediente.update disciplinario.read disciplinario.update bienestar.read bienestar.atender talento.read
      talento.update cursos.read monitoreo_salud.read monitoreo_salud.update registros_sesion.read firma.read firma.update politicas.read
      config.read`,
  },
  { name: 'Consulta', slug: 'consulta', scope: 'master', description: 'Lee empleados y unidades.', puede: 'employees.read un.read' },
  { name: 'Guarda', slug: 'guarda', scope: 'velaris', description: 'Usa las aplicaciones móviles.' },
  { name: 'Supervisor', slug: 'supervisor', scope: 'velaris', description: 'Visita los puestos.' },
  { name: 'Empleado', slug: 'empleado', scope: 'portal', description: 'Entra al portal de empleados.' },
];

export function seedRoles(): Collection<Rol> {
  const chance = new Chance('roles');
  return new Collection(
    ROLES.map(({ puede = '', ...role }) => ({ _id: chance.id(), ...role, permissions: puede.split(/\s+/).filter(Boolean) })),
  );
}
