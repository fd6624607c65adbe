/*
 * Checks the labels of absences and the way from a stored record through form fields to the body
 * that is sent. The expected days are those of a clock at UTC-5, where noon is 17:00Z, so the
 * tests depend on that zone.
 */
import { Ausencia, estadoAusencia, origenAusencia, subtipoAusenciaLabel, tipoAusenciaLabel } from './ausencia';
import { camposDe, cuerpoDe, diasCalendario, faltaEn, sinExtension, sinVacios } from './campos-ausencia';

// Unknown words come back as they are, except origins, which fall back to the console's. 'luto'
// belongs to `licencia`, so under `permiso` it stays raw.
it('names types, subtypes, states and origins, also those that it doesn’t know', () => {
  expect(['permiso', 'vacaciones', 'otro', '', null].map(tipoAusenciaLabel)).toEqual(['Permiso', 'Vacaciones', 'otro', '—', '—']);
  expect(subtipoAusenciaLabel('licencia', 'luto')).toBe('Luto (Ley 1280)');
  expect(subtipoAusenciaLabel('permiso', 'luto')).toBe('luto');
  expect(subtipoAusenciaLabel('licencia', '')).toBe('');
  expect(['aprobada', 'archivada', null].map((estado) => estadoAusencia(estado))).toEqual([
    { label: 'Aprobada', severity: 'success' },
    { label: 'archivada', severity: 'info' },
    { label: '—', severity: 'secondary' },
  ]);
  expect(['portal', 'planificador', 'master', null].map((origen) => origenAusencia(origen).corto)).toEqual([
    'Portal empleado',
    'Planificador',
    'Zoduva',
    'Zoduva',
  ]);
});

// Both ends count, so 1 to 31 May gives 31. A reversed range or a missing start gives 0, never a
// negative number.
it.each([
  ['2025-04-14T17:00:00.000Z', '2025-04-14T17:00:00.000Z', 1],
  ['2025-05-01T17:00:00.000Z', '2025-05-31T17:00:00.000Z', 31],
  // The evening of 14 April, to the 15th.
  ['2025-04-15T01:00:00.000Z', '2025-04-15T17:00:00.000Z', 2],
  ['2025-04-15T17:00:00.000Z', '2025-04-15T01:00:00.000Z', 0],
  [null, '2025-04-15T01:00:00.000Z', 0],
])('from %s to %s: %i days', (desde, hasta, dias) => {
  expect(diasCalendario(desde, hasta)).toBe(dias);
});

it('sends the days of a stored absence as they are here, and only what its type has', () => {
  const ausencia: Ausencia = {
    _id: 'a1',
    fuente: 'ausencia',
    tipo: 'permiso',
    subtipo: '',
    estado: 'aprobada',
    remunerada: null,
    fecha_inicio: '2025-04-15T01:00:00.000Z',
    fecha_fin: '2025-04-15T01:00:00.000Z',
    descripcion: null,
  };
  // 01:00Z on the 15th is 20:00 on the 14th, so both days go out as noon of the 14th.
  const campos = camposDe(ausencia);
  const dia = '2025-04-14T17:00:00.000Z';
  // Empty fields are dropped, but `remunerada` stays as an explicit null.
  expect(sinVacios(cuerpoDe(campos))).toEqual({ tipo: 'permiso', fecha_inicio: dia, fecha_fin: dia, remunerada: null });
  // A new `permiso` starts as unpaid, whereas `incapacidad` has no such choice and loses the true
  // it was given.
  expect(cuerpoDe({ ...camposDe(), tipo: 'permiso' }).remunerada).toBe(false);
  expect(cuerpoDe({ ...campos, tipo: 'incapacidad', remunerada: true }).remunerada).toBeNull();
  expect(faltaEn(campos)).toBeNull();
  expect(faltaEn({ ...campos, tipo: null })).toEqual(['Falta el tipo']);
  expect(faltaEn({ ...campos, fecha_fin: null })).toEqual(['Faltan las fechas']);
  expect(faltaEn({ ...campos, fecha_fin: '2025-04-13T17:00:00.000Z' })?.[0]).toBe('Rango inválido');
  // Only the last ending goes, and an empty name becomes 'archivo'.
  expect(['informe.final.pdf', 'captura', ''].map(sinExtension)).toEqual(['informe.final', 'captura', 'archivo']);
});
