import { idOf } from '@core/names/references';
import type { Company } from '../../company/company';
import { cargoDe } from '../../company/employees';

/** What the lists of days off say about a person, who may be gone by now. */
export function personaDe({ cargos, centrosCosto, empleados }: Company, employee_id: string) {
  const empleado = empleados.get(employee_id);
  return {
    nombres: empleado?.nombres ?? '',
    apellidos: empleado?.apellidos ?? '',
    cedula: empleado?.cedula ?? '',
    cargo: empleado ? cargoDe({ cargos }, empleado) : '',
    centro_costo: centrosCosto.get(idOf(empleado?.centro_costo_ciudad) ?? '')?.label ?? '',
    foto_url: empleado?.foto_url ?? '',
  };
}
