/*
 * Checks the pure rules of the tender pages through tables of examples: the label a row gets,
 * whether it counts as unread, and what a search profile must satisfy before it is sent. The first
 * table feeds one tender to the label, the unread mark and the open check, so the three can't
 * drift apart. The profile tests start from an empty profile with a name and change only the
 * fields under test.
 */
import { abierta, estadoDeFila, Licitacion, noLeida } from './licitacion';
import { cuerpoDe, perfilVacio, revisarPerfil } from './perfil-busqueda';

/**
 * A fixed instant passed in as the clock. Closing one second later reads as open and closing
 * exactly now as closed, because the comparison is strict.
 */
const AHORA = Date.parse('2026-12-24T12:00:00Z');

it.each<[Partial<Licitacion>, string, boolean]>([
  [{}, 'Cerrada', true],
  [{ fecha_cierre: 'pronto', leido_at: '2026-12-01' }, 'Cerrada', false],
  [{ fecha_cierre: '2026-12-24T12:00:01Z', leida: true }, 'Abierta', false],
  [{ fecha_cierre: '2026-12-24T12:00:00Z', leida: true, no_leida: true }, 'Cerrada', true],
  [{ adjudicado: true, no_leida: false }, 'Adjudicada', false],
  [{ adjudicado: true, gestion: 'ganada', leida: false }, 'Ganada', true],
  [{ gestion: 'otra' }, 'otra', true],
])('%j reads "%s", unread: %s', (una, estado, sinLeer) => {
  const licitacion = { _id: 'a', nombre: 'Vigilancia', ...una };
  expect([estadoDeFila(licitacion, { ganada: 'Ganada' }, AHORA).label, noLeida(licitacion)]).toEqual([estado, sinLeer]);
  expect(abierta(licitacion, AHORA)).toBe(estado === 'Abierta');
});

it.each<[object, readonly string[] | null]>([
  [{ nombre: ' ', correos: 'x' }, ['Falta el nombre']],
  [{ correos: 'ANA@empresa.co, luis@empresa', unspsc: 'x' }, ['Revise los correos', 'No parece válido: luis@empresa']],
  [{ correos: 'ana; luis@empresa.c' }, ['Revise los correos', 'No parecen válidos: ana, luis@empresa.c']],
  [{ unspsc: '9212150000' }, ['Los códigos UNSPSC son solo números, de 2 a 8 cifras (por ejemplo 921215)']],
  [{ unspsc: 'v1.92121500, 92' }, null],
])('checks a profile: %j', (cambio, hallazgo) => {
  // The name is checked first and alone: a blank one hides the wrong address beside it.
  expect(revisarPerfil({ ...perfilVacio(), nombre: 'Valle', ...cambio })).toEqual(hallazgo);
});

it('sends the lists of a profile entry by entry', () => {
  const form = { ...perfilVacio(), nombre: 'Valle', palabras: 'vigilancia; escolta,\nseguridad privada, ', unspsc: 'V1.92121500, 921215' };
  expect(cuerpoDe({ ...form, correos: 'Ana@Empresa.CO', cuantia_min: '100.000.000' })).toMatchObject({
    palabras: ['vigilancia', 'escolta', 'seguridad privada'],
    unspsc: ['92121500', '921215'],
    correos: ['ana@empresa.co'],
    cuantia_min: '100.000.000',
    modalidades: [],
  });
});
