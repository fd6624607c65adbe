/*
 * Serves the shared link board as a generic collection on which anyone signed in may read and
 * write, with a check of its own.
 */
import type { LinkInterno } from '@pages/links/link-interno';
import { esDireccionWeb } from '@pages/manuales/manual';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { refuse } from '../../core/refusal';

/** A board that everybody keeps together. */
export const area: Area = (demo) => {
  collectionRoutes(demo, {
    path: '/internal-links',
    records: demo.company.linksInternos,
    sort: 'orden',
    read: 'signed in',
    write: 'signed in',
    // Both fields may be absent: a title of blanks counts as missing, and the first failure is the
    // one reported.
    check: ({ titulo, url }: Partial<LinkInterno>) => {
      if (!titulo?.trim()) throw refuse(422, 'El link necesita un título.', { code: 'validation_error' });
      if (!esDireccionWeb(url)) throw refuse(422, 'La dirección debe empezar por http:// o https://.', { code: 'validation_error' });
      return undefined;
    },
  });
};
