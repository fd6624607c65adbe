/*
 * Drives the form dialog from two small hosts, through the document, as someone with keyboard and
 * mouse would. The first host holds the open, busy and error states as signals, so a test can play
 * the page that saves; the second has fields to change, for what happens on leaving. Rendering and
 * opening take time, so the tests wait for the form to appear before they touch it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { Questions } from '@core/messages/questions';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { FormDialog } from './form-dialog';

@Component({
  selector: 'mv-armas',
  imports: [FormDialog],
  template: `
    <mv-form-dialog
      header="Nueva arma"
      [saveLabel]="boton()"
      [(visible)]="abierto"
      [busy]="guardando()"
      [dismissable]="true"
      (save)="guardar()"
    >
      <ng-template>
        <input name="serie" /><input name="placa" />
        @if (falta(); as texto) {
          <p role="alert">{{ texto }}</p>
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Armas {
  readonly abierto = signal(false);
  readonly guardando = signal(false);
  readonly boton = signal('Guardar');
  readonly falta = signal('');
  readonly guardar = vi.fn();
}

it('makes its form anew at each opening, and saves by Enter once', async () => {
  const fixture = TestBed.createComponent(Armas);
  await fixture.whenStable();
  const { abierto, guardando, guardar } = fixture.componentInstance;
  const serie = () => document.querySelector<HTMLInputElement>('[role=dialog] input');

  abierto.set(true);
  await vi.waitFor(() => expect(serie()).not.toBeNull());
  serie()!.value = '123';
  serie()!.focus();
  // Submits as Enter in a field would, through the form and not through the save button.
  serie()!.form!.requestSubmit();
  guardando.set(true);
  await fixture.whenStable();
  // The save is still running, so this submit must not reach the host: the count below stays at 1.
  serie()!.form!.requestSubmit();
  expect(guardar).toHaveBeenCalledTimes(1);

  abierto.set(false);
  await vi.waitFor(() => expect(serie()).toBeNull());
  abierto.set(true);
  // The 123 typed before is gone because the field is a new element, made with the new opening.
  await vi.waitFor(() => expect(serie()?.value).toBe(''));
});

it('lets nothing be typed or closed while it waits for its save, and goes on where it was', async () => {
  const fixture = TestBed.createComponent(Armas);
  const { abierto, guardando } = fixture.componentInstance;
  const serie = () => document.querySelector<HTMLInputElement>('[role=dialog] input');
  abierto.set(true);
  await vi.waitFor(() => expect(serie()).not.toBeNull());
  serie()!.focus();

  guardando.set(true);
  await fixture.whenStable();
  expect(serie()!.form!.inert).toBe(true);
  // Focus is dropped by hand, so that its return after the save is what the check further down
  // sees.
  serie()!.blur();
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  const mask = document.querySelector('.p-dialog-mask');
  // The host allows closing by a press beside the dialog, so only the running save can keep it
  // open here.
  mask?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  expect(abierto()).toBe(true);

  guardando.set(false);
  await vi.waitFor(() => expect(document.activeElement).toBe(serie()));
  expect(serie()!.form!.inert).toBe(false);
  // The same press as before now closes it, which shows that the earlier one was held back and had
  // not simply missed.
  mask?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  expect(abierto()).toBe(false);
});

it('leaves the focus to whoever is faster than its opening, and otherwise begins at the first field', async () => {
  const fixture = TestBed.createComponent(Armas);
  const { abierto } = fixture.componentInstance;
  const field = (name: string) => document.querySelector<HTMLInputElement>(`[role=dialog] [name=${name}]`);
  // Long enough for a focus that the opening might set late; without this pause the check could
  // pass before the focus was taken away.
  const opened = () => new Promise((done) => setTimeout(done, 100));
  abierto.set(true);
  await vi.waitFor(() => expect(field('placa')).not.toBeNull());
  field('placa')!.focus();
  await opened();
  expect(document.activeElement).toBe(field('placa'));

  abierto.set(false);
  await vi.waitFor(() => expect(field('placa')).toBeNull());
  abierto.set(true);
  await vi.waitFor(() => expect(document.activeElement).toBe(field('serie')));
});

it('shows why it was not saved, which may lie far below: at each press, and when a refusal comes', async () => {
  const fixture = TestBed.createComponent(Armas);
  const { abierto, falta, guardando, guardar } = fixture.componentInstance;
  const shown = vi.spyOn(Element.prototype, 'scrollIntoView');
  const form = () => document.querySelector<HTMLFormElement>('[role=dialog] form');
  guardar.mockImplementation(() => {
    falta.set('Falta la serie.');
  });
  abierto.set(true);
  await vi.waitFor(() => expect(form()).not.toBeNull());
  // The second press sets the same text again, so the signal doesn't change; the message has to be
  // scrolled to nevertheless.
  for (const times of [1, 2]) {
    form()!.requestSubmit();
    TestBed.tick();
    expect(shown).toHaveBeenCalledTimes(times);
  }
  guardando.set(true);
  // The busy state must be rendered once before it ends; set to true and back without a pass
  // between, it would look as if nothing had happened.
  TestBed.tick();
  guardando.set(false);
  falta.set('Ya hay una con esa serie.');
  TestBed.tick();
  expect(shown).toHaveBeenCalledTimes(3);
  // The contexts hold the element each call was made on, so this tells that the message itself was
  // scrolled to and not some other part.
  expect(shown.mock.contexts.at(-1)).toBe(form()!.querySelector('[role=alert]'));
});

it('takes no press while it closes: the second half of a double click would store the same again', async () => {
  const fixture = TestBed.createComponent(Armas);
  const { abierto, guardar } = fixture.componentInstance;
  abierto.set(true);
  await vi.waitFor(() => expect(document.querySelector('[role=dialog] form')).not.toBeNull());
  const dialog = document.querySelector<HTMLElement>('[role=dialog]')!;
  guardar.mockImplementation(() => {
    abierto.set(false);
  });
  dialog.querySelector('form')!.requestSubmit();
  // Comes before any rendering, when the dialog is not inert yet, so the single call can't be owed
  // to that.
  dialog.querySelector('form')!.requestSubmit();
  expect(guardar).toHaveBeenCalledTimes(1);
  // The dialog becomes inert in the change detection pass that sees it is no longer visible.
  TestBed.tick();
  expect(dialog.inert).toBe(true);
});

it('has nothing to save, by its button or by Enter, where a record can only be read', async () => {
  const fixture = TestBed.createComponent(Armas);
  const { abierto, boton, guardar } = fixture.componentInstance;
  boton.set('');
  abierto.set(true);
  const buttons = () => Array.from(document.querySelectorAll('.p-dialog-footer button'), ({ textContent }) => textContent.trim());
  await vi.waitFor(() => expect(buttons()).toEqual(['Cancelar']));
  // The form is there even without a save button, so Enter could still submit it; that must not
  // reach the host either.
  document.querySelector<HTMLFormElement>('[role=dialog] form')!.requestSubmit();
  expect(guardar).not.toHaveBeenCalled();
});

@Component({
  selector: 'mv-notas',
  imports: [FormDialog, FormsModule, ToggleSwitch],
  template: `
    <mv-form-dialog header="Nueva nota" [(visible)]="abierto">
      <ng-template>
        <input type="search" />
        <input name="archivo" />
        <p-toggleswitch [(ngModel)]="urgente" />
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Notas {
  /**
   * Open from the start, so each case begins with the dialog already on its way in.
   */
  readonly abierto = signal(true);
  readonly urgente = signal(false);
}

