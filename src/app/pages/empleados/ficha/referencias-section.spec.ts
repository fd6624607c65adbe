/*
 * Checks the validation of a reference on its own, then the two lines that each row of the section
 * shows. The second test needs both the kinship catalogue and the references answered before it
 * reads the page.
 */
import { OpenSection } from '@testing/open-section';
import type { ReferenciaEmpleado } from '../referencia-empleado';
import { faltaEnReferencia, ReferenciasSection } from './referencias-section';

// The rows follow the order of the checks: an empty reference lacks everything but is asked only
// for its type. A company does not make up for the missing name of a personal reference, nor a
// name for the missing company of a commercial one.
it.each<[Partial<ReferenciaEmpleado>, string | null]>([
  [{}, 'Selecciona el tipo de referencia.'],
  [{ tipo: 'comercial', celular: ' ' }, 'El celular es obligatorio.'],
  [{ tipo: 'comercial', celular: '300', nombre: 'Ana' }, 'Para referencias comerciales la empresa es obligatoria.'],
  [{ tipo: 'comercial', celular: '300', empresa: 'Aseo SAS' }, null],
  // Older records keep phones as numbers.
  [{ tipo: 'comercial', celular: 300 as unknown as string, empresa: 'Aseo SAS' }, null],
  [{ tipo: 'personal', celular: '300', empresa: 'Aseo SAS' }, 'El nombre completo es obligatorio.'],
  [{ tipo: 'familiar', celular: '300', nombre: 'Ana' }, 'Selecciona el parentesco.'],
  [{ tipo: 'familiar', celular: '300', nombre: 'Ana', parentesco_id: 'p1' }, null],
])('of %j it asks for: %s', (referencia, falta) => {
  expect(faltaEnReferencia(referencia)).toBe(falta);
});

it('tells of each kind of reference what belongs to it, also of one without a type or with an older one', () => {
  const section = new OpenSection(ReferenciasSection);
  section.answer('GET', '/parentescos', { items: [{ _id: 'p1', nombre: 'Tía' }] });
  // The empty mobile makes each row fall back to the landline 602. All of them carry "vecino", yet
  // only the personal one may show it.
  const common = { celular: '', telefono: '602', relacion: 'vecino', nombre: 'ANA GIL' };
  const items = [
    { _id: 'r1', ...common, tipo: 'personal' },
    { _id: 'r2', ...common, tipo: 'familiar', parentesco_id: 'p1' },
    { _id: 'r3', ...common, tipo: 'comercial', empresa: 'ASEO TOTAL SAS', cargo: 'Gerente' },
    { _id: 'r4', ...common, tipo: undefined },
    { _id: 'r5', ...common, tipo: 'laboral' },
  ];
  section.answer('GET', '/employees/e1/references', { items });
  // One array per row, title first and detail second; r4 and r5 prove that an absent or unknown
  // type still leaves a readable line.
  const rows = [...document.querySelectorAll('li')].map((row) => [...row.querySelectorAll('p')].map((line) => line.textContent));
  expect(rows).toEqual([
    ['Ana Gil', 'Personal · vecino · 602'],
    ['Ana Gil', 'Familiar · Tía · 602'],
    ['Aseo Total SAS', 'Comercial · Ana Gil · Gerente · 602'],
    ['Ana Gil', '602'],
    ['Ana Gil', 'Laboral · 602'],
  ]);
});
