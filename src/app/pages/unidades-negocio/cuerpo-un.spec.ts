/*
 * Checks the way of a site from its stored record through the form to the body that is sent. Most
 * tests run `formDe` and then `cuerpoDe` on a sample record; the last starts from an empty form,
 * as for a new site. What matters is that reading and sending alone change nothing, that
 * references and places get their sent shape, and that incomplete rows are treated by their own
 * rules.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { instantOf, toIsoDay } from '@core/days/days';
import { same } from '@core/forms/save-whole';
import { cuerpoDe, formDe, nuevaUn, sinEntrega } from './cuerpo-un';

const ARCHIVO = { url: 'a', nombre: 'Contrato' };
const COMPLETA: UnidadNegocio = {
  _id: 'u1',
  nombre: 'CR SAMANES',
  codigo: 'UN-001',
  tipo: 'residencial',
  ciudad_id: { _id: 'c1', municipio: 'Cali', departamento: 'Valle del Cauca' },
  gps_punto: { type: 'Point', coordinates: [-76.5, 3.4] },
  gps_coordenadas: {
    type: 'Polygon',
    coordinates: [
      [
        [-76.5, 3.4],
        [-76.4, 3.4],
        [-76.4, 3.5],
        [-76.5, 3.4],
      ],
    ],
  },
  administrador_externo: { nombre: 'Ana', email: null },
  cuadrante_policia: [{ _id: 'p1', telefono: '123' }],
  intendencia: [{ _id: 'i1', consecutivo: 4, tipo_id: { _id: 't1', nombre: 'Linterna' }, nombre: 'Linterna', fecha_entrega: '2026-01-02' }],
  ronderos: [{ _id: 'e1', cedula: '7' } as never, 'e2'],
  medios_tecnologicos: { camaras: { activo: true, cantidad: 4 } },
  contratos_periodos: [{ _id: 'k1', fecha_inicio: '2024-01-01', observaciones: ' Nota ', archivos: [ARCHIVO] }],
  estudios_seguridad: [{ _id: 's1', fecha: '2026-03-04', archivos: [] }],
  fotos: [{ url: 'f1' }, { url: 'f2' }],
  estado: 'activa',
};

it.each<[string, UnidadNegocio]>([
  ['a full record', COMPLETA],
  ['one that says little', { _id: 'u2', nombre: 'X2', estado: 'activa' }],
  [
    'an older one, with its one contract in itself',
    { ...COMPLETA, contratos_periodos: [], fecha_inicio_contrato: '2020-05-05', contratos: [ARCHIVO] },
  ],
])('finds no change in %s that nobody touched, however often it is read', (_, un) => {
  // The second pass reads a deep copy, so the two bodies can only agree by their values, not by
  // shared objects. A default or date that came out differently each time would look like an edit.
  const before = cuerpoDe(formDe(un));
  expect(same(before, cuerpoDe(formDe(structuredClone(un))))).toBe(true);
});

// The stored ring has four points, the last repeating the first; three are sent. A person given as
// an object or as a bare identifier ends up the same, and an item without a state goes as `bueno`.
it('sends references as identifiers, places as numbers, and never the number of an item', () => {
  expect(cuerpoDe(formDe(COMPLETA))).toMatchObject({
    ciudad_id: 'c1',
    gps_punto: { lat: 3.4, lng: -76.5 },
    gps_coordenadas: [
      [-76.5, 3.4],
      [-76.4, 3.4],
      [-76.4, 3.5],
    ],
    ronderos: ['e1', 'e2'],
    intendencia: [{ tipo_id: 't1', estado: 'bueno' }],
    contratos: [ARCHIVO],
    fotos: [{ principal: true }, { principal: false }],
  });
  // Needs its own check, since `toMatchObject` lets extra fields pass. The form still carries the
  // number; it is lost where the body names the fields of an item one by one.
  expect(cuerpoDe(formDe(COMPLETA)).intendencia[0]).not.toHaveProperty('consecutivo');
});

it('keeps a date that is stored as a plain day on that day', () => {
  const { intendencia, contratos_periodos, estudios_seguridad, fecha_inicio_contrato } = cuerpoDe(formDe(COMPLETA));
  // The last date isn't in the form: it is derived from the only contract period, so it must match
  // the second one.
  const sent = [intendencia[0]?.fecha_entrega, contratos_periodos[0]?.fecha_inicio, estudios_seguridad[0]?.fecha, fecha_inicio_contrato];
  expect(sent.map((iso) => toIsoDay(instantOf(iso)))).toEqual(['2026-01-02', '2024-01-01', '2026-03-04', '2024-01-01']);
});

it('drops rows that stayed blank, and asks who handed over what is new', () => {
  const form = nuevaUn();
  form.cuadrante_policia = [{ descripcion: ' ', nombre_oficial: '', telefono: '' }, { telefono: ' 123 ' }, { telefono: 300 as never }];
  const nuevo = { tipo_id: 't1', nombre: ' Radio ' };
  form.intendencia = [
    { tipo_id: null, nombre: '' },
    nuevo,
    { ...nuevo, _id: 'i1' },
    { ...nuevo, entregado_por_employee_id: 'e1', fecha_entrega: '2026-01-01' },
  ];
  // Only the second row is asked about: the first has no type, the third is already stored and the
  // fourth says who and when.
  expect(sinEntrega(form)).toEqual([nuevo]);
  const { cuadrante_policia, intendencia } = cuerpoDe(form);
  expect([cuadrante_policia, intendencia.map(({ nombre }) => nombre)]).toMatchObject([
    [{ telefono: '123' }, { telefono: '300' }],
    ['Radio', 'Radio', 'Radio'],
  ]);
});
