/*
 * Works out when each weapon is due for maintenance and records what was done. Due dates are not
 * stored: every request derives them from the latest maintenance of each weapon and the one
 * interval kept here, so a new record or a new interval shows at once in the list and the figures.
 * A new maintenance is checked, gets its document, and is stored only then. Weapons follow the
 * same rule of sight as in the inventory.
 */
import { todayInColombia } from '@core/days/colombia';
import { instantOf } from '@core/days/days';
import { fullNameOf, idOf } from '@core/names/references';
import type { Arma } from '@pages/armamento/arma';
import { ESTADOS_ARMA_MANTENIMIENTO } from '@pages/armamento/mantenimiento';
import type { ArmaMantenimiento, MantenimientoPendiente } from '@pages/armamento/mantenimiento';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { embed, Fields, isRecord, only, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { generarActaMantenimiento } from './acta-pdf';
import { seesWeapon } from './inventario';

const DAY = 86_400_000;
const read = 'armamento.read';
const write = 'armamento.update';

/** The maintenance of every weapon that is still in use, and when its next one falls due. */
export function mantenimientosRoutes(demo: Demo): void {
  const { api, company, events } = demo;
  const { armas, mantenimientosArmas: mantenimientos, empleados, unidades } = company;
  const references = { un_id: only(unidades, ['nombre']) };
  // One interval for all weapons, held in memory only: it is back at 90 whenever these routes are
  // registered anew.
  let intervalo_dias = 90;

  const pendientes = (user: SignedIn): MantenimientoPendiente[] => {
    const ultimos = new Map<string, string>();
    // Keeps the latest date for each weapon, in whatever order the records come. The dates are
    // compared as text, which works for ISO instants in UTC, the form in which the route below
    // stores them.
    for (const { arma_id, fecha } of mantenimientos.all()) if (fecha > (ultimos.get(arma_id) ?? '')) ultimos.set(arma_id, fecha);
    const today = Date.parse(todayInColombia());
    const pendiente = (arma: Arma): MantenimientoPendiente => {
      const ultimo = ultimos.get(arma._id) ?? null;
      // One that never had any counts from the day on which it came.
      const proximo = Date.parse(ultimo ?? arma.created_at ?? '') + intervalo_dias * DAY;
      // Both ends are cut to the calendar day in Colombia, so the hour of the maintenance doesn't
      // matter: done today at any time with an interval of 90, it leaves 90 days. Overdue weapons
      // get a negative number and are rojo like all up to 7; 8 to 15 is amarillo, and verde starts
      // at 16.
      const dias_restantes = Math.round((Date.parse(todayInColombia(proximo)) - today) / DAY);
      // Without a known unit the weapon is described by the armerillo of its cost centre.
      const un = unidades.get(idOf(arma.ubicacion_un_id) ?? '');
      return {
        arma_id: arma._id,
        clase: arma.clase,
        marca: arma.marca,
        serie: arma.serie,
        calibre: arma.calibre,
        ...(un ? { un: { nombre: un.nombre } } : { ubicacion_texto: `Armerillo · ${arma.ubicacion_centro_costo ?? ''}` }),
        ultimo_mantenimiento: ultimo,
        proximo_mantenimiento: new Date(proximo).toISOString(),
        dias_restantes,
        nivel: dias_restantes <= 7 ? 'rojo' : dias_restantes <= 15 ? 'amarillo' : 'verde',
      };
    };
    // Retired weapons need no more maintenance and drop out; the most overdue come first.
    return armas
      .filter((arma) => arma.estado !== 'baja' && seesWeapon(user, arma))
      .map(pendiente)
      .sort((a, b) => a.dias_restantes - b.dias_restantes);
  };
  const needWeapon = (id: string, user: SignedIn): Arma => {
    const arma = armas.need(id);
    if (!seesWeapon(user, arma)) throw notFound();
    return arma;
  };

  api.get('/arma-mantenimientos/pendientes', read, ({ query, user }) => {
    // Without a level all are listed; the total counts what is left after the filter.
    const items = pendientes(user).filter(({ nivel }) => !query['nivel'] || nivel === query['nivel']);
    return { items, total: items.length, intervalo_dias };
  });
  api.get('/arma-mantenimientos/kpis', read, ({ user }) => {
    // Counts the levels of the same list, so the figures can't drift from it; verde is not
    // reported.
    const niveles = pendientes(user).map(({ nivel }) => nivel);
    const count = (wanted: string): number => niveles.filter((nivel) => nivel === wanted).length;
    return { rojo: count('rojo'), amarillo: count('amarillo'), intervalo_dias };
  });
  api.get('/arma-mantenimientos/intervalo', read, () => ({ intervalo_dias }));
  api.put('/arma-mantenimientos/intervalo', write, ({ body }) => {
    // Text such as "30" is accepted as a number. A missing or unreadable value becomes NaN, which
    // the whole-number test refuses.
    const dias = Number(body['intervalo_dias']);
    if (!Number.isInteger(dias) || dias < 1 || dias > 3650)
      throw refuse(422, 'El intervalo va de 1 a 3650 días.', { code: 'validation_error' });
    intervalo_dias = dias;
    // A new interval can shift the level of every weapon, so the counts have to be fetched again.
    events.emit('armas:mantenimiento_changed');
    return { intervalo_dias };
  });
  api.get('/arma-mantenimientos/arma/:id', read, ({ params, user }) => {
    const { _id } = needWeapon(params.id, user);
    // The newest come first, again by comparing ISO text.
    const items = mantenimientos.filter(({ arma_id }) => arma_id === _id).sort((a, b) => b.fecha.localeCompare(a.fecha));
    return { items: items.map((hecho) => embed(hecho, references)), total: items.length };
  });

  api.post('/arma-mantenimientos', write, async ({ body, user }) => {
    // The weapon is looked up before the data are checked, so one out of sight gives a 404 even
    // when other fields are missing.
    const arma = needWeapon(textOf(body['arma_id']), user);
    const fecha = instantOf(body['fecha']);
    const quien = empleados.get(textOf(body['realizado_por_employee_id']));
    // Only a value from the list is taken over; anything else leaves it undefined and is refused
    // below.
    const estado_arma = ESTADOS_ARMA_MANTENIMIENTO.find((estado) => estado === body['estado_arma']);
    // Compares days and not instants: a later hour of today still passes, tomorrow does not, and a
    // date that can't be read fails.
    const isPast = !!fecha && todayInColombia(fecha.getTime()) <= todayInColombia();
    if (!quien || !estado_arma || !isPast) throw refuse(422, 'Faltan datos del mantenimiento.', { code: 'validation_error' });
    // The name and the unit are copied as they are now, so the record still tells who did it and
    // where the weapon was after either changes. Rounds sent as text become null, while a 0 is
    // kept.
    const hecho: ArmaMantenimiento = {
      ...textos(body),
      ...listas(body),
      _id: newId(),
      arma_id: arma._id,
      fecha: fecha.toISOString(),
      municion_cantidad: typeof body['municion_cantidad'] === 'number' ? body['municion_cantidad'] : null,
      estado_arma,
      realizado_por_employee_id: quien._id,
      realizado_por_nombre: fullNameOf(quien),
      un_id: idOf(arma.ubicacion_un_id),
      origen: 'consola',
    };
    // The document comes first: if making it fails, neither a record nor an event is left behind.
    const acta_url = await generarActaMantenimiento(demo, hecho);
    const item = mantenimientos.put({ ...hecho, acta_url });
    events.emit('armas:mantenimiento_changed');
    return { item: embed(item, references), acta_url };
  });
  api.post('/arma-mantenimientos/:id/generar-acta', write, async ({ params, user }) => {
    // The maintenance leads to its weapon, and the weapon decides whether the user may touch it.
    needWeapon(mantenimientos.need(params.id).arma_id, user);
    const acta_url = await generarActaMantenimiento(demo, mantenimientos.need(params.id));
    // Only the link to the document changes; no due date depends on it, so no event is emitted.
    return { item: embed(mantenimientos.update(params.id, { acta_url }), references), acta_url };
  });
}

const textos = (body: Fields): Pick<ArmaMantenimiento, 'lugar' | 'salvoconducto' | 'observaciones'> => ({
  lugar: textOf(body['lugar']),
  salvoconducto: textOf(body['salvoconducto']),
  observaciones: textOf(body['observaciones']),
});

/** Photos and people as they were sent, as far as they are records. */
function listas(body: Fields): Partial<ArmaMantenimiento> {
  // A field that is missing or not a list becomes an empty one, and entries that are not records
  // are dropped: of a text and a record, only the record stays.
  const fields = ['fotos', 'partes_imagenes', 'improntas', 'salvoconducto_imagenes', 'presentes'];
  return Object.fromEntries(fields.map((field) => [field, Array.isArray(body[field]) ? body[field].filter(isRecord) : []]));
}
