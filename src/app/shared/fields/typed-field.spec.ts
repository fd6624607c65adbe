/*
 * Checks the three forms an amount takes in an `mvTyped` input: the stored value, the text shown
 * at rest, and the text while somebody writes. Each test binds the input to `valor` through
 * `ngModel` and waits for the page to be stable before it reads the field. Tests that need the
 * focus put the page into the document first.
 */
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
  // Showing a comma must not write back: the model still holds the number 8.125.
  expect([field.value, valor()]).toEqual(['8,125', 8.125]);
  field.value = '18.500.000';
  field.dispatchEvent(new Event('input'));
  await fixture.whenStable();
  // Typed text reaches the model as a string, dots included, not as 18500000.
  expect([field.value, valor()]).toEqual(['18.500.000', '18.500.000']);
  valor.set(null);
  await fixture.whenStable();
  expect(field.value).toBe('');
});

// Columns are the stored value, the text at rest and the text under focus. A whole amount gets
// dots for thousands and loses them on focus, while a decimal comma stays: 1234567.5 shows as
// `1.234.567,5`, then as `1234567,5`.
it.each([
  [685000, '685.000', '685000'],
  [1234567.5, '1.234.567,5', '1234567,5'],
  ['685000', '685.000', '685000'],
  ['18.500.000', '18.500.000', '18500000'],
  ['-1200', '-1.200', '-1200'],
  // Not ours to read: it is sent as it stands.
  ['0.522', '0.522', '0.522'],
  ['9,54', '9,54', '9,54'],
  ['1234.50', '1234.50', '1234.50'],
  ['0800', '0800', '0800'],
  ['$ 5000', '$ 5000', '$ 5000'],
  [950, '950', '950'],
])('shows %s as %s, and while somebody writes there as %s', async (valor, left, writing) => {
  const fixture = TestBed.createComponent(Formulario);
  document.body.append(fixture.nativeElement as HTMLElement);
  fixture.componentInstance.valor.set(valor);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input') ?? new HTMLInputElement();
  expect(field.value).toBe(left);
  field.focus();
  await fixture.whenStable();
  expect(field.value).toBe(writing);
  field.blur();
  // Visiting without typing changes nothing: the dots are back right after the blur, and the value
  // keeps its type, number or string.
  expect([field.value, fixture.componentInstance.valor()]).toEqual([left, valor]);
});

it('keeps all of an amount selected for whoever came by Tab', async () => {
  const fixture = TestBed.createComponent(Formulario);
  document.body.append(fixture.nativeElement as HTMLElement);
  fixture.componentInstance.valor.set(685000);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input') ?? new HTMLInputElement();
  // The browser selects after it has told of the focus.
  field.focus();
  // Focus turns the seven characters of `685.000` into six, and rewriting an input's value can
  // drop its selection. All of the new text, 0 to 6, must end up selected.
  field.select();
  await fixture.whenStable();
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['685000', 0, 6]);
});
