/*
 * Opens the select in the document, types into its search box and picks what is left, then checks
 * which filter the list was given.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Kit } from '@core/theme/kit';
import { FilterSelect } from './filter-select';

it('finds a choice by what is typed into the box above many, and filters the list by it', async () => {
  TestBed.inject(Kit);
  const fixture = TestBed.createComponent<FilterSelect<{ cargo: string | null }>>(FilterSelect);
  const filter = vi.fn();
  const cargos = ['Conductor', 'Escolta', 'Guarda de Seguridad', 'Operador de Medios', 'Recepción', 'Supervisor'];
  // The component reads only the filters and calls only this one method, so these two are all it
  // needs of a list here.
  fixture.componentRef.setInput('list', { filters: signal({ cargo: null }), filter });
  fixture.componentRef.setInput('by', 'cargo');
  fixture.componentRef.setInput('label', 'Cargo');
  fixture.componentRef.setInput(
    'options',
    cargos.map((label, index) => ({ label, value: `c${index}` })),
  );
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('p-select')?.click();
  await fixture.whenStable();
  const box = document.querySelector<HTMLInputElement>('[role=searchbox]')!;
  // The words come in another order than in the label, and in lower case; the choice has to be
  // found all the same.
  box.value = 'seguridad guarda';
  box.dispatchEvent(new Event('input'));
  const found = () => [...document.querySelectorAll<HTMLElement>('[role=option]')];
  await vi.waitFor(() => {
    TestBed.tick();
    expect(found().map(({ textContent }) => textContent.trim())).toEqual(['Guarda de Seguridad']);
  });
  found()[0]?.click();
  expect(filter).toHaveBeenCalledWith({ cargo: 'c2' }, { keepPage: false });
});
