/*
 * Checks the pure functions behind the risk map and the balloons built from their data, without a
 * component or a server. Small factories make sites and events on one shared point, and a common
 * data set is counted first whole and then for schools only. The balloon test reads the text of
 * the direct children, so it also fixes the order of the lines.
 */
import { globoEvento, globoSede } from './globos';
import { encuadre, EventoRiesgo, SedeRiesgo, tipoLabel, vistaDe } from './riesgo';

const en = { lng: -76.5, lat: 3.4 };
/**
 * The name is the id in capitals, so an empty id also gives a site without a name.
 */
const sede = (_id: string, more: Partial<SedeRiesgo> = {}): SedeRiesgo => ({
  _id,
  nombre: _id.toUpperCase(),
  municipio: 'CALI',
  ...en,
  ...more,
});
const evento = (fuente: string, un_id: string | null, more: Partial<EventoRiesgo> = {}): EventoRiesgo => ({
  fuente,
  un_id,
  ...en,
  ...more,
});

/**
 * "colegio" is a school by its type, whatever the case of the letters; "campus" is one by its
 * `institucion_id`, although its type says otherwise; "bodega" is neither. One event has an
 * unknown source and one has no site.
 */
const DATOS = {
  sedes: [sede('colegio', { tipo: 'EDUCATIVO' }), sede('campus', { tipo: 'oficial', institucion_id: 'i1', municipio: '' }), sede('bodega')],
  items: [evento('sos', 'colegio', { origen_gps: 'sede' }), evento('novedades', 'bodega'), evento('dron', 'bodega'), evento('sos', null)],
  concentraciones: [
    { un_id: 'bodega', eventos: 2 },
    { un_id: 'colegio', eventos: 1 },
  ],
};

it('shrinks everything to the schools, and brings it back', () => {
  const todo = vistaDe(DATOS, false);
  // One town, because CALI occurs twice and the empty one of "campus" isn't counted. One event is
  // marked as standing at its site.
  expect([todo.eventos.length, todo.sedes.length, todo.concentraciones.length, todo.municipios, todo.ubicados]).toEqual([4, 3, 2, 1, 1]);
  // What the console doesn't know counts among the events, and under no source.
  expect(todo.porFuente).toEqual({ incidencias: 0, novedades: 1, sos: 2 });
  // Both events of "bodega" drop out, and so does the one without a site, which leaves one of
  // four.
  const escuelas = vistaDe(DATOS, true);
  expect(escuelas.sedes.map(({ _id }) => _id)).toEqual(['colegio', 'campus']);
  expect([escuelas.eventos.length, escuelas.concentraciones, escuelas.porSede.get('colegio')]).toEqual([
    1,
    [{ un_id: 'colegio', eventos: 1 }],
    1,
  ]);
  expect(vistaDe({}, true)).toMatchObject({ eventos: [], sedes: [], municipios: 0 });
});

it('frames the events, else the sites, and of schools both', () => {
  const vista = vistaDe(DATOS, false);
  // Four events alone, then three sites plus four events, then the three sites because no events
  // are left.
  expect([encuadre(vista, false).length, encuadre(vista, true).length, encuadre({ ...vista, eventos: [] }, false).length]).toEqual([
    4, 7, 3,
  ]);
  // Only a first letter from a to z is raised, so "área" keeps its small initial.
  expect(['centro_comercial', 'área_social'].map(tipoLabel)).toEqual(['Centro comercial', 'área social']);
});

it('tells in its balloons what people typed, as text', () => {
  const lines = (element: HTMLElement): string[] => Array.from(element.children, ({ textContent }) => textContent);
  const cerrada = sede('x', { nombre: '<img src=x>', departamento: 'VALLE DEL CAUCA', tipo: 'zona_franca', estado: 'deshabilitada' });
  const globo = globoSede(cerrada, 1);
  expect(globo.querySelector('img')).toBeNull();
  // The slice skips badge and title; the place comes third.
  expect(lines(globo).slice(2)).toEqual([
    'Cali — Valle del Cauca',
    'Tipo de sede: Zona franca',
    'En este período: 1 evento',
    'Esta sede está deshabilitada: ya no se cuida.',
  ]);
  expect(lines(globoSede(sede('', { tipo: 'educativo' }), 0)).slice(0, 2)).toEqual(['Sede educativa', 'Sin título']);
  // An unknown source lends its own name to the badge, and a missing type gives "Evento". At 15:00
  // UTC the day is the same throughout the Americas and Europe, so the expected date holds in
  // those time zones.
  expect(lines(globoEvento(evento('dron', 'b', { un_nombre: 'CR SAMANES', fecha: '2026-12-05T15:00:00Z', origen_gps: 'sede' })))).toEqual([
    'dron',
    'Evento',
    'CR Samanes · 5/12/2026',
    'Ubicado en el punto de la sede: el dispositivo no capturó coordenadas.',
  ]);
});
