/*
 * Checks the rules for a health check's state, the name and kind shown for it, and the figures
 * over time. The cases sit on the limits, where a changed comparison would show first.
 */
import { autoEstado, kpisDe, employeeName, RegistroMonitoreoSalud, tipoDe } from './registro-monitoreo-salud';

// 37 is still fine and 37.5 not yet an alert, since both limits are exclusive. Without a
// temperature the symptoms decide, and close contact alone is enough for an alert.
it.each([
  [37, 0, false, 'ok'],
  [37.1, 0, false, 'observacion'],
  [37.5, 0, false, 'observacion'],
  [37.6, 0, false, 'alerta'],
  [null, 0, false, 'ok'],
  [null, 2, false, 'observacion'],
  [null, 3, false, 'alerta'],
  [36.5, 0, true, 'alerta'],
])('%s °C, %i symptoms, contact %s: %s', (temperatura, count, contacto_estrecho, estado) => {
  expect(autoEstado({ temperatura, contacto_estrecho, sintomas: Array<string>(count).fill('x') })).toBe(estado);
});

const visitante = { nombres: ' Eva', apellidos: '', tipo_doc: 'cc', documento: '1', motivo_visita: 'x' } as const;
it.each<[Partial<RegistroMonitoreoSalud>, string, string]>([
  [{ tipo: 'visitante', visitante }, 'Eva', 'Visitante'],
  [{ employee_id: { _id: '1', nombres: 'ANA', apellidos: 'DE LA PEÑA' } }, 'Ana de la Peña', 'SG-SST'],
  [{ employee_id: '1' }, '—', 'SG-SST'],
  [{ tipo: 'covid_legacy', emple_legacy_hint: { nombre: 'LUIS' } }, 'Luis (legacy)', 'Salud 2020'],
])('%o is of %s', (chequeo, persona, tipo) => {
  expect([employeeName({ _id: '', ...chequeo }), tipoDe(chequeo.tipo).label]).toEqual([persona, tipo]);
});

it('counts today, a week and a month, and nothing without a date', () => {
  // Months count from 0, so this is 10 March at nine, local time, as are the days below.
  const now = new Date(2026, 2, 10, 9);
  const day = (date: number): string => new Date(2026, 2, date, 0).toISOString();
  // The second is dated tomorrow and still counts for today, as the periods have no upper end. The
  // third is eight days old: too old for the week, but within the thirty days. The fourth has no
  // date and counts nowhere.
  const chequeos: RegistroMonitoreoSalud[] = [
    { _id: '1', fecha: day(10), estado: 'observacion', temperatura: 37.2 },
    { _id: '2', fecha: day(11), estado: 'ok' },
    { _id: '3', fecha: day(2), estado: 'observacion', temperatura: 38 },
    { _id: '4', estado: 'observacion', temperatura: 38 },
  ];
  expect(kpisDe(chequeos, now)).toEqual({ kpiHoy: 2, kpiObservacion: 1, kpiTempElevadas: 1 });
});
