/*
 * Starts one small demo and checks that a guard and a site added afterwards appear in none of nine
 * collections of past records.
 */
import { newId } from '../core/collection';
import { RunningDemo, startDemo } from '../core/demo';

let demo: RunningDemo;
beforeAll(async () => {
  demo = await startDemo({ employees: 60, areas: [] });
});
afterAll(() => demo.close());

it('gives whoever comes later no past, though most of it is made when somebody first asks', () => {
  const { company } = demo.world;
  const { empleados, unidades } = company;
  const guarda = empleados.find(({ estado, accesos_apps }) => estado === 'activo' && !!accesos_apps?.vl_rondero)!;
  const [persona, sitio] = [newId(), newId()];
  // Stored before the first all() below, so a seed reading the live people could still draw this
  // newcomer.
  empleados.put({ ...guarda, _id: persona });
  unidades.put({ ...unidades.find(({ estado }) => estado === 'activa')!, _id: sitio });
  const { rondas, supervisiones, entregas, novedades, incidencias, alertas, facturas, clientesFacturacion, turnos } = company;
  const pasado = [rondas, supervisiones, entregas, novedades, incidencias, alertas, facturas, clientesFacturacion, turnos];
  for (const records of pasado) {
    const text = JSON.stringify(records.all());
    // The length proves that there are records; an empty collection would also lack both ids.
    expect([text.length > 1000, text.includes(persona), text.includes(sitio)]).toEqual([true, false, false]);
  }
});
