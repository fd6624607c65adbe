/*
 * Serves the company's policies, newest first, each action under a permission of its own and the
 * author shown by name alone.
 */
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { only } from '../../core/records';
import { refuse } from '../../core/refusal';

export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/politicas',
    records: demo.company.politicas,
    references: { created_by: only(demo.company.empleados, ['nombres', 'apellidos']) },
    search: ['titulo', 'descripcion'],
    sort: '-created_at',
    fixed: ['created_by'],
    // The author comes from the session of whoever creates the policy, not from the form.
    defaults: ({ employee }) => ({ created_by: employee._id }),
    check: (next) => {
      // An empty text is refused just like a missing one.
      if (!next.titulo || !next.descripcion || !next.pdf_url) {
        throw refuse(422, 'Título, descripción y PDF son obligatorios.', { code: 'validation_error' });
      }
      return next;
    },
    read: 'politicas.read',
    create: 'politicas.create',
    write: 'politicas.update',
    remove: 'politicas.delete',
  });
};
