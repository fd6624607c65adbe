/*
 * Checks the bounds of a period on their own, then the map's events against a running demo with 60
 * employees. The demo is started once and shared by the tests, which only read from it, through a
 * caller who holds just the right to read sites.
 */
import type { EventoRiesgo, MapaRiesgo } from '@pages/mapa-riesgo/riesgo';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { periodo } from './area';

it('takes the days of a period whole, as Colombia counts them', () => {
  // Both bounds lie within a Colombian day, 10:00 on the first and 00:00 on the second, yet the
  // whole of both days must count. The instants tested sit one second before and exactly at each
  // edge.
  const inPeriod = periodo({ desde: '2026-12-01T15:00:00Z', hasta: '2026-12-02T05:00:00Z' });
  expect(['2026-12-01T04:59:59Z', '2026-12-01T05:00:00Z', '2026-12-03T04:59:59Z', '2026-12-03T05:00:00Z'].map(inPeriod)).toEqual([
    false,
    true,
    true,
    false,
  ]);
});

describe('the events on the map', () => {
  let demo: RunningDemo;
  let staff: Caller;
  beforeAll(async () => {
    demo = await startDemo({ employees: 60 });
    staff = callerFor(demo, ['un.read']);
  });
  afterAll(() => demo.close());
  const read = async (query = ''): Promise<MapaRiesgo> => (await staff.get(`/mapa-riesgo/eventos${query}`)).body;

  it('are all there, and each site with some is counted', async () => {
    const { items, sedes, concentraciones } = await read();
    const conSede = items.filter(({ un_nombre }) => un_nombre);
    // Events without a site name belong to no count, so they are left out of the comparison.
    expect(concentraciones.reduce((sum, { eventos }) => sum + eventos, 0)).toBe(conSede.length);
    expect(new Set(items.map(({ fuente }) => fuente))).toEqual(new Set(['incidencias', 'novedades', 'sos']));
    expect(sedes.some(({ estado }) => estado === 'deshabilitada')).toBe(false);
    expect((await read('?incluir_deshabilitadas=1')).sedes.length).toBeGreaterThan(sedes.length);
  });

  it('follow the filters for territory, kind of site and source', async () => {
    const { departamentos } = (await staff.get('/mapa-riesgo/territorios')).body;
    const { departamento, municipios } = departamentos[0];
    const { items, sedes } = await read(`?departamento=${encodeURIComponent(departamento)}&tipo_un=residencial&fuentes=sos`);
    const ids = sedes.map(({ _id }) => _id);
    expect(sedes.every((sede) => municipios.includes(sede.municipio) && sede.tipo === 'residencial')).toBe(true);
    expect(items.every(({ fuente }: EventoRiesgo) => fuente === 'sos')).toBe(true);
    // An event may belong to a site missing from the list, such as a disabled one, but under a
    // filter it must still have a known site.
    expect(items.filter(({ un_id }) => !ids.includes(un_id ?? '')).every(({ un_nombre }) => un_nombre)).toBe(true);
  });
});
