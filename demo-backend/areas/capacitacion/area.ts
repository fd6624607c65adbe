/*
 * Serves the course matrix for the employees whom the user sees, in all states unless the query
 * names one; total counts courses, not people.
 */
import type { Area } from '../../core/area';
import { seesEmployee } from '../../core/scope';
import { aprobadosDe } from './aprobados';

export const area: Area = ({ api, company }) => {
  api.get('/cursos/matriz', 'cursos.read', ({ query, user }) => {
    const people = company.empleados.filter(
      ({ _id, estado }) => (!query['estado'] || estado === query['estado']) && seesEmployee(user, _id, company),
    );
    const items = aprobadosDe(company, people);
    return { items, total: items.length };
  });
};
