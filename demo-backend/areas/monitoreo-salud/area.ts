/*
 * Serves the health check records through the shared collection routes. What is written passes
 * through `comprobar`, which refuses impossible data and works out the state. What is read is
 * narrowed by the filters and by the employees the user may see.
 */
import { autoEstado, RegistroMonitoreoSalud, TEMPERATURA } from '@pages/monitoreo-salud/registro-monitoreo-salud';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { only, since, textOf, until } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';

const LEGACY = ['salud_2020', 'covid_legacy'];

function comprobar(next: RegistroMonitoreoSalud): RegistroMonitoreoSalud {
  const { temperatura, visitante, employee_id, tipo } = next;
  // A visitor needs a document; a record of another type, or of none, needs an employee.
  if (tipo === 'visitante' ? !visitante?.documento : !employee_id) {
    throw refuse(422, 'Falta la persona a la que se le hizo el chequeo.', { code: 'validation_error' });
  }
  // Both limits are themselves allowed, and a record without a temperature passes.
  if (typeof temperatura === 'number' && (temperatura < TEMPERATURA.min || temperatura > TEMPERATURA.max)) {
    throw refuse(422, 'La temperatura no es posible.', { code: 'validation_error' });
  }
  // `estado` comes last, so the computed one replaces whatever was sent.
  return { ...next, fecha: next.fecha ?? new Date().toISOString(), estado: autoEstado(next) };
}

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/monitoreo-salud',
    records: demo.company.tamizajes,
    sort: '-fecha',
    references: { employee_id: only(demo.company.empleados, ['nombres', 'apellidos', 'cedula']) },
    search: [
      ...['employee_id.nombres', 'employee_id.apellidos', 'employee_id.cedula', 'visitante.nombres', 'visitante.apellidos'],
      ...['visitante.documento', 'emple_legacy_hint.nombre', 'observaciones'],
    ],
    filters: {
      fecha_from: since('fecha'),
      fecha_to: until('fecha'),
      // Asking for `salud_2020` finds both legacy types, and a record without a type counts as
      // `sg_sst`.
      tipo: ({ tipo }, wanted) => (wanted === 'salud_2020' ? LEGACY.includes(textOf(tipo)) : (tipo ?? 'sg_sst') === wanted),
    },
    // Visitors and what the earlier system left belong to no cost centre.
    visible: ({ employee_id }, user) => !employee_id || seesEmployee(user, employee_id, demo.company),
    check: comprobar,
    read: ['monitoreo_salud.read', 'employees.read', 'informes.read'],
    write: 'monitoreo_salud.update',
  });
};
