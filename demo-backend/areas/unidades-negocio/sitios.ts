/*
 * Serves the sites: lists, pickers, figures, search by distance, the single site, and the writes
 * on it. Full reads pass through one step that works out the present team and the state of the
 * security study without storing either, and then embed the references. Creating and changing
 * build the next record, check that the person may keep it, store it, file the changes in the
 * history, emit an event and read the site back. Disabling and reactivating are ordinary updates
 * of the state, while a note on an item is stored directly and files nothing in that history.
 */
import { estudioVigente, ubicacionDe, UnidadNegocio } from '@company/unidad-negocio';
import { monthInColombia } from '@core/days/colombia';
import { alphabetically } from '@core/names/alphabet';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { TipoEventoUn } from '@pages/unidades-negocio/actividad-un';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { answerList, answerPicker, embed, ListOptions, only, pick, References, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesAll, seesCentreCalled } from '../../core/scope';
import { generarPuesto } from '../programacion/plan';
import { cambiosDe, EQUIPO, recibir } from './recibir';

/** What everybody signed in may know of every site, for pickers. */
const PICKER_FIELDS = ['nombre', 'codigo', 'ciudad_id', 'ciudad_centro_trabajo', 'estado'];

const [read, write] = ['un.read', 'un.update'] as const;

export const nombreDe = ({ employee }: SignedIn): string => capitalizePersonName(`${employee.nombres} ${employee.apellidos}`);

/** Metres between two places, as the crow flies. */
function distance(one: { lat: number; lng: number }, other: { lat: number; lng: number }): number {
  // Takes the ground as flat, with 111,320 metres to a degree; a degree of longitude shrinks with
  // the cosine of the latitude. At latitude 3.4, 0.1 degrees east come to about 11,112 metres.
  // This suits places near each other, not far apart.
  const north = (other.lat - one.lat) * 111_320;
  const east = (other.lng - one.lng) * 111_320 * Math.cos((one.lat * Math.PI) / 180);
  return Math.hypot(north, east);
}

