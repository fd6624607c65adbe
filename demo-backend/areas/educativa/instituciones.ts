/*
 * Serves the routes for schools and for linking units to them as campuses. A link is stored on the
 * unit alone, as its `institucion_id`, so a school's campus count and enrolment are worked out
 * from the units at each read. Both ways of saving a school run `merge`, then `check`, then `put`,
 * and answer with the completed record. Saving campuses takes the whole wanted list, works out the
 * difference, and changes units only once every check has passed.
 */
import { enVigor, InstitucionEducativa } from '@company/institucion-educativa';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, answerPicker, embed, ListOptions, merge, pick, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesSite } from '../../core/scope';

/** What everybody signed in may know of a school and of its campuses, for pickers. */
const PICKER_FIELDS = ['nombre', 'activo'];
/**
 * Worked out by `complete` at each read. Both saves hand them to `merge` as `fixed`, because a
 * client that sends back an item it was given sends these along.
 */
const COMPUTED = ['sedes_count', 'matricula_sedes', 'convenio_vigente'];
/**
 * Units are cut down to these before they go out, so figures such as `educativo` stay inside.
 */
const SEDE_FIELDS = ['nombre', 'ciudad_id', 'direccion', 'tipo', 'estado', 'institucion_id'];

export function institucionesRoutes({ api, auth, company, events }: Demo): void {
  const { instituciones, unidades, ciudades, reportesEducativos } = company;
  const references = { ciudad_id: ciudades };
  const options: ListOptions<InstitucionEducativa> = {
    search: ['nombre', 'codigo_dane', 'nit', 'rector.nombre'],
    references,
    sort: 'nombre',
  };
  const read = 'instituciones.read';

  // Walks through all units on each call, and `complete` calls it once per school. The comparison
  // goes through `idOf`, as it does wherever this module reads a unit's school.
  const sedesDe = (id: string): UnidadNegocio[] => unidades.filter(({ institucion_id }) => idOf(institucion_id) === id);
  // Builds a copy and leaves the stored school as it is. Three campuses with 300, no and 120
  // pupils give `sedes_count` 3 and `matricula_sedes` 420. A school without an agreement has none
  // in force.
  const complete = (institucion: InstitucionEducativa): InstitucionEducativa => {
    const sedes = sedesDe(institucion._id);
    return {
      ...institucion,
      sedes_count: sedes.length,
      matricula_sedes: sedes.reduce((sum, { educativo }) => sum + (educativo?.matricula ?? 0), 0),
      convenio_vigente: !!institucion.convenio && enVigor(institucion.convenio),
    };
  };
  const itemOf = (institucion: InstitucionEducativa) => ({ item: embed(complete(institucion), references) });

  api.get('/instituciones-educativas', 'signed in', ({ query, user }) => {
    // The raw records will do here, as none of the picker's fields is a computed one.
    if (!auth.allows(user, read)) return answerPicker(instituciones.all(), query, options, PICKER_FIELDS);
    // Completed before the query is applied, so that the computed fields are already there for it.
    return answerList(instituciones.all().map(complete), query, options);
  });
  api.get('/instituciones-educativas/kpis', read, () => {
    const todas = instituciones.all().map(complete);
    // A school counts as active unless `activo` is exactly false. `matricula_total` adds up what
    // the schools themselves state, not the pupils of their campuses. Linked units count whatever
    // their `tipo`, but unlinked ones only if they are `educativo`, so the two don't add up to the
    // number of units.
    return {
      kpis: {
        instituciones: todas.length,
        activas: todas.filter(({ activo }) => activo !== false).length,
        sedes_vinculadas: unidades.filter(({ institucion_id }) => !!idOf(institucion_id)).length,
        matricula_total: todas.reduce((sum, { matricula_total }) => sum + (matricula_total ?? 0), 0),
        convenios_vigentes: todas.filter(({ convenio_vigente }) => convenio_vigente).length,
        sedes_educativas_sin_vincular: unidades.filter(({ tipo, institucion_id }) => tipo === 'educativo' && !idOf(institucion_id)).length,
      },
    };
  });

  /** A school's code is its own. A code that was sent empty counts as one, too. */
  const check = (next: InstitucionEducativa): InstitucionEducativa => {
    if (!textOf(next.nombre).trim()) throw refuse(422, 'El nombre de la institución es obligatorio.', { code: 'validation_error' });
    // Leaving out the record's own id lets a school be saved again with the code it has.
    const taken = ({ _id, codigo_dane }: InstitucionEducativa): boolean => _id !== next._id && codigo_dane === next.codigo_dane;
    // Without the test for undefined, two schools that have no code would clash, as undefined
    // equals undefined.
    if (next.codigo_dane !== undefined && instituciones.find(taken)) {
      throw refuse(409, 'Ya hay una institución con ese código DANE.', { code: 'duplicate_key' });
    }
    return next;
  };
  api.post('/instituciones-educativas', 'instituciones.create', ({ body }) => {
    // The name starts out empty, so a body that brings none reaches `check` and ends in its 422.
    const fresh = { _id: newId(), created_at: new Date().toISOString(), nombre: '', activo: true };
    return itemOf(instituciones.put(check(merge<InstitucionEducativa>(fresh, body, { references, fixed: COMPUTED }))));
  });
  api.put('/instituciones-educativas/:id', 'instituciones.update', ({ params, body }) => {
    // The whole record comes: a code that isn't in it is gone.
    const stored = { ...instituciones.need(params.id) };
    // The spread above made a copy. Deleting from it leaves the record from `need` whole if
    // `check` then refuses.
    delete stored.codigo_dane;
    const next = check(merge(stored, body, { references, fixed: COMPUTED }));
    return itemOf(instituciones.put({ ...next, updated_at: new Date().toISOString() } as InstitucionEducativa));
  });
  api.delete('/instituciones-educativas/:id', 'instituciones.update', ({ params }) => {
    instituciones.need(params.id);
    // Both refusals come before `remove`: units and reports point to the school by id and would be
    // left pointing to nothing.
    if (sedesDe(params.id).length) throw refuse(409, 'La institución tiene sedes vinculadas. Primero hay que desvincularlas.');
    if (reportesEducativos.find(({ institucion_id }) => institucion_id === params.id)) {
      throw refuse(409, 'La institución tiene reportes de su comunidad y se conserva con ellos.');
    }
    instituciones.remove(params.id);
    return { ok: true };
  });

  const comoSede = (unidad: UnidadNegocio) => embed(pick(unidad, SEDE_FIELDS), references);
  // The query is empty, so nothing in the request narrows these lists beyond what the caller has
  // filtered.
  const porNombre = (list: readonly UnidadNegocio[]) => answerList(list, {}, { sort: 'nombre' });

  api.get('/instituciones-educativas/sedes-disponibles', read, ({ query }) => {
    // `todas=1` lifts the condition on `tipo` only; a unit must still be active and without a
    // school.
    const libres = unidades.filter(
      ({ estado, tipo, institucion_id }) =>
        estado === 'activa' && !idOf(institucion_id) && (query['todas'] === '1' || tipo === 'educativo'),
    );
    const { items, total } = porNombre(libres);
    return { items: items.map(comoSede), total };
  });
  // Units out of service, too: the next save links just what stands in this list.
  api.get('/instituciones-educativas/:id/sedes', 'signed in', ({ params, user }) => {
    const { items, total } = porNombre(sedesDe(instituciones.need(params.id)._id));
    // Whoever lacks the read permission gets no more than the names of the campuses.
    return { items: items.map((unidad) => (auth.allows(user, read) ? comoSede(unidad) : pick(unidad, ['nombre']))), total };
  });
  api.put('/instituciones-educativas/:id/sedes', 'instituciones.update', ({ params, body, user }) => {
    const { _id } = instituciones.need(params.id);
    // A missing list must not pass for an empty one, which would unlink every campus.
    if (!Array.isArray(body['un_ids'])) throw refuse(422, 'Faltan las sedes.', { code: 'validation_error' });
    // The set drops repeated ids, so a unit that was sent twice counts once in `total`.
    const wanted = [...new Set((body['un_ids'] as unknown[]).map(textOf))].map((id) => unidades.need(id));
    // A unit may be free or already belong to this school; any other owner stops the whole save.
    const taken = wanted.find(({ institucion_id }) => ![null, _id].includes(idOf(institucion_id)));
    if (taken) throw refuse(409, `${taken.nombre} ya es sede de otra institución.`, { code: 'conflict' });

    const nuevas = wanted.filter(({ institucion_id }) => !idOf(institucion_id));
    // With A and B linked and B and C wanted, C is new and A goes: total 2, one linked, one
    // unlinked. `includes` compares objects by identity, so this counts on `need` and `filter`
    // giving the same ones.
    const quitadas = sedesDe(_id).filter((sede) => !wanted.includes(sede));
    // Only units whose link changes must be within the user's sites. A campus they don't see may
    // stay in the list. This is the last check before the first update, so a refusal leaves
    // nothing half linked.
    const ajena = [...nuevas, ...quitadas].find((sede) => !seesSite(user, sede._id, company));
    if (ajena) throw refuse(403, `${ajena.nombre} no es de sus centros de costo.`, { code: 'forbidden' });
    for (const { _id: un } of nuevas) unidades.update(un, { institucion_id: _id });
    for (const { _id: un } of quitadas) unidades.update(un, { institucion_id: null });
    // Comes after both loops, so whoever hears of one unit finds all the links already in place.
    for (const { _id: un } of [...nuevas, ...quitadas]) events.emit('un:update', { _id: un });
    return { total: wanted.length, vinculadas: nuevas.length, desvinculadas: quitadas.length };
  });
}
