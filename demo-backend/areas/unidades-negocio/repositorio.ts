/*
 * Registers the routes that take in, list, add, change and remove the documents of a site. The
 * upload route stores a file and answers with what was stored; the routes under a site keep
 * entries, each with a title and a list of files. Adding and changing put the body through the
 * same check, and a change or removal first makes sure that the entry belongs to the site in the
 * path.
 */
import type { CuerpoEntrada } from '@pages/unidades-negocio/repositorio/entrada-repositorio';
import type { DeUnidad } from '../../company/site-files';
import type { Demo } from '../../core/area';
import { answerList, Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { nombreDe } from './sitios';

const [read, write] = ['un.read', 'un.update'] as const;

/** What a computer would run, by the name under which it came. */
const PROGRAMAS = /\.(exe|msi|com|scr|bat|cmd|ps1|vbs|js|mjs|jar|apk|app|dmg|sh|deb|rpm|dll)$/i;

/** The documents that are kept for a site. */
export function repositorioRoutes({ api, company, files }: Demo): void {
  const { documentosUn, unidades } = company;

  api.post('/uploads/unidades-negocio/repositorio', 'signed in', async ({ request }) => {
    const stored = await files.receive(request, 'unidades-negocio/repositorio');
    // Only the end of the name counts, in either case: "plano.dwg" passes and "plano.dwg.EXE" is
    // refused.
    if (PROGRAMAS.test(stored.name)) throw refuse(422, 'No se aceptan programas ejecutables.', { code: 'bad_type' });
    return stored;
  });

  // Builds the entry from three known fields, so nothing else in a body is stored. Anything but a
  // list of records counts as no files, and the title is measured after trimming.
  const received = (body: Fields): CuerpoEntrada => {
    const titulo = textOf(body['titulo']).trim();
    const archivos = (Array.isArray(body['archivos']) ? body['archivos'] : []).filter(isRecord) as unknown as CuerpoEntrada['archivos'];
    if (titulo.length < 2 || !archivos.length) {
      throw refuse(422, 'La entrada necesita un título y al menos un archivo.', { code: 'validation_error' });
    }
    return { titulo, descripcion: textOf(body['descripcion']).trim(), archivos };
  };
  const need = (un_id: string, id: string): DeUnidad<object> => {
    const entrada = documentosUn.need(id);
    // An entry of another site is answered as not found, so it can't be changed through the wrong
    // path.
    if (entrada.un_id !== un_id) throw notFound();
    return entrada;
  };

  api.get('/un/:id/repositorio', read, ({ params }) =>
    answerList(
      documentosUn.filter(({ un_id }) => un_id === params.id),
      {},
      { sort: '-subido_en' },
    ),
  );
  api.post('/un/:id/repositorio', write, ({ params, body, user }) => {
    const { _id: un_id } = unidades.need(params.id);
    return { item: documentosUn.add({ ...received(body), un_id, subido_por_nombre: nombreDe(user), subido_en: new Date().toISOString() }) };
  });
  api.put('/un/:id/repositorio/:sid', write, ({ params, body }) => {
    need(params.id, params.sid);
    return { item: documentosUn.update(params.sid, received(body)) };
  });
  api.delete('/un/:id/repositorio/:sid', write, ({ params }) => {
    need(params.id, params.sid);
    documentosUn.remove(params.sid);
  });
}
