/*
 * Checks the pure functions of a study: the limits of the risk bands, the labels of known and
 * unknown keys, and that the editor's copy is independent of the study.
 */
import { catDe, conActual, cuerpoDe, estDe, EstudioSeguridad, nivelDe, riesgoDe } from './estudio-seguridad';

// The products lie on both sides of the limits at 8 and 15. Two whole numbers from 1 to 5 never
// give 7, 13 or 14, so 6 and 12 are the nearest below.
it.each([
  [2, 3, 6, 'secondary'],
  [2, 4, 8, 'warn'],
  [3, 4, 12, 'warn'],
  [3, 5, 15, 'danger'],
  [4, 4, 16, 'danger'],
])('a weak spot of %i × %i has the risk %i', (probabilidad, impacto, valor, severity) => {
  expect(riesgoDe({ probabilidad, impacto })).toMatchObject({ valor, banda: { severity } });
  expect(riesgoDe({ probabilidad, impacto: null })).toBeNull();
});

// 'otro' stands in two maps, so its label proves that the type of the point picks the map.
it('names what the catalogue knows, and shows other keys as they are', () => {
  const catalogo = { accesos: { otro: 'Otro acceso' }, sistema: { otro: 'Otro sistema' }, est_acceso: { a: 'Abierto' } };
  expect(catDe(catalogo, { tipo: 'sistema', categoria: 'otro' })).toBe('Otro sistema');
  expect(catDe(catalogo, { tipo: 'vulnerable', categoria: 'otro' })).toBe('otro');
  expect([catDe(undefined, { tipo: 'acceso' }), estDe(catalogo, { tipo: 'acceso', estado: 'a' })]).toEqual(['', 'Abierto']);
  expect(nivelDe({ nivel: 'raro', puntaje: 3 }, { raro: 'Raro' })).toEqual({ label: 'Raro · 3', severity: 'secondary' });
  expect(nivelDe({ nivel: '' })).toBeNull();
  expect(conActual([], 'Escolta')).toEqual([{ label: 'Escolta', value: 'Escolta' }]);
});

// A shallow copy would share servicio, and the study would end up with '12' too.
it('edits a copy, with what the screen doesn’t know', () => {
  const estudio = { _id: 'e1', estado: 'borrador', datos: { servicio: { horario: '24' }, extra: { a: 1 } } } as unknown as EstudioSeguridad;
  const body = cuerpoDe(estudio);
  body.datos.servicio['horario'] = '12';
  expect(body).toEqual({
    titulo: '',
    fecha_visita: null,
    datos: { servicio: { horario: '12' }, autoridades: {}, factores: {}, extra: { a: 1 } },
  });
  expect(estudio.datos?.servicio).toEqual({ horario: '24' });
});
