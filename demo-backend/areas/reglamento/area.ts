/*
 * Keeps the versions of the regulations: signed-in users list, read and print them, while
 * publishing and deleting need their own permissions. Which version is current is worked out on
 * reading, from the highest number left.
 */
import type { VersionReglamento } from '@pages/reglamento/version-reglamento';
import type { Area } from '../../core/area';
import { cleanHtml } from '../../core/clean-html';
import type { FileAnswer } from '../../core/file-answer';
import { fromHtml } from '../../core/html-to-pdf';
import { pdf } from '../../core/pdf';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

export const area: Area = ({ api, company: { reglamentos } }) => {
  /** No number is given twice, not even that of a deleted version. */
  let last = Math.max(0, ...reglamentos.all().map(({ version }) => version));
  const newestFirst = (): VersionReglamento[] => {
    // The stored is_current is overwritten here. After deleting 3 out of 1, 2 and 3, version 2 is
    // current, yet the next one published is 4.
    const versions = reglamentos.all().sort((a, b) => b.version - a.version);
    return versions.map((version, index) => ({ ...version, is_current: index === 0 }));
  };

  api.get('/reglamento', 'signed in', () => {
    // The list leaves out the text, which comes with a single version.
    const items = newestFirst().map(({ html: _, ...version }) => version);
    return { items, total: items.length };
  });
  api.get('/reglamento/:id', 'signed in', ({ params }) => {
    const { _id } = reglamentos.need(params.id);
    return { item: newestFirst().find((version) => version._id === _id) };
  });
  api.get('/reglamento/:id/pdf', 'signed in', ({ params }) => {
    const { titulo, version, html = '' } = reglamentos.need(params.id);
    // Printing is tried with pictures, then without them, and only a second failure becomes the
    // 422.
    const print = (pictures: boolean): Promise<FileAnswer> =>
      pdf(`reglamento_v${version}.pdf`, {
        info: { title: `${titulo} · versión ${version}` },
        content: fromHtml(html, { pictures }),
      });
    // A damaged picture shows only now.
    return print(true)
      .catch(() => print(false))
      .catch(() => {
        throw refuse(422, 'Esta versión no se puede imprimir. Publíquela de nuevo desde el Word.', { code: 'unprintable' });
      });
  });
  api.post('/reglamento', 'reglamento.create', ({ body }) => {
    // The check comes after cleaning and trimming, so a text of which nothing remains is refused
    // and uses up no number.
    const [titulo, html] = [textOf(body['titulo']).trim(), cleanHtml(textOf(body['html'])).trim()];
    if (!titulo || !html) throw refuse(422, 'Faltan el título o el texto del reglamento.', { code: 'validation_error' });
    reglamentos.add({ version: ++last, titulo, html, is_current: true });
  });
  api.delete('/reglamento/:id', 'reglamento.delete', ({ params }) => {
    reglamentos.remove(params.id);
  });
};
