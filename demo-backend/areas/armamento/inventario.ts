/*
 * Keeps the inventory of weapons and answers the /armas routes. A new or edited weapon is merged
 * with what was sent, then goes through checked, which completes or refuses it, and through
 * stored, which saves it and emits the events; retiring skips checked. Lists, figures and filters
 * judge a permit by one function, so their counts agree, and all but the serial check are limited
 * to the cost centres the user sees. Deliveries and returns go through entregar and recibir, which
 * update weapons directly and emit nothing.
 */
import { idOf, labelOf } from '@core/names/references';
import { vencimientoEstado } from '@pages/armamento/arma';
import type { Arma, ArmaKpis } from '@pages/armamento/arma';
import type { ArmaEnInventario } from '../../company/armamento';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { answerList, embed, Fields, ListOptions, merge, only, References, textOf } from '../../core/records';
import { forbidden, notFound, refuse } from '../../core/refusal';
import { seesCentre } from '../../core/scope';

/** Actas move a weapon in and out; who edits it can't. */
const ELSEWHERE = ['estado', 'entrega_id', 'adjuntos_permiso'];
/**
 * Ignores case but not blanks; those are cut off in checked before a serial is stored.
 */
const mismaSerie = (one: string, other: string): boolean => one.toUpperCase() === other.toUpperCase();

const REQUIRED = ['clase', 'marca', 'serie', 'ubicacion_centro_costo_id'] as const;

/**
 * Goes by the weapon's cost centre and not by its site, so a weapon that is out at a unit stays in
 * sight of the same people.
 */
export const seesWeapon = (user: SignedIn, arma: Arma): boolean => seesCentre(user, arma.ubicacion_centro_costo_id);

/** A retired weapon's permit is nobody's worry any more. */
const permiso = (arma: Arma): string => (arma.estado === 'baja' ? 'baja' : vencimientoEstado(arma.vencimiento));

/**
 * These overlap: a weapon about to expire is por_vencer and also ok, since ok leaves out only the
 * retired and the expired.
 */
const CALCULADOS: Readonly<Record<string, (arma: Arma) => boolean>> = {
  ok: (arma) => !['baja', 'crit'].includes(permiso(arma)),
  por_vencer: (arma) => permiso(arma) === 'warn',
  vencida: (arma) => permiso(arma) === 'crit',
  baja: ({ estado }) => estado === 'baja',
};
/**
 * Only 'true' switches a flag on; vencidas=false filters nothing and does not ask for the
 * opposite.
 */
const when =
  (test: (arma: Arma) => boolean) =>
  (arma: Arma, wanted: string): boolean =>
    wanted !== 'true' || test(arma);

const referencesOf = ({ centrosCosto, unidades }: Company): References => ({
  ubicacion_centro_costo_id: only(centrosCosto, ['label']),
  ubicacion_un_id: only(unidades, ['nombre']),
});

