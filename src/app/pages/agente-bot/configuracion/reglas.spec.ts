/*
 * Checks the plain rules behind the configuration tabs without drawing a component: how a week is
 * summed up, refused and copied, how the settings of attention become a request, and how
 * recipients of notices are checked, sent and named. Small builders make a valid range, day, week
 * or recipient, and each case overrides just what it is about. Weeks pass through semanaDe, so
 * they have seven days even where a case names one.
 */
import { atencionDe, cuerpoAtencion, intervaloMasCercano } from './atencion';
import { DestinatarioAviso, faltaEnDest, filaNueva, paraEnviar, resumenEfectivos } from './destinatario-aviso';
import { DiaHorario } from './horario-atencion';
import { copiarA, hora12, reparoDeSemana, resumen, Semana, semanaDe } from './semana';

const franja = (desde = '08:00', hasta = '18:00') => ({ desde, hasta });
/**
 * Active and with one range from 08:00 to 18:00 unless told otherwise. An empty list has to be
 * passed on purpose to get a day without hours.
 */
const dia = (numero: number, franjas = [franja()], pausas: DiaHorario['pausas'] = []): DiaHorario => ({
  dia: numero,
  activo: true,
  franjas,
  pausas,
});
const semana = (...dias: DiaHorario[]): Semana => semanaDe({ dias });

// The first column names the case and the last one is the whole expected line. Days without hours
// share the wording of days that differ, and two neighbouring days are listed, since a span needs
// three.
it.each<[string, Semana, string]>([
  ['nothing', semana(), 'Sin horario: se atiende siempre (no restringe el reparto).'],
  [
    'the usual week',
    semana(...[1, 2, 3, 4, 5].map((uno) => dia(uno, [franja()], [franja('12:00', '13:00')]))),
    'Lunes a viernes · 8:00 a. m. a 6:00 p. m. · pausa de 12:00 p. m. a 1:00 p. m.',
  ],
  ['two days', semana(dia(1), dia(2)), 'Lun, Mar · 8:00 a. m. a 6:00 p. m.'],
  ['Sunday is the last day', semana(dia(0), dia(6), dia(1)), 'Lun, Sáb, Dom · 8:00 a. m. a 6:00 p. m.'],
  ['days without hours', semana(dia(2, []), dia(3, []), dia(4, [])), 'Martes a jueves · con horarios distintos por día'],
  [
    'different breaks',
    semana(
      dia(1, [franja('08:00', '12:00'), franja('14:00', '18:00')], [franja('09:00', '09:15')]),
      dia(3, [franja('08:00', '12:00'), franja('14:00', '18:00')]),
    ),
    'Lun, Mié · 8:00 a. m. a 12:00 p. m. y 2:00 p. m. a 6:00 p. m. · con pausas distintas según el día',
  ],
])('sums up %s', (_, una, texto) => {
  expect(resumen(una)).toBe(texto);
});

it('refuses hours that are missing or run backwards, on days that are off too', () => {
  // Start and end are the same hour, which counts as running backwards, and the day is off, which
  // doesn't excuse it.
  const apagado = { ...dia(3, [franja('18:00', '18:00')]), activo: false };
  expect(reparoDeSemana(semana(dia(1), apagado))).toEqual([
    'Revisa el miércoles',
    'La hora de inicio (18:00) tiene que ser anterior a la de fin (18:00).',
  ]);
  // An empty hour is reported too; just the title is compared here, as it names the day.
  expect(reparoDeSemana(semana(dia(1, [franja('', '18:00')])))?.[0]).toBe('Revisa el lunes');
  // Each range is checked by itself: 09:00 to 10:00 inside 08:00 to 18:00 passes, and so does a
  // break at 22:00, outside the hours of attention.
  expect(reparoDeSemana(semana(dia(1, [franja(), franja('09:00', '10:00')], [franja('22:00', '23:59')])))).toBeNull();
  expect([hora12('00:15'), hora12('13:30'), hora12('x')]).toEqual(['12:15 a. m.', '1:30 p. m.', 'x']);
});

