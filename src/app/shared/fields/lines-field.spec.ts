/*
 * Binds a reactive control to a textarea through the directive and follows one list both ways: the
 * joined text becomes lines at the start, typed lines become joined text on input, and null
 * empties the area.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { LinesField } from './lines-field';

@Component({
  selector: 'mv-config',
  imports: [LinesField, ReactiveFormsModule],
  template: `<textarea mvLines [formControl]="categorias"></textarea>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Config {
  readonly categorias = new FormControl('Hurto|Daño');
}

it('a list kept as one text has a line for each, without the empty ones; what one types stays as typed', async () => {
  const fixture = TestBed.createComponent(Config);
  await fixture.whenStable();
  const { categorias } = fixture.componentInstance;
  const area = (fixture.nativeElement as HTMLElement).querySelector('textarea')!;
  expect(area.value).toBe('Hurto\nDaño');
  // The blank line and the outer spaces are missing from the control's value only: a change that
  // comes from the element isn't written back to it.
  area.value = 'Hurto\n\n  Riña en vía pública \n';
  area.dispatchEvent(new Event('input'));
  await fixture.whenStable();
  expect([categorias.value, area.value]).toEqual(['Hurto|Riña en vía pública', 'Hurto\n\n  Riña en vía pública \n']);
  // Reaches the element at once, so nothing is awaited.
  categorias.setValue(null);
  expect(area.value).toBe('');
});
