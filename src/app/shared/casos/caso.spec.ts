/*
 * Checks what can be told of a case from records that may have come whole, in part, or as a bare
 * identifier: who filed it, its site, its map and whether it can be closed. Each helper is called
 * directly on a small literal, and missing data must give empty texts, empty lists or null.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { Caso, esCerrable, mapaDe, reportanteName, sitioDe } from './caso';

const unidad = (more: Partial<UnidadNegocio>): UnidadNegocio => ({ _id: 'u', nombre: 'CR LA ALBORADA', estado: 'activa', ...more });

// Each row removes the source that won in the row before: full name, then `cedula`, then creator,
// then the old hint, then nothing.
it.each<[string, Partial<Caso>]>([
  ['ANA RUIZ', { reportante_employee_id: { nombres: 'ANA', apellidos: 'RUIZ' }, created_by: { nombres: 'LUIS' } }],
  ['1234', { reportante_employee_id: { nombres: '', apellidos: '', cedula: '1234' }, created_by: { nombres: 'LUIS' } }],
  ['LUIS', { reportante_employee_id: { nombres: '' }, created_by: { nombres: 'LUIS' } }],
  ['Don Efraín', { reportante_employee_id: 'e1', created_by: 'u1', reportante_legacy_hint: { nombre: 'Don Efraín' } }],
  ['', { reportante_employee_id: 'e1' }],
])('was filed by "%s"', (name, caso) => {
  expect(reportanteName(caso)).toBe(name);
});

it('tells nothing of a site whose record did not come along', () => {
  expect(sitioDe({ un_id: 'u1' })).toEqual({ nombre: '', ciudad: '', direccion: '', centro: '' });
  expect(sitioDe({ un_id: unidad({ ciudad_texto_legacy: 'Cali' }) })).toMatchObject({
    nombre: 'CR La Alborada',
    ciudad: 'Cali',
    centro: '',
  });
  const gps = { lat: 3.4, lng: -76.5 };
  const placeless = unidad({ gps_punto: { type: 'Point' }, gps_coordenadas: { type: 'Polygon' } } as Partial<UnidadNegocio>);
  // Geometries without coordinates count like no site at all, while the filing place still shows.
  for (const un_id of ['u1', placeless]) expect(mapaDe({ un_id, gps })).toEqual({ geocerca: [], centro: null, lugar: gps });
});

it('shows the site around the place where it was filed', () => {
  // GeoJSON puts longitude first, so [-76.45, 3.45] must come out as lat 3.45, lng -76.45.
  const corner: [number, number] = [-76.5, 3.4];
  const un_id = unidad({
    gps_punto: { type: 'Point', coordinates: [-76.45, 3.45] },
    gps_coordenadas: { type: 'Polygon', coordinates: [[corner, [-76.4, 3.4], [-76.4, 3.5], corner]] },
  });
  const { geocerca, centro } = mapaDe({ un_id });
  // The ring has four points, the last repeating the first, and that repeat is dropped.
  expect(geocerca).toHaveLength(3);
  expect(centro).toEqual({ lat: 3.45, lng: -76.45 });
});

it('is closed only after a reply, and once', () => {
  const respuestas_historial = [{ texto: 'Revisado' }];
  expect([{}, { respuestas_historial }, { respuestas_historial, estado: 'cerrada' as const }].map(esCerrable)).toEqual([
    false,
    true,
    false,
  ]);
});
