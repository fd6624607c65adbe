/*
 * Pins the exact wording of durations and of the recovery time, and checks the copy and restore
 * commands for the parts that a restoration depends on.
 */
import { COPIA_AHORA, RESTAURAR, TRAER_DE_LA_NUBE } from './comandos';
import { dur, tiempoDeVuelta } from './seguridad-informacion';

// 119.6 is rounded to 120 before it is split, so it never reads 1 min 60 s. Minutes don't turn
// into hours: 3725 is 62 min 5 s.
it.each([
  [undefined, '—'],
  [45, '45 s'],
  [119.6, '2 min 0 s'],
  [1830, '30 min 30 s'],
  [3725, '62 min 5 s'],
])('%s seconds read %s', (seconds, text) => {
  expect(dur(seconds)).toBe(text);
});

it.each([
  [
    { ultima_restauracion_rto_seg: 1830, ultima_restauracion_documentos: 1_234_567 },
    '30 min 30 s de restauración medida en la última prueba (1.234.567 documentos), más el tiempo de levantar el servidor.',
  ],
  [{ ultima_restauracion_rto_seg: 45 }, '45 s de restauración medida en la última prueba, más el tiempo de levantar el servidor.'],
  [null, 'según la última prueba de restauración, más el tiempo de levantar el servidor.'],
])('the way back after %j', (kpis, text) => {
  expect(tiempoDeVuelta(kpis)).toBe(text);
});

it('the restoration takes one database out of the whole copy, and puts it under another name', () => {
  // Cut off at the next #; without a match the empty text fails the checks below.
  const restore = /mongorestore[^#]+/.exec(RESTAURAR)?.[0] ?? '';
  expect(restore).toContain('--nsInclude="db_marovia.*"');
  expect(restore).toContain('--nsTo="db_restauracion.*"');
  expect(restore.trim()).toMatch(/all_dbs_FECHA$/);
  for (const command of [COPIA_AHORA, RESTAURAR, TRAER_DE_LA_NUBE]) expect(command).toBe(command.trimEnd());
});
