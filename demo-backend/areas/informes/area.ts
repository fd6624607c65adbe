/*
 * Serves the rows from which reports are made: enrollments, the audit trail, the ages of the staff
 * and their children. The first two hand stored records to answerList, which takes the query, the
 * references and the period filters. The other two build their rows by hand from the active
 * employees that the user may see, and share datos so that job, cost centre and age are told alike
 * in both.
 */
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import { ageFromBirth } from '@pages/empleados/familiar-empleado';
import type { EmpleadoEdad, HijoEmpleado } from '@pages/informes/informe-personal';
import type { Area } from '../../core/area';
import { answerList, only, since, until } from '../../core/records';
import { seesEmployee } from '../../core/scope';

/** Filters for the two ends of a period: `fecha_inicio_from`, `fecha_inicio_to`. */
const within = (field: string) => ({ [`${field}_from`]: since(field), [`${field}_to`]: until(field) });

/** The lists behind the reports that no other area has. */
export const area: Area = ({ api, company }) => {
  const { auditoria, cargos, centrosCosto, cursos, empleados, familiares, inscripciones, parentescos } = company;
  // The employee fields that go out with a reference; enrollments and audit entries share them.
  const persona = only(empleados, ['nombres', 'apellidos', 'cedula']);

  // Archived enrollments and people outside the user's reach are removed before answerList, so
  // they cannot show in its answer or count in it.
  api.get('/enrollments', ['informes.read', 'cursos.read'], ({ query, user }) =>
    answerList(
      inscripciones.filter(({ archivado, employee_id }) => !archivado && seesEmployee(user, employee_id, company)),
      query,
      {
        references: { employee_id: persona, curso_id: only(cursos, ['nombre', 'tipo']) },
        filters: { ...within('fecha_inicio'), ...within('fecha_vencimiento') },
        sort: '-fecha_inicio',
      },
    ),
  );

  // The period is asked for here as from and to, without the name of the field in front, unlike
  // the enrollments.
  api.get('/audit', 'informes.read', ({ query }) =>
    answerList(auditoria.all(), query, {
      references: { actor_employee_id: persona },
      filters: { from: since('created_at'), to: until('created_at') },
      sort: '-created_at',
    }),
  );

  /** What both reports on the staff tell of an employee. */
  const datos = (empleado: Empleado) => ({
    cargo: cargos.get(idOf(empleado.cargo_id) ?? '')?.nombre ?? empleado.cargo_texto,
    centro: centrosCosto.get(idOf(empleado.centro_costo_ciudad) ?? '')?.label,
    edad: ageFromBirth(empleado.fecha_nacimiento),
  });
  // The type of the user is taken from seesEmployee, so the two stay in step.
  const activos = (user: Parameters<typeof seesEmployee>[0]): Empleado[] =>
    empleados.filter(({ _id, estado }) => estado === 'activo' && seesEmployee(user, _id, company));

  api.get('/informes/empleados-edad', 'informes.read', ({ user }) => ({
    items: activos(user).map((empleado): EmpleadoEdad => {
      const { nombres, apellidos, cedula, email, celular, fecha_nacimiento } = empleado;
      // The job comes from the catalogue, or from the text kept on the employee when the catalogue
      // has no name for it.
      const { cargo, centro, edad } = datos(empleado);
      return { cargo, nombres, apellidos, cedula, centro_costo: centro, email, celular, fecha_nacimiento, edad };
    }),
  }));

  api.get('/informes/hijos', 'informes.read', ({ user }) => {
    // Relatives hold a reference to the kinship, not its slug, so the slugs for sons and daughters
    // are first turned into a set of ids.
    const filial = new Set(parentescos.filter(({ slug }) => slug === 'hijo' || slug === 'hija').map(({ _id }) => _id));
    const hijos = familiares.filter(({ parentesco_id }) => filial.has(idOf(parentesco_id) ?? ''));
    // Keyed by id, so each child finds its parent in one lookup. It holds active and visible
    // employees, which also decides whose children are listed.
    const de = new Map(activos(user).map((empleado) => [empleado._id, empleado]));
    // One row for each child: an employee with three children appears in three rows, with the same
    // details repeated.
    const items = hijos.flatMap((hijo): HijoEmpleado[] => {
      const empleado = de.get(hijo.employee_id);
      // The parent has left service or is outside the user's reach, so the child gives no row.
      if (!empleado) return [];
      const { cargo, centro, edad } = datos(empleado);
      return [
        {
          empleado_id: empleado._id,
          empleado_nombre: `${empleado.nombres} ${empleado.apellidos}`,
          empleado_cedula: empleado.cedula,
          empleado_edad: edad,
          empleado_cargo: cargo,
          empleado_email: empleado.email,
          empleado_celular: empleado.celular,
          empleado_cc: centro,
          empleado_fecha_ingreso: empleado.fecha_ingreso,
          hijo_nombre: hijo.nombre ?? hijo.nombres,
          hijo_genero: hijo.genero,
          hijo_edad: ageFromBirth(hijo.fecha_nacimiento),
          hijo_fecha_nacimiento: hijo.fecha_nacimiento,
        },
      ];
    });
    return { items };
  });
};
