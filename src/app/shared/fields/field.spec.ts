/*
 * Renders `mv-field` around a plain input and a PrimeNG select, and reads the DOM to see how
 * label, help and control are tied together. The second test types into the `mvCapitals` input and
 * compares text, model and caret. Both start from a fresh host that `ficha` has rendered.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Capitals } from './capitals';
import { Field } from './field';

@Component({
  selector: 'mv-ficha',
  imports: [Capitals, Field, FormsModule, InputText, Select],
  template: `
    <mv-field label="Camisa" required><input pInputText mvCapitals [(ngModel)]="camisa" /></mv-field>
    <mv-field label="Género" help="Como en la cédula."><p-select [options]="['Femenino']" /></mv-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Ficha {
  camisa = '';
}

async function ficha() {
  const fixture = TestBed.createComponent(Ficha);
  // `Field` joins label and control only after the first render, so before this the label has no
  // `for`.
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  return { form: fixture.componentInstance, page, labels: Array.from(page.querySelectorAll('label')) };
}

it('a field gives its name to the control inside, also to one of the kit', async () => {
  const { page, labels } = await ficha();
  expect(labels.map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim())).toEqual(['Camisa *', 'Género']);
  expect(labels[0]!.control).toBe(page.querySelector('input'));
  const select = page.querySelector<HTMLElement>('[role=combobox]')!;
  expect(select.getAttribute('aria-labelledby')).toBe(labels[1]!.id);
  expect(page.querySelector(`#${select.getAttribute('aria-describedby')!}`)?.textContent).toBe('Como en la cédula.');
  expect([labels[0]!.control, select].map((one) => one?.getAttribute('aria-required'))).toEqual(['true', null]);
  document.body.append(page);
  // `for` alone would not focus the select: the click listener that `Field` puts on its label
  // does.
  labels[1]!.click();
  expect(document.activeElement).toBe(select);
});

it('capitals come while one types, and the caret stays', async () => {
  const { page, form } = await ficha();
  const field = page.querySelector('input')!;
  field.value = 'xl';
  // The caret stands between x and l, because rewriting the value would otherwise send it to the
  // end.
  field.setSelectionRange(1, 1);
  field.dispatchEvent(new InputEvent('input'));
  expect([field.value, form.camisa, field.selectionStart]).toEqual(['XL', 'XL', 1]);
});
