/*
 * Pins the rules for permits, labels, signatures and returned weapons against one fixed instant.
 * Times are built as offsets from that instant; it is passed as an argument where the function
 * accepts one, and set as the system clock where it doesn't.
 */
import { avisoPermiso, claseLabel, estadoArma, vencimientoEstado } from './arma';
import { armasDevueltas, cuentaFirmas } from './asignacion';
import type { ArmaAsignacion } from './asignacion';

const NOW = Date.parse('2026-03-10T15:00:00.000Z');
const HOUR = 3_600_000;
const in_ = (hours: number): string => new Date(NOW + hours * HOUR).toISOString();

// The edges follow from rounding down to whole days: 1 ms past gives -1 and is crit, 3 hours ahead
// gives 0 and is warn. One hour short of 60 days gives 59, still warn, while exactly 60 is ok.
it.each([
  [undefined, 'na'],
  ['', 'na'],
  [new Date(NOW - 1).toISOString(), 'crit'],
  [in_(3), 'warn'],
  [in_(60 * 24 - 1), 'warn'],
  [in_(60 * 24), 'ok'],
])('a permit until %s is %s', (vencimiento, estado) => {
  expect(vencimientoEstado(vencimiento, NOW)).toBe(estado);
});

describe('the notice about a permit', () => {
  beforeEach(() => {
    // avisoPermiso takes no time of its own and relies on Date.now(), so the clock is frozen;
    // other timers stay real.
    vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  });

  it('names the day in Colombia, also for an instant that is already the next day elsewhere', () => {
    // 04:30Z on the 10th is 23:30 on the 9th in Colombia.
    expect(avisoPermiso({ tipo_permiso: 'porte', vencimiento: '2026-03-10T04:30:00.000Z' })).toEqual({
      estado: 'crit',
      texto: 'Permiso vencido el 09/03/2026',
    });
    expect(avisoPermiso({ tipo_permiso: 'tenencia', vencimiento: '2026-04-01T05:00:00.000Z' })?.texto).toBe('Permiso vence el 01/04/2026');
  });

  // Each row is silent for its own reason: the first is expired but needs no permit, 9000 hours
  // are 375 days and so ok, and null has no date.
  it.each([
    ['no_aplica', in_(-24)],
    ['porte', in_(9000)],
    ['porte', null],
  ] as const)('is missing for %s until %s', (tipo_permiso, vencimiento) => {
    expect(avisoPermiso({ tipo_permiso, vencimiento })).toBeNull();
  });
});

it('words that the console does not know show as they came, and an unknown state as retired', () => {
  expect([claseLabel('tonfa'), claseLabel('lanza'), estadoArma('perdida').label]).toEqual(['Tonfa / Bolillo', 'lanza', 'Baja']);
});

it('a return without signatures waits for one, whoever stands in it', () => {
  const acta = { firmas: [{ employee_id: 'a', rol: 'entrega' as const }], recibe_employees: ['b', 'c'] };
  expect(cuentaFirmas(acta)).toEqual({ firmadas: 0, esperadas: 3 });
  expect(cuentaFirmas({ ...acta, aceptar_sin_firmas: true })).toEqual({ firmadas: 0, esperadas: 1 });
});

it('a weapon counts as returned by any return of that delivery that was not given up', () => {
  const devolucion = (asignacion_padre_id: string, estado: ArmaAsignacion['estado'], ...armas: string[]) => ({
    asignacion_padre_id,
    estado,
    armas: armas.map((arma_id) => ({ arma_id })),
  });
  // Only e1's returns count, and neither an anulada nor an inhabilitada one, which leaves a1 and
  // a5. The last entry holds its weapon as an object with an _id instead of a plain id, and must
  // still yield the id.
  const todas = [
    devolucion('e1', 'firmas_pendientes', 'a1'),
    devolucion('e1', 'anulada', 'a2'),
    devolucion('e1', 'inhabilitada', 'a3'),
    devolucion('e2', 'firmada', 'a4'),
    { ...devolucion('e1', 'firmada'), armas: [{ arma_id: { _id: 'a5' } as never }] },
  ];
  expect([...armasDevueltas('e1', todas)]).toEqual(['a1', 'a5']);
});
