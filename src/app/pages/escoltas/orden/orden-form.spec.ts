/*
 * Checks how an order passes between its stored shape, the form that people edit and the body that
 * is sent, with the chat link to an escort beside it. The cases call plain functions without any
 * page. Most of them pin the small conversions where a zero, an undefined or a repeated escort
 * would slip through.
 */
import { enlaceWhatsApp } from '../enlace-whatsapp';
import { lineasPuntos, puntoSinLugar, ServicioEscolta, textoPuntos } from '../servicio-escolta';
import { conEscolta, cuerpoDe, ordenEditable, ordenNueva, sinClaves } from './orden-form';

it('control points are edited as lines, and go back as those lines', () => {
  // Latitude 0 is a real coordinate, so a test for truthiness would lose the place of Peaje. Dagua
  // has no coordinates and stays a bare name.
  const texto = textoPuntos([{ nombre: 'Peaje', lat: 0, lng: -76.6 }, { nombre: 'Dagua' }]);
  expect(texto).toBe('Peaje | 0, -76.6\nDagua');
  expect([lineasPuntos(`  ${texto} \n\n`), lineasPuntos('')]).toEqual([['Peaje | 0, -76.6', 'Dagua'], []]);
});

it('reads the coordinates of a control point as people type them, and names the line that is no place', () => {
  const lines = ['Peaje | 4,52; -75,55', '3.76, -76.66', 'Km 34', 'Hotel | cerca del río', 'https://maps.example/?q=3.5,-76.5'];
  // Decimal commas become points, and a bare pair is named after its place in the list: the second
  // line gives Punto 2. The last three lines stay as typed.
  expect(lineasPuntos(lines.join('\n'))).toEqual(['Peaje | 4.52, -75.55', 'Punto 2 | 3.76, -76.66', ...lines.slice(2)]);
  expect([puntoSinLugar(lines.join('\n')), puntoSinLugar('Km 34\nPeaje | 4,6097')]).toEqual([
    '',
    '«Peaje | 4,6097» no es un lugar en Colombia. Formato: 4.65, -74.10',
  ]);
});

it('a new order leaves in an hour, to the minute', () => {
  // The 41.25 seconds are cut off before the hour is added, so 12:30:41.250 gives 13:30:00.000. An
  // interval of 0 falls back to 30.
  const { tipo, reporte_cada_min, salida_programada } = ordenNueva('Carga', 0, Date.parse('2026-03-05T12:30:41.250Z'));
  expect([tipo, reporte_cada_min, salida_programada]).toEqual(['Carga', 30, '2026-03-05T13:30:00.000Z']);
});

it('an escort is there once, and the first one leads', () => {
  const [ana, luis] = [
    { employee_id: 'a', nombre: 'Ana' },
    { externo_id: 'l', nombre: 'Luis', valor: 9 },
  ];
  // Ana comes twice with the same key, so the third step returns the list unchanged, and she still
  // leads.
  const escoltas = [ana, luis, ana].reduce<ReturnType<typeof conEscolta>>(conEscolta, []);
  expect(escoltas.map(({ nombre, lider, valor }) => [nombre, lider, valor])).toEqual([
    ['Ana', true, null],
    ['Luis', false, 9],
  ]);
});

it('an order is sent with what the form edits of its escorts', () => {
  const escolta = { employee_id: 'a', nombre: 'Ana', lider: true, enlace: 'https://…', acepto_at: '2026-03-05T13:30:00Z' };
  const servicio: ServicioEscolta = {
    _id: 's',
    numero: 'ESC-1',
    estado: 'en_curso',
    cliente_id: 'c',
    cliente_nombre: 'Café',
    escoltas: [escolta],
    precintos: ['A1', 'A2'],
    llegada_estimada: undefined,
  };
  const form = ordenEditable(servicio);
  expect([form.cliente_nombre, form.precintos, form.escoltas[0]?.detalle]).toEqual(['', 'A1, A2', 'Empleado']);
  // The missing dates turn into null because JSON drops undefined keys, and the server would then
  // never hear that a date is empty.
  expect(sinClaves(cuerpoDe(form))).toMatchObject({
    _id: 's',
    puntos: [],
    salida_programada: null,
    llegada_estimada: null,
    escoltas: [{ employee_id: 'a', externo_id: undefined, placa: undefined, valor: undefined, lider: true }],
  });
});

it.each([
  ['310 555-0123', '573105550123'],
  ['+57 310 555 0123', '573105550123'],
  ['555 0123', '5550123'],
])('a chat with %s', (celular, number) => {
  // The link holds an & of its own. The match up to the end of the text shows that it was encoded
  // and not cut off there.
  const address = new URL(enlaceWhatsApp({ nombre: 'Ana', celular, enlace: 'https://c.co/escolta?t=a&b' }));
  expect(address.pathname).toBe(`/${number}`);
  expect(address.searchParams.get('text')).toContain('Hola Ana, este es el enlace del servicio de escolta.');
  expect(address.searchParams.get('text')).toMatch(/recorrido: https:\/\/c\.co\/escolta\?t=a&b$/);
});
