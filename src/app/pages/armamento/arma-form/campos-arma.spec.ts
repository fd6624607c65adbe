/*
 * Checks the helpers that carry a weapon between its record and the form. They are plain functions
 * without Angular, so each case calls one directly; only the body test chains two, feeding what
 * camposDe reads into cuerpoDe.
 */
import type { Arma } from '../arma';
import { camposDe, capacidadPara, cuerpoDe, deptOf, fileIcon, unidadesDe } from './campos-arma';

// The fallback uses ||, so a typed 0 counts as missing and a pistola gets 15. A tonfa has no entry
// in the table, so its 0 or null comes back unchanged.
it.each([
  ['pistola', null, 15],
  ['pistola', 0, 15],
  ['pistola', 8, 8],
  ['tonfa', 0, 0],
  ['tonfa', null, null],
])('a %s with %s rounds gets %s', (clase, typed, capacidad) => {
  expect(capacidadPara(clase, typed)).toBe(capacidad);
});

it('finds the sites of a cost centre by their department', () => {
  expect(['Cali - Valle del Cauca', 'Cali\u00a0 -  Valle  del Cauca ', 'Bogotá', 'A - B - C', null].map(deptOf)).toEqual([
    ...['valle del cauca', 'valle del cauca', 'bogotá', 'b - c', ''],
  ]);
  // Departments are compared whole: "valle del cauca" contains "cauca" but doesn't match it. A
  // bare "Cauca" does, since text without a separator is taken as the department.
  const sites = ['Palmira - Valle del Cauca', 'Popayán - Cauca', 'Cauca', null].map((ciudad_centro_trabajo) => ({ ciudad_centro_trabajo }));
  expect(unidadesDe(sites, 'Popayán - Cauca')).toEqual([sites[1], sites[2]]);
  expect(unidadesDe(sites, '')).toHaveLength(4);
});

it('sends nothing that another choice has hidden, and the day as it begins in Colombia', () => {
  const arma = {
    clase: 'pistola',
    tipo_permiso: 'porte',
    numero_permiso: 'P1',
    vencimiento: '2027-03-05T05:00:00.000Z',
    ubicacion_tipo: 'un',
    ubicacion_un_id: { _id: 'u1' },
    ubicacion_centro_costo_id: 'c1',
  } as Partial<Arma>;
  const campos = camposDe(arma);
  const archivos = { fotos: ['/1'], archivos: [] };
  expect(cuerpoDe(campos, archivos)).toMatchObject({
    numero_permiso: 'P1',
    vencimiento: '2027-03-05T05:00:00.000Z',
    ubicacion_un_id: 'u1',
  });
  // Late in the evening it is already the next day elsewhere.
  const evening = camposDe({ ...arma, vencimiento: '2027-03-06T04:59:59.000Z' });
  // 04:59:59Z on 6 March is 23:59:59 on the 5th in Colombia, five hours behind, so the body
  // returns to the midnight that began the 5th, 05:00Z.
  expect(cuerpoDe(evening, archivos).vencimiento).toBe('2027-03-05T05:00:00.000Z');
  expect(cuerpoDe({ ...campos, tipo_permiso: 'no_aplica', ubicacion_tipo: 'armerillo' }, archivos)).toMatchObject({
    numero_permiso: null,
    vencimiento: null,
    ubicacion_un_id: null,
    ubicacion_centro_costo: null,
    fotos: ['/1'],
  });
});

it.each([
  [{ mime: 'application/pdf', nombre: 'foto.png' }, 'pi-file-pdf'],
  [{ mime: '', nombre: 'ARMA.JPEG' }, 'pi-image'],
  [{ mime: null, nombre: 'carta.docx' }, 'pi-file-word'],
  [{ mime: 'text/csv', nombre: 'lista.csv' }, 'pi-file-excel'],
  [{ mime: 'text/plain', nombre: null }, 'pi-file'],
])('%j has the icon %s', (archivo, icon) => {
  expect(fileIcon(archivo)).toBe(icon);
});