/** Each weapon with its permit and its place, for those who administer its cost centre. */
export function inventarioRoutes({ api, company, events }: Demo): void {
  const { armas, centrosCosto } = company;
  const references = referencesOf(company);
  const options: ListOptions<ArmaEnInventario> = {
    references,
    search: ['serie', 'marca', 'calibre', 'numero_permiso', 'ubicacion_centro_costo', 'ubicacion_un_id.nombre'],
    sort: '-created_at',
    filters: {
      vencidas: when((arma) => permiso(arma) === 'crit'),
      por_vencer: when((arma) => permiso(arma) === 'warn'),
      estado_ne_baja: when(({ estado }) => estado !== 'baja'),
      no_vencidas: when((arma) => permiso(arma) !== 'crit'),
      // An unknown value lets every weapon through instead of hiding them all.
      estado_calc: (arma, wanted) => CALCULADOS[wanted]?.(arma) ?? true,
    },
  };

  const need = (id: string, user: SignedIn): ArmaEnInventario => {
    const arma = armas.need(id);
    // Out of the user's sight counts as not found, not as forbidden.
    if (!seesWeapon(user, arma)) throw notFound();
    return arma;
  };
  /** Each event once, and those about counts only where a count changed. */
  const stored = (next: ArmaEnInventario, before?: ArmaEnInventario): { item: Arma } => {
    const arma = armas.put(next);
    events.emit('armamento:arma_actualizada', { _id: arma._id });
    if (!before || permiso(before) !== permiso(arma)) events.emit('armas:vencimiento_changed');
    // A new weapon has no earlier state, so this is emitted for it too. Retiring one with an
    // expired permit emits both: its permit goes from crit to baja, and its state changes.
    if (before?.estado !== arma.estado) events.emit('armas:mantenimiento_changed');
    return { item: embed(arma, references) };
  };

  /** As it may be stored, or a refusal. */
  const checked = (sent: ArmaEnInventario, user: SignedIn, before?: ArmaEnInventario): ArmaEnInventario => {
    // A blank more would make a second weapon of the same one, and nobody would find it by its number.
    const next = { ...sent, serie: textOf(sent.serie).trim() };
    // All missing fields are gathered first, so one refusal names them together.
    const missing = REQUIRED.filter((field) => !textOf(next[field]));
    if (missing.length) {
      const detail = Object.fromEntries(missing.map((field) => [field, 'Es obligatorio.']));
      throw refuse(422, 'Faltan datos obligatorios.', { code: 'validation_error', detail });
    }
    // Nobody stores one out of his own sight.
    if (!seesWeapon(user, next)) throw forbidden();
    // The weapon itself is left out, or it could not be saved under its own serial. All others
    // count, including retired ones and those this user can't see.
    if (armas.find((other) => other._id !== next._id && mismaSerie(other.serie, next.serie))) {
      throw refuse(409, 'Ya existe un arma con esa serie.', { code: 'duplicate_serie' });
    }
    // The label is copied next to the reference because the search looks through that text; for an
    // unknown centre the text stays as it was.
    const centro = centrosCosto.get(idOf(next.ubicacion_centro_costo_id) ?? '');
    // What is set below the spread overrides what was sent: a unit is kept only for the place
    // 'un', and a weapon that needs no permit loses its number and its date.
    const arma: ArmaEnInventario = {
      ...next,
      ubicacion_centro_costo: centro ? labelOf(centro) : next.ubicacion_centro_costo,
      ubicacion_un_id: next.ubicacion_tipo === 'un' ? next.ubicacion_un_id : null,
      ...(next.tipo_permiso === 'no_aplica' && { numero_permiso: null, vencimiento: null }),
      updated_at: new Date().toISOString(),
    };
    // Compares the completed record and not the one sent, so a unit left over beside 'armerillo'
    // is already gone. Both units go through idOf, as either may be an id or a record.
    const moved = before && (before.ubicacion_tipo !== arma.ubicacion_tipo || idOf(before.ubicacion_un_id) !== idOf(arma.ubicacion_un_id));
    // Only a delivery pins the place; a weapon without entrega_id may be moved by hand.
    if (before?.entrega_id && moved) {
      throw refuse(409, 'El arma está entregada: su ubicación cambia con el acta.', { code: 'arma_entregada' });
    }
    return arma;
  };

  api.get('/armas', 'armamento.read', ({ query, user }) =>
    answerList(
      armas.filter((arma) => seesWeapon(user, arma)),
      query,
      options,
    ),
  );
  api.get('/armas/kpis', 'armamento.read', ({ user }): ArmaKpis => {
    const visible = armas.filter((arma) => seesWeapon(user, arma));
    // The total includes retired weapons, while the two permit counts leave them out through
    // permiso.
    const count = (test: (arma: Arma) => boolean): number => visible.filter(test).length;
    return {
      total: visible.length,
      disponibles: count(({ estado }) => estado === 'disponible'),
      asignadas: count(({ estado }) => estado === 'asignada'),
      por_vencer_60d: count((arma) => permiso(arma) === 'warn'),
      vencidas: count((arma) => permiso(arma) === 'crit'),
    };
  });
  // Whoever visits a post reads the number off the weapon there, wherever it belongs.
  api.get('/armas/validar/:serie', 'signed in', ({ params }) => {
    const arma = armas.find(({ serie }) => mismaSerie(serie, params.serie));
    if (!arma) throw notFound();
    return { arma: embed(arma, references) };
  });
  api.get('/armas/:id', 'armamento.read', ({ params, user }) => ({ item: embed(need(params.id, user), references) }));

  api.post('/armas', 'armamento.create', ({ body, user }) => {
    const fresh: Fields = { tipo_permiso: 'no_aplica', ubicacion_tipo: 'armerillo', fotos: [], archivos: [], adjuntos_permiso: [] };
    const sent = merge(fresh, body, { references, fixed: ELSEWHERE }) as unknown as Omit<ArmaEnInventario, '_id'>;
    // State, id and creation time come after the spread, so the request can't choose them.
    return stored(checked({ ...sent, estado: 'disponible', _id: newId(), created_at: new Date().toISOString() }, user));
  });
  api.put('/armas/:id', 'armamento.update', ({ params, body, user }) => {
    const before = need(params.id, user);
    // The earlier record serves twice: to notice a move, and to see which counts have changed.
    return stored(checked(merge(before, body, { references, fixed: ELSEWHERE }), user, before), before);
  });
  api.delete('/armas/:id', 'armamento.delete', ({ params, user }) => {
    const before = need(params.id, user);
    // The record stays, with its place and its entrega_id, so a delivery that is still open can
    // bring it back later.
    return stored({ ...before, estado: 'baja', updated_at: new Date().toISOString() }, before);
  });
}

/** Puts weapons out under a delivery, at its site; a retired one stays retired. */
export function entregar({ armas }: Company, ids: readonly string[], entrega_id: string, un_id: string): void {
  // Whether a weapon is free is not asked here; the caller has to settle that first.
  for (const id of ids) {
    const estado = armas.need(id).estado === 'baja' ? 'baja' : 'asignada';
    armas.update(id, { estado, ubicacion_tipo: 'un', ubicacion_un_id: un_id, entrega_id });
  }
}

/** Brings back those that are still out under this delivery; a retired one stays retired. */
export function recibir({ armas }: Company, ids: readonly string[], entrega_id: string): void {
  for (const id of ids) {
    const arma = armas.get(id);
    // Passes over weapons that are gone, already back or out under another acta. If one returned
    // from delivery A went out again under B, undoing A leaves it with B. Calling this twice
    // changes nothing more.
    if (arma?.entrega_id !== entrega_id) continue;
    const estado = arma.estado === 'baja' ? 'baja' : 'disponible';
    armas.update(id, { estado, ubicacion_tipo: 'armerillo', ubicacion_un_id: null, entrega_id: null });
  }
}
