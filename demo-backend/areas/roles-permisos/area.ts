import type { Rol } from '@company/rol';
import { idOf } from '@core/names/references';
import { CATALOGO_PERMISOS } from '../../company/permisos';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { collectionRoutes } from '../../core/collection';
import { refuse } from '../../core/refusal';
import type { Permission } from '../../core/routes';
import { entraALaConsola, esMas } from '../empleados/alcance';

function cuidar(role: Rol, user: SignedIn): void {
  if (entraALaConsola(role) && esMas(role, user)) {
    throw refuse(403, 'Este rol tiene más permisos que el suyo: lo quita alguien que también los tenga.', { code: 'forbidden' });
  }
}

export const area: Area = (demo) => {
  const { auth, company } = demo;
  const { roles, empleados } = company;
  collectionRoutes(demo, {
    path: '/roles',
    records: roles,
    search: ['name', 'slug'],
    sort: 'name',
    read: 'roles.read',
    write: 'roles.update',
    fixed: ['is_system'],
    // Forms of other areas offer roles by name.
    pickerFields: ['name', 'slug', 'scope', 'description'],
    check: (next, stored, user) => {
      const plain = (slug: string): string => slug.trim().toLowerCase();
      if (!next.name || !next.slug || !Array.isArray(next.permissions ?? []))
        throw refuse(422, 'Faltan el nombre o el slug.', { code: 'validation_error' });
      // A session knows by it alone who may do everything.
      if (stored?.is_system && next.slug !== stored.slug) {
        throw refuse(409, 'El slug de un rol del sistema no cambia.', { code: 'system_role' });
      }
      // Other areas know its people by it.
      if (stored && next.slug !== stored.slug) throw refuse(409, 'El slug de un rol no cambia: cree otro rol.', { code: 'slug_fixed' });
      if (roles.find(({ _id, slug }) => _id !== next._id && plain(slug) === plain(next.slug))) {
        throw refuse(409, 'Ya existe un rol con ese slug.', { code: 'duplicate' });
      }
      // Nobody gives more than he or she may do, not even to the own role.
      const had = stored?.permissions ?? [];
      if (next.permissions?.some((one) => !had.includes(one) && !auth.allows(user, one as Permission))) {
        throw refuse(403, 'No puede dar permisos que usted no tiene.', { code: 'forbidden' });
      }
      // Emptied bit by bit, a stronger role than one's own could be deleted.
      if (had.some((one) => !next.permissions?.includes(one) && !auth.allows(user, one as Permission))) {
        throw refuse(403, 'No puede quitar permisos que usted no tiene.', { code: 'forbidden' });
      }
      // Whoever has the role would be locked out as well by its scope as by its end.
      if (stored && next.scope !== stored.scope && !stored.is_system) cuidar(stored, user);
      // Out of its own scope it would lock out everybody who has it. The form sends all fields, so the rest counts.
      return stored?.is_system ? { ...next, scope: stored.scope } : next;
    },
    checkRemoval: (role, user) => {
      if (role.is_system) throw refuse(409, 'Un rol del sistema no se elimina.', { code: 'system_role' });
      cuidar(role, user);
    },
    written: ({ _id }, what) => {
      for (const { _id: id } of empleados.filter(({ role_id }) => idOf(role_id) === _id)) {
        if (what === 'delete') empleados.update(id, { role_id: null });
        auth.endLost(id);
      }
    },
  });
  demo.api.get('/permissions', 'roles.read', () => ({ items: CATALOGO_PERMISOS, total: CATALOGO_PERMISOS.length }));
};