it('copies a day to Monday to Friday alone, and shows seven days whatever came', () => {
  // Saturday is the source. It stays as it is, Monday to Friday take its range, and Sunday keeps
  // none, hence the undefined in the last row.
  const copiada = copiarA(semana(dia(6, [franja('07:00', '09:00')])), dia(6, [franja('07:00', '09:00')]));
  expect(copiada.dias.map(({ dia: uno, franjas }) => [uno, franjas[0]?.desde])).toEqual([
    ...[1, 2, 3, 4, 5, 6].map((uno) => [uno, '07:00']),
    [0, undefined],
  ]);
  const vacia = semanaDe({});
  expect([vacia.timezone, vacia.dias.length, vacia.dias.some(({ activo }) => activo)]).toEqual(['America/Bogota', 7, false]);
});

it('offers the nearest interval, and leaves emptied texts out of a save', () => {
  // 22.5 is as far from 15 as from 30 and gives 30; 45 gives 30 and 120 gives 60, while 121
  // already tips over to 180. Zero and what isn't a number give 30.
  expect([10, 22.5, 45, 100, 120, 121, 500, 0, 'x'].map(intervaloMasCercano)).toEqual([15, 30, 30, 60, 60, 180, 180, 30, 30]);
  const atencion = atencionDe({ modoAsignacion: 'manual', textoMediaNoInterpretable: 'No entendí', avisoMediaActivo: false });
  // The emptied text has no key at all in the body. The 30 minutes weren't given above: they are
  // filled in on the way.
  expect(cuerpoAtencion({ ...atencion, mediaNoInterpretable: '' })).toEqual({
    modoAsignacion: 'manual',
    avisoMediaActivo: false,
    minutosAvisoMedia: 30,
  });
});

const persona = (datos: Partial<DestinatarioAviso>): DestinatarioAviso => ({ ...filaNueva(), ...datos });

// Rows left empty aren't counted, so the second row of the first case is called person 1. The
// length includes the dial code: +1 305 555 01 has 9 digits and is refused, while 57 and 300 123
// 45 67 make 12 and pass.
it.each<[DestinatarioAviso[], string[]]>([
  [[persona({}), persona({ email: 'a b@c.co' })], ['el correo de la persona 1 no se ve bien']],
  [[persona({ nombre: 'Ana' })], ['la persona 1 necesita un correo o un celular']],
  [[persona({ celular: '300 123 45 67' }), persona({ email: 'a@b.co' })], []],
  [[persona({ celular: '+1 305 555 01' })], ['el número de la persona 1 queda en 9 dígitos con el indicativo y no es válido']],
  [[persona({ codigoArea: '', celular: '300' })], ['la persona 1 tiene celular pero le falta el país']],
  [[persona({ codigoArea: '1', celular: '12345678' })], ['el número de la persona 1 queda en 9 dígitos con el indicativo y no es válido']],
])('checks recipients %#', (filas, faltas) => {
  expect(faltaEnDest(filas)).toEqual(faltas);
});

it('sends recipients without their empty rows, and names who is told now', () => {
  // The empty row is dropped, and names and numbers lose their blanks. A row without a phone sends
  // no dial code either, though a new row starts with one.
  expect(paraEnviar([persona({}), persona({ nombre: ' Central ', celular: '300 123' }), persona({ email: 'a@b.co' })])).toEqual([
    { nombre: 'Central', email: '', codigoArea: '+57', celular: '300123' },
    { nombre: '', email: 'a@b.co', codigoArea: '', celular: '' },
  ]);
  // What begins with "+" is the whole number.
  const enteros = ['+57 310 555 0123', '+1 305 555 0199'].map((celular) => persona({ celular }));
  expect(paraEnviar(enteros).map(({ codigoArea, celular }) => [codigoArea, celular])).toEqual([
    ['+57', '3105550123'],
    ['+1', '3055550199'],
  ]);
  expect(resumenEfectivos({ efectivos: null })).toBe('—');
  // Each recipient goes by name, else by email, else by number; a name of blanks with nothing else
  // reads "sin nombre".
  expect(resumenEfectivos({ efectivos: [{ nombre: ' ' }, { email: 'a@b.co' }, { celularCompleto: '57300' }] })).toBe(
    'sin nombre y a@b.co y 57300',
  );
});
