/*
 * Checks the plain functions of the desk without rendering anything: what keeps a new PQRS from
 * being filed, the body it is filed with, and the body of a later save against a record that a
 * colleague has changed.
 */
import { cambiosDe, cuerpoDeNueva, edicionDe, faltaEnNueva, NUEVA_PQRS } from './escritorio';
import type { Pqrs } from './pqrs';

/**
 * The blanks around the name are there on purpose: the body further down must carry 'Ana'.
 */
const LLENA = { ...NUEVA_PQRS, nombre: ' Ana ', descripcion: 'No abrieron' };
const TODOS = { todo: true, sinCc: false };

it.each([
  ['a name', { nombre: ' ' }, null, TODOS, 'Escriba el nombre y la descripción'],
  ['an address with one letter at its end', { correo: 'a@b.c' }, null, TODOS, 'Revise el correo: no parece una dirección válida'],
  ['a shorter address than the public form takes', { correo: "o'neill@b.co" }, null, TODOS, undefined],
  ['the choice of a centre', {}, null, { todo: false, sinCc: false }, 'Escoja el centro de costo de la PQRS'],
  ['any centre', {}, null, { todo: false, sinCc: true }, 'Su usuario no tiene centros de costo asignados'],
  ['nothing', {}, 'c1', { todo: false, sinCc: false }, undefined],
])('faltaEnNueva: %s', (_, change, centro, alcance, said) => {
  expect(faltaEnNueva({ ...LLENA, ...change }, centro, alcance)?.[0]).toBe(said);
});

it('files what was filled, with the picked day', () => {
  // An area of null drops out altogether, and ' Puerta ' arrives trimmed.
  expect(cuerpoDeNueva({ ...LLENA, tema: ' Puerta ', fecha_hecho: '2026-12-01', area: null }, 'c1')).toEqual({
    tipo: 'queja',
    relacion: 'cliente',
    origen: 'telefono',
    responder_por: 'correo',
    reserva: false,
    nombre: 'Ana',
    descripcion: 'No abrieron',
    tema: 'Puerta',
    fecha_hecho: '2026-12-01',
    centro_costo_id: 'c1',
  });
});

it('saves what was changed here, and area and subject as a colleague has left them', () => {
  const abierta = { area: 'operaciones', estado: 'recibida', tema: 'Uno', centro_costo_id: { _id: 'c1' } } as Pqrs;
  const guardada = { ...abierta, area: 'gerencia', tema: 'Dos', respuesta: 'Ya' };
  const edicion = edicionDe(abierta);
  expect(cambiosDe(abierta, edicion, guardada)).toEqual({ area: 'gerencia', tema: 'Dos' });
  // Blanks trim to '', the same as no answer before, so the field isn't sent.
  expect(cambiosDe(abierta, { ...edicion, respuesta: ' \n ' }, guardada)).not.toHaveProperty('respuesta');
  // An emptied subject is a change from 'Uno' and travels as ''; a centre of null travels too.
  const change = { tema: '', respuesta: 'Listo', centro_costo_id: null };
  expect(cambiosDe(abierta, { ...edicion, ...change }, guardada)).toEqual({ area: 'gerencia', ...change });
});
