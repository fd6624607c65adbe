/*
 * Takes tracking settings from the stored record to the form and back, then checks the messages
 * for bad values, the link between the two sampling periods and the battery level. Apart from the
 * round trip, cases start from the supervisor defaults in form units (period 5 s, fastest 2 s) and
 * override single values.
 */
import {
  AjustesRastreo,
  batteryLevel,
  enForma,
  enRegistro,
  errorDe,
  FormaRastreo,
  isValid,
  PERFILES_POR_DEFECTO,
  siguePeriodo,
} from './perfil-rastreo';

/**
 * Overrides go in after enForma has converted, so periods given here are in seconds, not
 * milliseconds.
 */
const forma = (more: Partial<FormaRastreo> = {}): FormaRastreo => ({
  ...enForma({ perfil: 'supervisor', ...PERFILES_POR_DEFECTO.supervisor }),
  ...more,
});

it('the defaults are valid, and travel as they are stored', () => {
  for (const [perfil, ajustes] of Object.entries(PERFILES_POR_DEFECTO)) {
    const inForm = enForma({ perfil, ...ajustes });
    // 15 000 ms becomes 15 in the form and 15 000 again in the record; perfil and the forma flag
    // must not come back.
    expect([isValid(inForm), enRegistro(inForm)]).toEqual([true, ajustes]);
  }
  expect(Object.values(PERFILES_POR_DEFECTO).map(batteryLevel)).toEqual(['medio', 'medio', 'bajo', 'alto']);
});

// A fastest rate of 5 equals the period and passes; 5.1 lies within its own bounds of 0.5 to 30
// but exceeds the period of 5.
it.each([
  [{ heartbeat_interval: null }, 'heartbeat_interval', 'Valor requerido'],
  [enForma({} as FormaRastreo), 'location_update_interval', 'Valor requerido'],
  [{ heartbeat_interval: 5 }, 'heartbeat_interval', 'Mínimo permitido: 10'],
  [{ heartbeat_interval: 4000 }, 'heartbeat_interval', 'Máximo permitido: 3600'],
  [{ fastest_location_update_interval: 0.4 }, 'fastest_location_update_interval', 'Mínimo permitido: 0.5'],
  [{ fastest_location_update_interval: 5 }, 'fastest_location_update_interval', ''],
  [{ fastest_location_update_interval: 5.1 }, 'fastest_location_update_interval', 'No puede superar a loc_update_interval'],
  [{ fresh_fix_samples: 0 }, 'fresh_fix_samples', 'Mínimo permitido: 1'],
] as const)('%o: %s says "%s"', (values, campo, message) => {
  expect([errorDe(forma(values), campo), isValid(forma(values))]).toEqual([message, !message]);
});

it('a fresh fix that is off holds nothing up', () => {
  expect(isValid(forma({ fresh_fix_samples: 0, fresh_fix_on_heartbeat: false }))).toBe(true);
});

it('the fastest rate follows the finished period, and an emptied one at once', () => {
  const fastest = (location_update_interval: number | null, finished: boolean): number | null =>
    siguePeriodo(forma({ location_update_interval }), finished).fastest_location_update_interval;
  // The fastest rate starts at 2: an unfinished 1 leaves it, a finished 1 lowers it, and 20 never
  // raises it.
  expect([fastest(1, false), fastest(1, true), fastest(20, true), fastest(null, false)]).toEqual([2, 1, 2, null]);
});

// The rows sit on the thresholds: with a fresh fix 60 is still medio and 59 alto; without one, 30
// is medio and 29 alto because accuracy is high.
it.each<[Partial<AjustesRastreo>, string]>([
  [{ heartbeat_interval: 120, fresh_fix_on_heartbeat: false }, 'bajo'],
  [{ heartbeat_interval: 30, fresh_fix_on_heartbeat: false }, 'medio'],
  [{ heartbeat_interval: 60 }, 'medio'],
  [{ heartbeat_interval: 59 }, 'alto'],
  [{ heartbeat_interval: 29, fresh_fix_on_heartbeat: false }, 'alto'],
])('battery of %o: %s', (values, level) => {
  expect(batteryLevel({ ...PERFILES_POR_DEFECTO.supervisor, ...values })).toBe(level);
});
