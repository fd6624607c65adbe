/*
 * Builds the list and editor of studies on top of subRegistros, with matches choosing which of
 * them a section shows. It calls inject, so it must run while a component or service is being
 * created.
 */
import { inject } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { nivelEscrito } from '../estudio-empleado';
import type { EstudioEmpleado } from '../estudio-empleado';
import { EmployeeService } from '../employee-service';
import { Ficha } from './ficha';
import { SubRegistros, subRegistros } from './sub-registros';

export type Estudios = SubRegistros<EstudioEmpleado>;

/**
 * A date that can't be read gives undefined instead of an error.
 */
const yearOf = (fecha: string): number | undefined => dayOrInstant(fecha)?.getFullYear();

/** The employee's studies with their editor. Two sections use them: a course may be stored as a study. */
export function estudiosDelEmpleado(section: 'estudios' | 'cursos', matches?: (estudio: EstudioEmpleado) => boolean): Estudios {
  const employees = inject(EmployeeService);
  const ficha = inject(Ficha);
  return subRegistros({
    kind: 'study',
    section,
    matches,
    noun: 'estudio',
    list: employees.studies,
    add: employees.addStudy,
    update: employees.updateStudy,
    remove: employees.removeStudy,
    // The years follow the dates, so the two can't disagree after a save. Where a date is missing
    // the year stays as it is: an end date in 2019 sets anio_fin to 2019, while a study that has
    // only its year keeps it.
    prepare: (body) => ({
      ...body,
      nivel: nivelEscrito(body.nivel),
      ...(body.fecha_inicio && { anio_inicio: yearOf(body.fecha_inicio) }),
      ...(body.fecha_fin && { anio_fin: yearOf(body.fecha_fin) }),
    }),
    files: [
      {
        field: 'archivos',
        scope: 'employees/studies',
        many: true,
        failed: 'No fue posible subir uno o más justificantes.',
        unprocessed: 'No fue posible subir uno o más justificantes.',
      },
    ],
    // A changed study can also alter what the courses and the archive show, so those lists are
    // asked for again.
    changed: () => {
      ficha.reloadList('curso', 'archivado');
    },
  });
}
