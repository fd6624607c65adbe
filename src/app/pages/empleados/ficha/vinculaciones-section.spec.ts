/*
 * Checks how the main site is put in front of a contract's sites, and how a correction in the
 * section treats a contract that was closed while its dialog was open.
 */
import { OpenSection } from '@testing/open-section';
import { conUnidadPrincipal, VinculacionesSection } from './vinculaciones-section';

// With null as the choice the old main site still goes, so ['a', 'b'] leaves ['b'] and b moves up.
it.each([
  [['a', 'b'], 'c', ['c', 'b']],
  [['a', 'b'], 'b', ['b']],
  [['a', 'b', 'b'], 'a', ['a', 'b']],
  [[], 'a', ['a']],
  [['a', 'b'], null, ['b']],
  [['a'], null, []],
])('sites %j with %s as the main one: %j', (un_ids, un_id, sites) => {
  expect(conUnidadPrincipal({ un_ids, un_id })).toEqual({ un_ids: sites, un_id: sites[0] ?? null });
});

it('corrects a contract without opening it again when somebody closed it meanwhile, and reads the person again', async () => {
  const section = new OpenSection(VinculacionesSection);
  const contrato = {
    _id: 'c1',
    fecha_ingreso: '2026-01-05T05:00:00.000Z',
    fecha_retiro: null,
    cargo_id: { _id: 'k', nombre: 'GUARDA' },
    un_ids: [{ _id: 'a', nombre: 'A' }, 'b'],
    centro_costo_ciudad: { _id: 'cali', label: 'Cali' },
  };
  section.answer('GET', '/employees/e1/contratos', { items: [contrato] });
  await section.press('Editar vinculación');
  const cerrado = { fecha_retiro: '2026-06-30T05:00:00.000Z', motivo_retiro: 'RENUNCIA' };
  await section.save('/employees/e1/contratos', { ...contrato, ...cerrado });
  // References go out as bare identifiers, and `un_id` follows from the first site. The form had
  // no leaving date, so its reason was set to null before sending; that null must not overrule the
  // reason stored meanwhile.
  expect(section.answer('PUT', '/employees/e1/contratos/c1', {})).toMatchObject({
    cargo_id: 'k',
    un_id: 'a',
    un_ids: ['a', 'b'],
    centro_costo_ciudad: 'cali',
    ...cerrado,
  });
  await section.settle();
  section.answer('GET', '/employees/e1/contratos', { items: [] });
  section.answer('GET', '/employees/e1', { item: { _id: 'e1', estado: 'inactivo' } });
  expect(section.text()).toContain('Sin vinculaciones registradas.');
  expect(section.ficha.empleado()?.estado).toBe('inactivo');
});
