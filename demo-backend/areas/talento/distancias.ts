/*
 * Answers where active employees live and how far that is from their posts. Homes are stored apart
 * from employees, together with the address they were located for, and viviendaDe hands one out
 * only while that address still holds. Saving a location feeds the two distance lists, which leave
 * out people without a usable home; the list of locations keeps them, so that they can still be
 * placed.
 */
import { ciudadLabel } from '@company/catalogos';
import { Empleado } from '@company/empleado';
import { ubicacionDe } from '@company/unidad-negocio';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { UbicacionVivienda } from '@pages/talento/vivienda';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import { domicilioDe, ViviendaGuardada } from '../../company/talento';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';

interface Punto {
  lat?: number | null;
  lng?: number | null;
}

/**
 * Used when the request gives no usable max_km.
 */
const RADIO_KM = 10;

/** As the crow flies, in kilometres with one decimal. */
function kmEntre(uno: Punto, otro: Punto): number {
  // A missing coordinate counts as 0 degrees, so callers check that both places exist before they
  // measure.
  const rad = (degrees: number | null | undefined): number => ((degrees ?? 0) * Math.PI) / 180;
  const [lat1, lat2] = [rad(uno.lat), rad(otro.lat)];
  // The haversine formula. Two points on one meridian, one degree of latitude apart, come out as
  // 111.2 km.
  const half = Math.sin((lat2 - lat1) / 2) ** 2 + Math.cos(lat1) * Math.cos(lat2) * Math.sin((rad(otro.lng) - rad(uno.lng)) / 2) ** 2;
  // 6371 is the Earth's mean radius in kilometres; multiplying by ten before rounding and dividing
  // after keeps one decimal.
  return Math.round(2 * 6371 * Math.asin(Math.sqrt(half)) * 10) / 10;
}

/** Where people live and how far that is from the posts. */
export function distanciasRoutes({ api, company }: Demo): void {
  const { ciudades, empleados, unidades } = company;
  const viviendaDe = (empleado: Empleado): ViviendaGuardada | undefined => {
    const vivienda = company.viviendas.get(empleado._id);
    // When the employee's address has changed since, the stored point belongs to the old home and
    // is treated as absent. A record without a domicilio is taken as current.
    return (vivienda?.domicilio ?? domicilioDe(empleado)) === domicilioDe(empleado) ? vivienda : undefined;
  };
  const read = 'talento.read';

  const activos = (user: SignedIn): Empleado[] =>
    empleados.filter(({ _id, estado }) => estado === 'activo' && seesEmployee(user, _id, company));
  /** With the city: the same street is in every town. */
  const direccionDe = ({ direccion, ciudad_id, ciudad_texto }: Empleado): string =>
    direccion ? [direccion, ciudadLabel(ciudades.get(idOf(ciudad_id) ?? '')) || ciudad_texto].filter(Boolean).join(', ') : '';
  const base = (empleado: Empleado) => ({ nombre: nombrePropio(empleado), cargo: cargoDe(company, empleado) });

  api.get('/talento/ubicaciones', read, ({ user }) => {
    const items = activos(user).map((empleado): UbicacionVivienda => {
      // The empty object keeps people without a home in the list, with their coordinates
      // undefined.
      const { lat, lng, ubicada, precision, fuente } = viviendaDe(empleado) ?? {};
      const persona = { employee_id: empleado._id, nombre: nombrePropio(empleado), cedula: empleado.cedula };
      return { ...persona, direccion: direccionDe(empleado), lat, lng, ubicada, precision, fuente };
    });
    return { items: items.sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')) };
  });

  api.put('/talento/ubicaciones/:id', 'talento.update', ({ params, body, user }) => {
    const empleado = empleados.need(params.id);
    if (!seesEmployee(user, empleado._id, company)) throw notFound();
    const [lat, lng] = [Number(body['lat']), Number(body['lng'])];
    if (!Number.isFinite(lat) || !Number.isFinite(lng)) throw refuse(422, 'Las coordenadas no son válidas.', { code: 'validation_error' });
    const manual = body['fuente'] === 'manual';
    // A point found automatically may not replace one set by hand, while another manual one may.
    // Since this asks viviendaDe, the protection ends when the employee's address changes.
    if (!manual && viviendaDe(empleado)?.fuente === 'manual') {
      throw refuse(409, 'Alguien ya corrigió esta vivienda a mano.', { code: 'corrected_by_hand' });
    }
    // What the map calls the place is no address of the employee's.
    company.viviendas.put({
      _id: empleado._id,
      domicilio: domicilioDe(empleado),
      lat,
      lng,
      ...(manual ? { fuente: 'manual' } : { ubicada: textOf(body['direccion']), precision: textOf(body['precision']) }),
    });
  });

  api.get('/talento/distancias/puesto/:id', read, ({ params, query, user }) => {
    const unidad = unidades.need(params.id);
    const punto = ubicacionDe(unidad);
    if (!punto) throw refuse(409, 'El puesto todavía no tiene ubicación en el mapa.', { code: 'without_place' });
    // Compared with the rounded distance, so with the default of 10 a home at 10.04 km still
    // counts as 10 and is listed.
    const max = Number(query['max_km']) || RADIO_KM;
    const items = activos(user)
      .flatMap((empleado) => {
        const vivienda = viviendaDe(empleado);
        // Tells those who already work at this post from the others who live near it.
        const en_este = idOf(empleado.un_id) === unidad._id;
        return vivienda
          ? [{ ...base(empleado), direccion: direccionDe(empleado), km: kmEntre(punto, vivienda), celular: empleado.celular, en_este }]
          : [];
      })
      .filter(({ km }) => km <= max)
      .sort((a, b) => a.km - b.km);
    return { puesto: { nombre: capitalizeUnitName(unidad.nombre), direccion: unidad.direccion }, items };
  });

  api.get('/talento/distancias/asignados', read, ({ user }) => {
    // Only people with a post, a location for that post and a home can be measured; the empty
    // array drops the rest.
    const items = activos(user).flatMap((empleado) => {
      const unidad = unidades.get(idOf(empleado.un_id) ?? '');
      const [punto, vivienda] = [unidad && ubicacionDe(unidad), viviendaDe(empleado)];
      return unidad && punto && vivienda
        ? [{ ...base(empleado), puesto: capitalizeUnitName(unidad.nombre), km: kmEntre(punto, vivienda) }]
        : [];
    });
    // Farthest first, and the cut comes after sorting, so these are the hundred longest ways.
    return { items: items.sort((a, b) => b.km - a.km).slice(0, 100) };
  });
}