export function sitiosRoutes({ api, auth, company, events }: Demo): void {
  const { unidades, ciudades, tiposUnidad, tiposIntendencia, instituciones, empleados, cambiosUn } = company;
  /* Never the whole employee: name, document and picture. */
  const personas = only(empleados, ['nombres', 'apellidos', 'cedula', 'foto_url']);
  // Lists embed only the city and the type, so people stay identifiers there; the single site
  // embeds people and items as well.
  const inLists: References = { ciudad_id: ciudades, tipo_id: tiposUnidad };
  const inOne: References = {
    ...inLists,
    institucion_id: instituciones,
    supervisores: personas,
    ronderos: personas,
    porteros: personas,
    'intendencia.tipo_id': tiposIntendencia,
    'intendencia.entregado_por_employee_id': personas,
  };
  const options: ListOptions<UnidadNegocio> = {
    search: ['nombre', 'codigo', 'direccion', 'unidad_costos', 'ciudad_centro_trabajo', 'ciudad_texto_legacy'],
    filters: {
      // Any value but "true" asks for the sites that are not active.
      activa: ({ estado }, wanted) => (estado === 'activa') === (wanted === 'true'),
      // One city, matched whole.
      ciudad_centro_trabajo: ({ ciudad_centro_trabajo }, wanted) => ciudad_centro_trabajo === wanted,
    },
    references: inLists,
    sort: 'nombre',
  };

  /** Whoever has left the company works at no site. */
  const trabaja = (persona: unknown): boolean => (empleados.get(idOf(persona) ?? '')?.estado ?? 'inactivo') !== 'inactivo';
  /** With its team of today, and whether it needs a new study: the last one tells. */
  const complete = (unidad: UnidadNegocio): UnidadNegocio => {
    // Only lists that the site has are filtered and put back, so a missing list stays missing and
    // doesn't turn into an empty one.
    const equipo = Object.fromEntries(EQUIPO.flatMap((lista) => (unidad[lista] ? [[lista, unidad[lista].filter(trabaja)]] : [])));
    const dated = (unidad.estudios_seguridad ?? []).filter(({ fecha }) => fecha);
    // Studies without a date don't count. With none dated the state is null, with at least one in
    // force it is "vigente", and otherwise "vencido": one expired and one in force give "vigente".
    const estado = dated.length ? (dated.some((estudio) => estudioVigente(estudio)) ? 'vigente' : 'vencido') : null;
    return { ...unidad, ...equipo, estudio_seguridad_estado: estado };
  };
  // The writes below answer through this too, so they return what is stored by then, with its
  // references embedded.
  const itemOf = (id: string): { item: UnidadNegocio } => ({ item: embed(complete(unidades.need(id)), inOne) });

  /** Whoever bills for some cost centres chooses among their sites. */
  const facturables = (user: SignedIn): UnidadNegocio[] =>
    unidades.filter(
      ({ ciudad_centro_trabajo }) => !auth.allows(user, 'facturacion.read') || seesCentreCalled(user, ciudad_centro_trabajo, company),
    );

  // The two paths differ in whom they serve. "/un" gives whole sites to those who may read them
  // and the picker fields of every site to the others; "/unidades-negocio" gives picker fields to
  // everybody, and to those who bill only the sites of their own centres.
  for (const path of ['/un', '/unidades-negocio']) {
    api.get(path, 'signed in', ({ query, user }) => {
      const whole = path === '/un' && auth.allows(user, read);
      return whole
        ? answerList(unidades.all().map(complete), query, options)
        : answerPicker(path === '/un' ? unidades.all() : facturables(user), query, options, PICKER_FIELDS, ['activa']);
    });
  }

  api.get('/un/kpis', read, () => {
    const activas = unidades.filter(({ estado }) => estado === 'activa').length;
    // The disabled are whatever is left over, so a site in any state but "activa" counts among
    // them.
    return { total: unidades.size, activas, deshabilitadas: unidades.size - activas };
  });
  api.get('/un/ciudades-centro-trabajo', read, () => {
    // A site without a city adds an empty list, which flatMap drops; the set then leaves each city
    // once.
    const items = [...new Set(unidades.all().flatMap(({ ciudad_centro_trabajo }) => ciudad_centro_trabajo || []))].sort(alphabetically);
    return { items, total: items.length };
  });
  api.get('/un/search/near', read, ({ query }) => {
    // A missing or unreadable coordinate becomes NaN. No distance then passes the comparison
    // below, and the answer is an empty list.
    const from = { lat: Number(query['lat']), lng: Number(query['lng']) };
    // Sites without a place are left out before measuring. The limit is in metres, and a missing,
    // zero or unreadable "max" means 5000.
    const near = unidades
      .all()
      .flatMap((unidad) => {
        const place = ubicacionDe(unidad);
        return place ? [{ unidad, metres: distance(from, place) }] : [];
      })
      .filter(({ metres }) => metres <= (Number(query['max']) || 5000))
      .sort((a, b) => a.metres - b.metres);
    return { items: near.map(({ unidad }) => embed(complete(unidad), inLists)), total: near.length };
  });

  api.get('/un/:id', 'signed in', ({ params, user }) => {
    const { item } = itemOf(params.id);
    // Without the permission to read sites, only the picker fields of the finished item go out.
    return { item: auth.allows(user, read) ? item : pick(item, PICKER_FIELDS) };
  });

  // The last step of creating and changing. Each change becomes a line of the history under its
  // own kind; with no changes nothing is filed, but the event still goes out.
  const told = (user: SignedIn, id: string, what: 'insert' | 'update', cambios: readonly [TipoEventoUn, string][]) => {
    for (const [tipo, descripcion] of cambios) {
      cambiosUn.add({ un_id: id, tipo, descripcion, actor_nombre: nombreDe(user), created_at: new Date().toISOString() });
    }
    events.emit(`un:${what}`, { _id: id });
    return itemOf(id);
  };

  /** Nobody stores a site where he or she couldn't change it afterwards. */
  const suya = (user: SignedIn, next: UnidadNegocio): UnidadNegocio => {
    // Looks at the city that the site would have after the change, so it has to run on the
    // finished record and before that is stored.
    if (seesAll(user) || seesCentreCalled(user, next.ciudad_centro_trabajo, company)) return next;
    throw refuse(403, 'La ciudad de operación tiene que ser uno de sus centros de costo.', { code: 'forbidden' });
  };

  api.post('/un', 'un.create', ({ body, user }) => {
    const _id = newId();
    // Stands where an update has the stored site, so that creating and changing go through the
    // same reading of the body.
    const fresh = { _id, created_at: new Date().toISOString(), nombre: '', estado: 'activa' } as const;
    unidades.put(suya(user, recibir(company, fresh, body, nombreDe(user))));
    return told(user, _id, 'insert', [['creada', 'Se creó la unidad.']]);
  });

  const update = (user: SignedIn, id: string, body: Readonly<Record<string, unknown>>) => {
    // Kept from before the write: both the change of state and the lines of the history come from
    // comparing it with the next record.
    const stored = unidades.need(id);
    // Reading the body and checking the centre happen while the argument is built, so a refusal
    // leaves the stored site as it was.
    const next = unidades.put({
      ...suya(user, recibir(company, stored, body, nombreDe(user))),
      updated_at: new Date().toISOString(),
    } as UnidadNegocio);
    // Its guards are planned as long as it is in service.
    if (stored.estado !== next.estado && company.puestosProgramados.get(id)) generarPuesto(company, id, monthInColombia());
    return told(user, id, 'update', cambiosDe(company, stored, next));
  };
  api.put('/un/:id', write, ({ params, body, user }) => update(user, params.id, body));
  // A point that wasn't sent is left out, so that drawing an area alone doesn't touch it; the area
  // is passed on in any case.
  api.post('/un/:id/geofence', write, ({ params, body: { gps_punto, gps_coordenadas }, user }) =>
    update(user, params.id, { ...(gps_punto ? { gps_punto } : {}), gps_coordenadas }),
  );

  // Goes through the common update, so the check of the centre, the planning of guards, the
  // history and the event apply here as well.
  const setEstado = (user: SignedIn, id: string, estado: UnidadNegocio['estado']) => update(user, id, { estado });
  api.delete('/un/:id', 'un.delete', ({ params, user }) => setEstado(user, params.id, 'deshabilitada'));
  api.post('/un/:id/reactivar', write, ({ params, user }) => setEstado(user, params.id, 'activa'));

  api.post('/un/:id/intendencia/:sid/observaciones', write, ({ params, body, user }) => {
    const { intendencia = [] } = unidades.need(params.id);
    const elemento = intendencia.find(({ _id }) => _id === params.sid);
    if (!elemento) throw notFound();
    const texto = textOf(body['texto']).trim();
    // Measured after trimming, so "ab " has two characters and is refused.
    if (texto.length < 3 || texto.length > 2000) {
      throw refuse(422, 'La anotación va de 3 a 2000 caracteres.', { code: 'validation_error' });
    }
    // The note keeps the state of the item at this moment, which later changes of the item don't
    // alter; an item without a state counts as "bueno".
    const { estado: estado_en_ese_momento = 'bueno', observaciones = [] } = elemento;
    const nota = { _id: newId(), texto, autor_nombre: nombreDe(user), fecha: new Date().toISOString(), estado_en_ese_momento };
    const noted = { ...elemento, observaciones: [...observaciones, nota] };
    // Only the item found above is exchanged, by identity, so the others and their order stay the
    // same.
    unidades.update(params.id, { intendencia: intendencia.map((one) => (one === elemento ? noted : one)) });
    return { item: itemOf(params.id).item.intendencia?.find(({ _id }) => _id === params.sid) };
  });
}
