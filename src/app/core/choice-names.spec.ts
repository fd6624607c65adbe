/*
 * Renders a real `p-select` with a label and checks that `nameChoices` ties the two together.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Select } from 'primeng/select';
import { nameChoices } from './choice-names';

@Component({
  selector: 'mv-turno',
  imports: [Select],
  template: `<label for="turno">Turno</label><p-select inputId="turno" [options]="['Día', 'Noche']" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Turno {}

it('names a list of choices by its label', async () => {
  // Has to start before the component is drawn, since an observer reports only later changes.
  const observer = nameChoices(document);
  await TestBed.createComponent(Turno).whenStable();
  const choice = document.querySelector('[role=combobox]');
  const names = choice
    ?.getAttribute('aria-labelledby')
    ?.split(' ')
    .map((id) => document.getElementById(id));
  // The label has no `id` in the template, so finding it by one proves that it was given one.
  expect(names).toEqual([document.querySelector('label'), choice]);
  observer.disconnect();
});
