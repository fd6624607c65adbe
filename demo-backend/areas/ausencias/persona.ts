import { idOf } from '@core/names/references';
import type { Company } from '../../company/company';

/** What the lists of days off say about a person, who may be gone by now. */
export function personaDe({ cargos, centrosCosto, empleados }: Company, employee_id: string) {
  const empleado = empleados.get(employee_id);
  return {
    nombres: empleado?.nombres ?? '',
    apellidos: empleado?.apellidos ?? '',
    cedula: empleado?.cedula ?? '',
    cargo: cargos.get(idOf(empleado?.cargo_id) ?? '')?.nombre ?? empleado?.cargo_texto ?? '',
    centro_costo: centrosCosto.get(idOf(empleado?.centro_costo_ciudad) ?? '')?.label ?? '',
    foto_url: empleado?.foto_url ?? '',
  };
}
