/*
 * Types into the number field of a small host component and checks two things after each step: the
 * value in the bound signal and the text that is seen. The helper open() renders the component and
 * hands back actions that wait until Angular has settled before they read. One test follows text
 * that can be taken, the other text that can't, up to the button that would send it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { NUMBER_FIELD } from './whole-number';

@Component({
  selector: 'mv-intervalo',
  imports: [FormsModule, NUMBER_FIELD],
  template: `
    <p-inputnumber suffix=" días" [showButtons]="true" [min]="1" [max]="3650" [(ngModel)]="dias" />
    <button type="submit" (click)="sent.set(dias())">Guardar</button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Intervalo {
  readonly dias = signal<number | null>(3650);
  readonly sent = signal<number | null>(null);
}

async function open() {
  const fixture = TestBed.createComponent(Intervalo);
  const page = fixture.nativeElement as HTMLElement;
  // Focus goes only to elements that are in the document, and write() begins with it.
  document.body.append(page);
  await fixture.whenStable();
  const field = page.querySelector('input')!;
  const { dias, sent } = fixture.componentInstance;
  return {
    field,
    dias,
    write: async (text: string): Promise<unknown> => {
      field.focus();
      field.value = text;
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await fixture.whenStable();
      return [dias(), field.value];
    },
    leave: async (): Promise<unknown> => {
      field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
      field.blur();
      await fixture.whenStable();
      return [dias(), field.value];
    },
    send: (): number | null => {
      // Emptied first, so that null afterwards means the click never reached the button's handler.
      sent.set(null);
      page.querySelector<HTMLElement>('[type=submit]')!.click();
      return sent();
    },
    press: async (button: string): Promise<unknown> => {
      page.querySelector(button)!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
      page.querySelector(button)!.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }));
      await fixture.whenStable();
      return [dias(), field.value];
    },
    set: async (value: number): Promise<string> => {
      dias.set(value);
      await fixture.whenStable();
      return field.value;
    },
  };
}

it('follows what is written, as people write numbers', async () => {
  const { write, leave, press } = await open();
  expect(await write('6')).toEqual([6, '6']);
  expect(await write('')).toEqual([null, '']);
  // The last one has lost the end of its suffix: " días" contains "dí", so read() drops it and
  // 1500 is left.
  for (const text of ['1.500', ' 1500 ', '1500 dí']) {
    await write(text);
    expect(await leave()).toEqual([1500, '1500 días']);
  }
  await write('9');
  expect(await press('.p-inputnumber-increment-button')).toEqual([10, '10 días']);
});

it.each(['2,5', '2.5', '9000', '0', 'diez'])('keeps %s and the form, instead of making another number of it', async (text) => {
  const { field, write, leave, press, send, set } = await open();
  // The first character may count for a moment: of "2,5" the model takes 2, then goes back to the
  // settled 3650.
  await write(text.charAt(0));
  await write(text);
  expect(await leave()).toEqual([3650, text]);
  expect(field.getAttribute('aria-invalid')).toBe('true');
  expect(send()).toBeNull();
  expect(await press('.p-inputnumber-increment-button')).toEqual([3650, text]);
  await write('7');
  expect(send()).toBe(7);
  await write(text);
  // Another record is opened.
  expect(await set(30)).toBe('30 días');
  expect(send()).toBe(30);
});
