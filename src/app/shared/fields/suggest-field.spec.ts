/*
 * Types into a `SuggestField` bound with `ngModel` and checks which value reaches the model, with
 * free texts and with `only`. `open` puts the page into the document, waits for it and returns
 * helpers that act on the input as a person would. `type` and `press` both wait for the field to
 * settle, so they must be awaited before anything is read.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { SuggestField } from './suggest-field';

const NIVELES = [
  { label: 'Curso', value: 'curso_otro' },
  { label: 'Técnico', value: 'tecnico' },
  { label: 'Tecnólogo', value: 'tecnologo' },
];

@Component({
  imports: [FormsModule, SuggestField],
  template: `<mv-suggest-field [only]="only()" [options]="options()" [(ngModel)]="nivel" /><button class="p-button">Guardar</button>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  readonly only = signal(false);
  readonly options = signal<readonly (string | (typeof NIVELES)[number])[]>(NIVELES);
  readonly nivel = signal<string | null>('tecnologo');
}

async function open(only = false) {
  const fixture = TestBed.createComponent(Page);
  const { nivel } = fixture.componentInstance;
  // Set before the first rendering, so the field never starts in the other mode.
  fixture.componentInstance.only.set(only);
  const host = fixture.nativeElement as HTMLElement;
  // An element outside the document can't take the focus.
  document.body.append(host);
  await fixture.whenStable();
  const box = host.querySelector('input')!;
  // Searched in the whole document, as a list of suggestions may be rendered outside the field.
  const options = () => [...document.querySelectorAll<HTMLElement>('[role=option]')];
  const settled = async (): Promise<void> => {
    // One turn isn't enough to rely on: the search runs with a delay of 0, and its answer has yet
    // to be rendered.
    for (let turn = 0; turn < 4; turn++) {
      await new Promise((done) => setTimeout(done, 5));
      await fixture.whenStable();
    }
  };
  const press = async (key: string): Promise<KeyboardEvent> => {
    const event = new KeyboardEvent('keydown', { key, code: key, bubbles: true, cancelable: true });
    box.dispatchEvent(event);
    // A made-up Tab key moves no focus, so the blur that would follow it is called by hand.
    if (key === 'Tab') box.blur();
    await settled();
    return event;
  };
  const type = async (text: string): Promise<void> => {
    box.focus();
    box.value = text;
    // Setting `value` from code fires no event, and the field would not hear of the text.
    box.dispatchEvent(new Event('input'));
    await settled();
  };
  return { fixture, host, nivel, box, options, press, type, settled };
}

it.each(['Enter', 'Tab'])('keeps a text of one’s own, and takes what is typed as it is offered (%s)', async (key) => {
  const { nivel, box, options, press, type } = await open();
  expect(box.value).toBe('Tecnólogo');
  // On its way the text equals the offered `Curso`, which must not stick once more is typed. The
  // stored text ends without the blank; the box may keep it, hence the `trim` there.
  for (const text of ['Curso', 'Curso ', 'Curso de', 'Curso de cocina ']) await type(text);
  await press(key);
  box.blur();
  expect([nivel(), box.value.trim()]).toEqual(['Curso de cocina', 'Curso de cocina']);
  await type('tecnico');
  // Found without its accent, while `Tecnólogo` doesn't contain what was typed.
  expect(options().map(({ textContent }) => textContent.trim())).toEqual(['Técnico']);
  await press(key);
  expect(nivel()).toBe('tecnico');
});

it('shows a stored text that nobody offers, and forgets an emptied one', async () => {
  const { nivel, box, fixture, type } = await open();
  nivel.set('Bachiller');
  await fixture.whenStable();
  expect(box.value).toBe('Bachiller');
  await type('');
  // Emptied means null in the model, not an empty string.
  expect(nivel()).toBeNull();
});

// `cur` fits one suggestion, so Tab takes it as Enter does. `tec` fits two and `zumba` none: the
// text stays in the box, but the model gets null.
it.each([
  ['Enter', 'cur', 'curso_otro', 'Curso'],
  ['Tab', 'cur', 'curso_otro', 'Curso'],
  ['Tab', 'tec', null, 'tec'],
  ['Tab', 'zumba', null, 'zumba'],
])('only what is offered counts: %s after "%s"', async (key, text, value, shown) => {
  const { host, nivel, box, press, type } = await open(true);
  await type(text);
  await press(key);
  expect([nivel(), box.value]).toEqual([value, shown]);
  const sent = vi.fn();
  const button = host.querySelector<HTMLElement>('.p-button')!;
  button.addEventListener('click', sent);
  button.click();
  // While the text stands for no suggestion, the click doesn't reach the button's own listener,
  // and an alert shows instead.
  expect(sent).toHaveBeenCalledTimes(value ? 1 : 0);
  expect(host.querySelector('[role=alert]') !== null).toBe(!value);
});
