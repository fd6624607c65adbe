import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { TypedField } from './typed-field';

@Component({
  imports: [FormsModule, TypedField],
  template: `<input mvTyped [(ngModel)]="valor" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Formulario {
  readonly valor = signal<number | string | null>(8.125);
}

it('shows decimals behind a comma, gives back what was typed, and leaves an untouched number a number', async () => {
  const fixture = TestBed.createComponent(Formulario);
  await fixture.whenStable();
  const { valor } = fixture.componentInstance;
  const field = (fixture.nativeElement as HTMLElement).querySelector('input') ?? new HTMLInputElement();
  expect([field.value, valor()]).toEqual(['8,125', 8.125]);
  field.value = '18.500.000';
  field.dispatchEvent(new Event('input'));
  await fixture.whenStable();
  expect([field.value, valor()]).toEqual(['18.500.000', '18.500.000']);
  valor.set(null);
  await fixture.whenStable();
  expect(field.value).toBe('');
});