describe('leaving it', () => {
  // Setting a value from code fires no event, so one is sent by hand; it bubbles, so that it can
  // be noticed above the field too.
  const write = (selector: string): void => {
    const field = document.querySelector<HTMLInputElement>(`[role=dialog] ${selector}`)!;
    field.value = 'Llamar a Ana';
    field.dispatchEvent(new Event('input', { bubbles: true }));
  };
  // Gives back a function, so that the table can name a button before the dialog exists. A button
  // goes by its aria-label if it has one, such as the cross, and otherwise by its text.
  const press = (name: string) => (): void => {
    const buttons = Array.from(document.querySelectorAll<HTMLElement>('[role=dialog] button'));
    buttons.find((one) => (one.ariaLabel ?? one.textContent.trim()) === name)!.click();
  };
  const escape = (): void => {
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  };
  const nothing = (): void => undefined;

  // Each row holds what is done to the form, how it is left, and whether that asks first. A typed
  // field and a switch count as changes, a search box doesn't, and Cancelar leaves without a
  // question even after typing.
  it.each([
    ['typed, Escape', () => write('[name=archivo]'), escape, true],
    ['typed, ×', () => write('[name=archivo]'), press('Cerrar'), true],
    ['switched, Escape', () => document.querySelector<HTMLElement>('[role=switch]')!.click(), escape, true],
    ['typed, Cancelar', () => write('[name=archivo]'), press('Cancelar'), false],
    ['looked for something, Escape', () => write('[type=search]'), escape, false],
    ['untouched, Escape', nothing, escape, false],
    ['untouched, ×', nothing, press('Cerrar'), false],
  ])('asks only where something would be lost: %s', async (_, touch, leave, asks) => {
    // The question is answered with no at first, so whoever is asked stays in the dialog.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(false);
    const fixture = TestBed.createComponent(Notas);
    const { abierto } = fixture.componentInstance;
    // It is open once it has taken the focus.
    await vi.waitFor(() => expect(document.activeElement?.matches('[role=dialog] [type=search]')).toBe(true));
    touch();
    await fixture.whenStable();
    leave();
    await fixture.whenStable();
    // Number of questions, then whether it is still open: a row that asks gives 1 and true, one
    // that doesn't gives 0 and false.
    expect([ask.mock.calls.length, abierto()]).toEqual([Number(asks), asks]);
    if (!asks) return;

    // Whoever stays finds it as it was, and may think better of it.
    expect(document.querySelector<HTMLElement>('[role=dialog]')!.inert).toBe(false);
    // Now the answer is yes, and leaving the same way a second time has to ask again and close it.
    ask.mockResolvedValue(true);
    leave();
    await vi.waitFor(() => expect(abierto()).toBe(false));
  });
});
