/*
 * Pins down the rules of a filing: which problem is reported first, which limits are accepted and
 * what the body holds. The cases start from one complete filing and change a few fields, so a
 * failing case points at the rule it names.
 */
import { cuerpoDe, faltaEnRadicacion, limitesDe, PQRS_LIMITES, Radicacion, RADICACION_VACIA } from './radicacion';

/**
 * The description has exactly 10 characters once trimmed, the least that is accepted, so the base
 * case also guards that boundary.
 */
const COMPLETA: Radicacion = {
  ...RADICACION_VACIA,
  tipo: 'queja',
  relacion: 'cliente',
  descripcion: ' 0123456789 ',
  nombre: 'Ana',
  correo: 'ana@correo.co',
  autoriza_datos: true,
};

describe('faltaEnRadicacion', () => {
  it.each<[string, Partial<Radicacion>]>([
    ['all that it needs', {}],
    ['accents, a phone’s apostrophe and a hyphen', { nombre: "Óscar D’Angelo O'Neill-Peña Jr." }],
    ['an address in capitals', { correo: 'ANA@CORREO.CO' }],
    ['a phone with plus, blanks and brackets', { telefono: '+57 (602) 485-1200', responder_por: 'telefono', correo: '' }],
    ['a document as people write it', { documento: '1.234.567' }],
  ])('takes %s', (_, change) => {
    expect(faltaEnRadicacion({ ...COMPLETA, ...change }, PQRS_LIMITES)).toBeNull();
  });

  // The order of the checks is tested too: with `tipo` and `relacion` both empty, `tipo` must win.
  // ' 012345678 ' has 11 characters but only 9 after trimming, and '123 456' fits the phone
  // pattern with 7 characters but has just 6 digits. A phone without an email still fails, because
  // `responder_por` stays 'correo'.
  it.each<[keyof Radicacion, RegExp, Partial<Radicacion>]>([
    ['tipo', /tipo de solicitud/, { tipo: '', relacion: '' }],
    ['relacion', /relación/, { relacion: '' }],
    ['descripcion', /mínimo 10/, { descripcion: ' 012345678 ' }],
    ['descripcion', /máximo 4000 /, { descripcion: 'a'.repeat(4001) }],
    ['nombre', /nombre completo/, { nombre: ' Al ' }],
    ['nombre', /solo puede tener letras/, { nombre: '-Ana' }],
    ['nombre', /solo puede tener letras/, { nombre: 'Ana 2' }],
    ['documento', /Revise el documento/, { documento: '.123' }],
    ['correo', /un correo o un teléfono/, { correo: '' }],
    ['correo', /no es una dirección válida/, { correo: 'ana@correo.c' }],
    ['correo', /no es una dirección válida/, { correo: 'ana,b@correo.co' }],
    ['telefono', /sin letras/, { telefono: '123 456' }],
    ['telefono', /sin letras/, { telefono: '1234567 ext 2' }],
    ['correo', /responda|respondamos por correo/, { correo: '', telefono: '3155550101' }],
    ['telefono', /respondamos por teléfono/, { responder_por: 'telefono' }],
    ['autoriza_datos', /autorice/, { autoriza_datos: false }],
  ])('points at %s: %s', (campo, mensaje, change) => {
    const found = faltaEnRadicacion({ ...COMPLETA, ...change }, PQRS_LIMITES);
    // With `?.`, a null result shows up as a plain mismatch instead of a thrown TypeError.
    expect([found?.campo, found?.mensaje]).toEqual([campo, expect.stringMatching(mensaje)]);
  });
});

it('takes other limits only where they are whole numbers above 0', () => {
  // Only 2000 and the text '200' may get through. `tema` is a whole number above 0, but no known
  // limit has that name.
  const given = { descripcion: 2000, nombre: '200', correo: 0, telefono: -5, empresa: 1.5, lugar: 'mucho', documento: null, tema: 7 };
  expect(limitesDe(given)).toEqual({ ...PQRS_LIMITES, descripcion: 2000, nombre: 200 });
});

it('sends what was filled, trimmed, and a day only as a day', () => {
  // The blank phone and the day written with slashes must vanish from the body, not travel as
  // empty strings.
  const form = { ...COMPLETA, correo: ' ANA@Correo.co ', telefono: ' ', documento: ' 1.234 ', fecha_hecho: '24/12/2026' };
  expect(cuerpoDe(form)).toEqual({
    tipo: 'queja',
    relacion: 'cliente',
    nombre: 'Ana',
    descripcion: '0123456789',
    responder_por: 'correo',
    reserva: false,
    autoriza_datos: true,
    correo: 'ana@correo.co',
    documento: '1.234',
  });
});
