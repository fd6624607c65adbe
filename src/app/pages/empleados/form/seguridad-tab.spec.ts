/*
 * Renders the social security tab with a catalogue of one entity and a record that names others,
 * and reads what the selects show.
 */
import { TestBed } from '@angular/core/testing';
import type { Empleado } from '@company/empleado';
import { OpenPage } from '@testing/open-page';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';
import { SeguridadTab } from './seguridad-tab';

it('shows the entities that the person has, in the catalogue or not', async () => {
  const page = new OpenPage(SeguridadTab, { providers: [EmpleadoCatalogos, EmpleadoFormStore] });
  TestBed.inject(EmpleadoCatalogos).entidades.cargar();
  page.answer('GET', '/entidades-ss', { items: [{ _id: 's1', nombre: 'Nueva EPS', tipo: 'eps' }] });
  // The spaces around the name test the trimming; Colpatria and level III are missing from the
  // answered catalogue.
  TestBed.inject(EmpleadoFormStore).fill({ _id: 'e1', eps: ' Nueva EPS ', arl: 'Colpatria', arl_nivel: 'III' } as Empleado, null);
  await page.settle();
  // The boxes stand in screen order: EPS, ARL, its level, then AFP, which has no value and shows
  // its placeholder.
  expect(page.texts('[role=combobox]').slice(0, 4)).toEqual([
    'Nueva EPS',
    'Colpatria (fuera de catálogo)',
    'III (fuera de catálogo)',
    'Fondo de pensiones',
  ]);
});
