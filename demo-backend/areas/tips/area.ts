/*
 * Serves the tips as a collection under /tips and sends a push message through the outbox when a
 * tip is first saved as active. The check step cleans the HTML, refuses a tip without title or
 * content and stamps publicado_en; that stamp is what keeps later saves silent.
 */
import { htmlToText } from '@core/names/capitalize';
import { ALCANCES_TIP, audienciaDe, Tip } from '@pages/tips/tip';
import type { Area } from '../../core/area';
import { cleanHtml } from '../../core/clean-html';
import { collectionRoutes } from '../../core/collection';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

export const area: Area = (demo) => {
  const { company, outbox } = demo;

  /** The phones that show it ring once: not at each correction, and not when it comes back. */
  const publish = ({ titulo, contenido_html, scope = 'all', audiencia = [] }: Tip): void => {
    const whom = audiencia.map(audienciaDe).join(', ') || 'Todos';
    outbox.send({ channel: 'push', to: `${ALCANCES_TIP[scope]}: ${whom}`, subject: titulo, text: htmlToText(contenido_html) });
  };

  collectionRoutes(demo, {
    path: '/tips',
    records: company.tips,
    search: ['titulo'],
    sort: '-publicado_en',
    read: 'tips.read',
    create: 'tips.create',
    write: 'tips.update',
    remove: 'tips.delete',
    fixed: ['publicado_en'],
    defaults: () => ({ activo: true, scope: 'all' as const, audiencia: ['all'] }),
    check: (sent, stored) => {
      const next = { ...sent, contenido_html: cleanHtml(textOf(sent.contenido_html)) };
      if (!next.titulo || !next.contenido_html) throw refuse(422, 'Faltan el título o el contenido.', { code: 'validation_error' });
      // An inactive tip is kept without a date, so the save that activates it still publishes.
      if (!next.activo || stored?.publicado_en) return next;
      publish(next);
      return { ...next, publicado_en: new Date().toISOString() };
    },
  });
};
