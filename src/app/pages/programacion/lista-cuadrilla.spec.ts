/*
 * Shows both crew lists over one EdicionPuesto and moves a reliever to the holders. The lookup of
 * the name is answered with an error, which proves that the move depends on the `employee_id`
 * alone.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OpenPage } from '../../../testing/open-page';
import { EdicionPuesto } from './edicion-puesto';
import { ListaCuadrilla } from './lista-cuadrilla';

/**
 * Only the holders' list gets `puedeConfig`, so the page has a single field and a single button
 * for adding people.
 */
@Component({
  imports: [ListaCuadrilla],
  template: `
    <mv-lista-cuadrilla lista="titulares" puesto="Norte" [edicion]="edicion" [puedeConfig]="true" />
    <mv-lista-cuadrilla lista="relevantes" puesto="Norte" [edicion]="edicion" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Cuadrilla {
  /**
   * Shared by both lists: adding in one can only empty the other because they read the same
   * `personal`.
   */
  readonly edicion = new EdicionPuesto('p', '2026-12');

  constructor() {
    const eva = { tipo: 'relevante', employee_id: 'eva', nombre: 'Eva Gil', cedula: '5', ruta: [{ nombre: 'Sur' }, { nombre: 'Norte' }] };
    this.edicion.tomar({ puesto: { nombre: 'Norte' }, personas: [eva] });
  }
}

// The 500 for '/employees/eva' makes the row fall back to the name 'Empleado'. Eva still has to
// vanish from 'Relevantes', although the two rows no longer carry the same name.
it('whoever joins one list leaves the other, also when nobody knows their name', async () => {
  const page = new OpenPage(Cuadrilla);
  const crew = (): string[][] => ['Titulares', 'Relevantes'].map((lista) => page.texts(`ul[aria-label=${lista}] b`));
  await page.settle();
  expect(crew()).toEqual([[], ['Eva Gil']]);
  document.querySelector('input')?.focus();
  await page.write('Agregar titular…', 'eva');
  page.answer('GET', '/employees', { items: [{ _id: 'eva', nombres: 'EVA', apellidos: 'GIL', cedula: '5' }] });
  await page.settle();
  await page.press('Eva Gil · 5');
  await page.press('Agregar titular');
  page.answer('GET', '/employees/eva', 500);
  await page.settle();
  expect(crew()).toEqual([['Empleado'], []]);
});
