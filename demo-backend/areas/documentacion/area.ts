/*
 * Serves the published documents through the shared collection routes; the routes open to whoever
 * is signed in, and both hooks then demand systems staff.
 */
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { refuse } from '../../core/refusal';
import { needSystemsStaff } from '../../core/systems-staff';

/** Withdrawn, a document is gone from here; its file stays, because clients may hold the address. */
export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/documentacion',
    records: demo.company.documentosPublicados,
    sort: '-fecha',
    read: 'signed in',
    write: 'signed in',
    // The category is settled at the first save: a stored one wins over what an edit sends.
    check: (next, stored, user) => {
      needSystemsStaff(user);
      if (!next.archivo?.url) throw refuse(422, 'Falta el PDF del documento.', { code: 'file_missing' });
      return { ...next, categoria: stored?.categoria ?? (next.categoria === 'ficha_tecnica' ? 'ficha_tecnica' : 'documentacion') };
    },
    checkRemoval: (_record, user) => {
      needSystemsStaff(user);
    },
  });
};
