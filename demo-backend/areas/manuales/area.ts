/*
 * Offers the manuals as a searchable collection, newest first, with rights for reading and
 * writing, and lists the published ones to anyone without a session.
 */
import { faltaEnManual } from '@pages/manuales/manual';
import type { Area } from '../../core/area';
import { cleanHtml } from '../../core/clean-html';
import { collectionRoutes } from '../../core/collection';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

export const area: Area = (demo) => {
  const { api, company } = demo;
  collectionRoutes(demo, {
    path: '/manuales',
    records: company.manuales,
    search: ['titulo'],
    sort: '-fecha',
    read: 'manuales.read',
    write: 'manuales.create',
    fixed: ['fecha'],
    defaults: () => ({ fecha: new Date().toISOString() }),
    check: (next) => {
      // The second element of the answer is the message for the user; null means that nothing is
      // lacking.
      const [, wrong] = faltaEnManual(next) ?? [];
      if (wrong) throw refuse(422, wrong, { code: 'validation_error' });
      // The cleaned HTML takes the place of what was sent, so the public list below returns that
      // version.
      return { ...next, contenido_html: cleanHtml(textOf(next.contenido_html)) };
    },
  });
  // What the switch of a manual promises to people without a session.
  api.get('/public/manuales', 'anyone', () => {
    const items = company.manuales.filter(({ publico }) => !!publico);
    return { items, total: items.length };
  });
};
