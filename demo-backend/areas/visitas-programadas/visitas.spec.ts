/*
 * Tests the step from one date to the next by itself, and then takes a one-off meeting through a
 * running demo from planning to its signed record.
 */
import { callerFor } from '../../core/caller';
import { startDemo } from '../../core/demo';
import { siguiente } from './area';

// A month without a 31st, fifteen days across the end of February, and a leap day whose next year
// has none.
it.each([
  ['mensual', '2026-01-31T05:00:00.000Z', '2026-02-28T05:00:00.000Z'],
  ['quincenal', '2026-02-20T05:00:00.000Z', '2026-03-07T05:00:00.000Z'],
  ['anual', '2028-02-29T05:00:00.000Z', '2029-02-28T05:00:00.000Z'],
] as const)('the next %s meeting after %s is on %s', (frecuencia, fecha, next) => {
  expect(siguiente(fecha, frecuencia)).toBe(next);
});

it('a meeting is planned, held and signed, and called off only while it is to come', async () => {
  const demo = await startDemo({ employees: 30 });
  try {
    const office = callerFor(demo);
    const { unidades } = demo.world.company;
    const [unidad] = unidades.all();
    const plan = { un_id: unidad?._id, titulo: 'Única', frecuencia: 'unica', primera_fecha: new Date().toISOString() };
    // A title of spaces is empty once trimmed.
    expect((await office.post('/visitas-programadas', { ...plan, titulo: ' ' })).status).toBe(400);
    const { body } = await office.post('/visitas-programadas', plan);
    expect(body.item).toMatchObject({ estado: 'pendiente', un_id: { nombre: unidad?.nombre } });
    // Being a one-off, the meeting is closed by this, so calling it off below must give 409.
    demo.world.control.act('acta', { titulo: 'Única' });
    const held = await office.get(`/visitas-programadas?estado=ejecutada&titulo=${encodeURIComponent('Única')}`);
    expect(held.body.items).toMatchObject([{ actas: [{ version: 1 }] }]);
    expect((await office.post(`/visitas-programadas/${body.item._id}/cancelar`)).status).toBe(409);
  } finally {
    // Closes the demo even when an expectation above fails.
    await demo.close();
  }
});
