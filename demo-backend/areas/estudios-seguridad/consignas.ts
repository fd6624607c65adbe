/*
 * Serves the standing orders in two forms: the live ones, which are edited, and the numbered
 * versions published for a post. An order whose `un_id` is null is general and counts for all
 * posts; any other belongs to one. Publishing stores both live lists in a new version, and the
 * panel compares the live lists with the newest version to tell whether something is still
 * unpublished.
 */
import { alphabetically } from '@core/names/alphabet';
import { capitalizeUnitName } from '@core/names/capitalize';
import type { Consigna, PanelConsignas } from '@pages/estudios-seguridad/consignas/consigna';
import { isDeepStrictEqual } from 'node:util';
import type { ConsignaGuardada, VersionGuardada } from '../../company/estudios';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, merge, pick, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesAll } from '../../core/scope';
import { nombreDe } from '../unidades-negocio/sitios';
import { CATALOGO } from './catalogo';
import { consignasPdf } from './consignas-pdf';

const [read, write] = ['estudios.read', 'estudios.update'] as const;

/** What the people at the post read of an order. */
const contenido = (consignas: readonly Consigna[]): object[] =>
  consignas.map(({ categoria, horario, texto }) => ({ categoria, horario: horario ?? null, texto }));

export function consignasRoutes({ api, company }: Demo): void {
  const { consignas, versionesConsignas, unidades } = company;

  const de = (un_id: string | null): ConsignaGuardada[] => consignas.filter((consigna) => consigna.un_id === un_id);
  // Newest first: the comparison, the next number and the default PDF all take the first element
  // as the version in force.
  const versionesDe = (unId: string): VersionGuardada[] =>
    versionesConsignas.filter(({ un_id }) => un_id === unId).sort((a, b) => b.numero - a.numero);

  /** Whether the post would read something else if its orders were published now. */
  const hayCambios = (unId: string): boolean => {
    const [vigente] = versionesDe(unId);
    // Only what is read counts, so ids play no part, but the order of the list does. `contenido`
    // turns a missing schedule into null because the strict comparison tells undefined from null.
    const ahora = [de(null), de(unId)].map(contenido);
    // A post that never published is compared with two empty lists, so one general order is enough
    // to show a change.
    return !isDeepStrictEqual(ahora, [vigente?.generales ?? [], vigente?.propias ?? []].map(contenido));
  };

  api.get('/estudios/consignas/panel', read, ({ query }): PanelConsignas => {
    const generales = de(null);
    if (!query['un_id']) {
      // Units without orders of their own are left out of this list.
      const counts = unidades.all().map(({ _id, nombre }) => ({ _id, nombre, n: de(_id).length }));
      return { generales, unidades: counts.filter(({ n }) => n).sort((a, b) => alphabetically(a.nombre, b.nombre)) };
    }
    const un = unidades.need(query['un_id']);
    return {
      un: pick(un, ['nombre']) as unknown as { nombre: string },
      propias: de(un._id),
      generales,
      versiones: versionesDe(un._id).map(({ numero, publicado_at, publicado_por, nota }) => ({
        numero,
        publicado_at,
        publicado_por,
        nota,
      })),
      cambios_sin_publicar: hayCambios(un._id),
    };
  });

  // Checks the merged order, not the bare body. An unknown category becomes `otras`, and
  // `Object.hasOwn` keeps inherited names such as `toString` from passing as one. Callers set
  // `un_id` after spreading this result, so the body cannot decide it.
  const received = (stored: Partial<ConsignaGuardada>, body: Fields): Omit<ConsignaGuardada, '_id'> => {
    const next = merge(stored, body) as ConsignaGuardada;
    const texto = textOf(next.texto).trim();
    if (!texto) throw refuse(422, 'Escriba la consigna.', { code: 'validation_error' });
    return { ...next, texto, categoria: Object.hasOwn(CATALOGO.consignas, next.categoria) ? next.categoria : 'otras' };
  };
  /** The general orders are read at every post. */
  const cuidarGenerales = (user: SignedIn, un_id: string | null): void => {
    if (un_id || seesAll(user)) return;
    throw refuse(403, 'Las consignas generales valen en todas las sedes: las cambia quien las tiene todas a cargo.', { code: 'forbidden' });
  };
  api.post('/estudios/consignas', write, ({ body, user }) => {
    // No unit in the body means a general order, which the next line allows only to those who see
    // every site.
    const un_id = textOf(body['un_id']) ? unidades.need(textOf(body['un_id']))._id : null;
    cuidarGenerales(user, un_id);
    return { item: consignas.add({ ...received({}, body), un_id }) };
  });
  api.put('/estudios/consignas/:id', write, ({ params, body, user }) => {
    const stored = consignas.need(params.id);
    cuidarGenerales(user, stored.un_id);
    // An order stays with the post, or with all of them, for which it was written.
    return { item: consignas.update(stored._id, { ...received(stored, body), un_id: stored.un_id }) };
  });
  api.delete('/estudios/consignas/:id', write, ({ params, user }) => {
    cuidarGenerales(user, consignas.need(params.id).un_id);
    consignas.remove(params.id);
  });

  api.post('/estudios/consignas/un/:unId/publicar', write, ({ params, user }) => {
    const { _id: un_id, nombre } = unidades.need(params.unId);
    const [generales, propias] = [de(null), de(un_id)];
    // The first version gets 1, and after version 4 comes 5. The name of the site is stored too,
    // so a later renaming does not alter what was published.
    const { numero } = versionesConsignas.add({
      un_id,
      numero: (versionesDe(un_id)[0]?.numero ?? 0) + 1,
      publicado_at: new Date().toISOString(),
      publicado_por: nombreDe(user),
      nota: `(${generales.length} generales y ${propias.length} del puesto)`,
      sitio: capitalizeUnitName(nombre),
      generales,
      propias,
    });
    return { numero };
  });
  api.get('/estudios/consignas/un/:unId/pdf', read, ({ params, query }) => {
    const versiones = versionesDe(unidades.need(params.unId)._id);
    // Without `version` the newest is taken. A number that was not published, a text that is no
    // number, or a post with no versions finds nothing and ends in 404.
    const wanted = query['version'] ? versiones.find(({ numero }) => numero === Number(query['version'])) : versiones[0];
    if (!wanted) throw refuse(404, 'Este puesto aún no tiene esa versión publicada.', { code: 'not_found' });
    return consignasPdf(wanted);
  });
}
