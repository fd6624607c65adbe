/*
 * Drives the employee field through a real form control, with the server's answers given by hand
 * and the clock under the test's control. `open` mounts the field with a first value, notes each
 * change the form is told of, and returns helpers that type, leave the field, collect requests and
 * let time pass. The tests follow one person from lookup or search to the value in the form,
 * including answers that come late or fail.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { EmployeeSelect, toOpt } from './employee-select';

/**
 * Capitals and a double blank, as records may hold them; the label has to come out as "Ana María
 * Gil".
 */
const ANA = { _id: 'a', nombres: 'ANA  MARÍA', apellidos: 'GIL', cedula: '52' };
/**
 * Without a document number the label ends in its dot, as only the blank after it is trimmed.
 */
const LUIS = { _id: 'l', nombres: 'luis', apellidos: 'DE LA TORRE', cedula: null };

@Component({
  imports: [EmployeeSelect, ReactiveFormsModule],
  template: '<mv-employee-select [formControl]="persona" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Page {
  readonly persona = new FormControl<string | null>(null);
}

function open(value: string | null = null) {
  const fixture = TestBed.createComponent(Page);
  const http = TestBed.inject(HttpTestingController);
  const { persona } = fixture.componentInstance;
  const changes: (string | null)[] = [];
  persona.valueChanges.subscribe((next) => changes.push(next));
  // Silent, because `changes` is already listening and should hold only what the field itself
  // reports.
  persona.setValue(value, { emitEvent: false });
  TestBed.tick();
  // Time passes twice with a rendering in between, so that timers started by that rendering run
  // out as well.
  const settled = async (): Promise<void> => {
    await vi.advanceTimersByTimeAsync(400);
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(400);
  };
  const box = fixture.nativeElement.querySelector('input') as HTMLInputElement;
  return {
    persona,
    changes,
    box,
    settled,
    // Matching also takes the requests away: a second call gives just those made since. The end of
    // the path keeps `/employees` apart from `/employees/by-ids`.
    asked: (path: string): TestRequest[] => http.match(({ url }) => url.endsWith(path)),
    type: (text: string): void => {
      box.focus();
      box.value = text;
      box.dispatchEvent(new Event('input'));
    },
    leave: async (): Promise<void> => {
      // A made-up key event doesn't move the focus, so the blur has to be done by hand.
      box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', code: 'Tab' }));
      box.blur();
      await settled();
    },
    // Looks through the whole document, so it finds the list wherever it is opened.
    options: (): string[] => Array.from(document.querySelectorAll('[role=option]'), (option) => option.textContent.trim()),
  };
}

describe('EmployeeSelect', () => {
  beforeEach(() => vi.useFakeTimers());

  it('asks once, when the typing has stopped, and hands over the chosen one', async () => {
    const { persona, changes, asked, type, settled, options } = open();
    for (const text of ['a', 'an', ' ana ']) {
      type(text);
      await vi.advanceTimersByTimeAsync(200);
    }
    // Each text came 200 ms after the one before, too soon for a search. The 100 ms that follow
    // bring the pause after the last one to 300 ms, and then a single request goes out, with the
    // blanks around "ana" trimmed.
    expect(asked('/employees')).toEqual([]);
    await vi.advanceTimersByTimeAsync(100);
    const [request, ...others] = asked('/employees');
    expect([request?.request.params.toString(), others]).toEqual(['search=ana&limit=50', []]);
    request?.flush({ items: [ANA, LUIS] });
    await settled();
    expect(options()).toEqual(['Ana María Gil · 52', 'Luis de la Torre ·']);
    document.querySelector<HTMLElement>('[role=option]')?.click();
    await settled();
    // One pick tells the form once and also marks it as touched.
    expect([persona.value, changes, persona.touched]).toEqual(['a', ['a'], true]);
  });

  it('tells nobody that it looks up a written value, and shows no other name meanwhile', async () => {
    const { persona, changes, box, asked, settled } = open('a');
    asked('/employees/by-ids')[0]?.flush({ items: [ANA] });
    await settled();
    expect(box.value).toBe('Ana María Gil · 52');

    // The same person again, already shown: no second request.
    persona.setValue('a', { emitEvent: false });
    expect(asked('/employees/by-ids')).toEqual([]);

    persona.setValue('l', { emitEvent: false });
    const [late] = asked('/employees/by-ids');
    await settled();
    // The request for `l` is still open, and Ana's name must not stand for somebody else.
    expect(box.value).toBe('');
    persona.setValue('x', { emitEvent: false });
    // Writing another id cancels the lookup that was running.
    expect(late?.cancelled).toBe(true);
    asked('/employees/by-ids')[0]?.error(new ProgressEvent('error'));
    await settled();
    // A failed lookup leaves the box empty but the form's value as it was, and the form hears of
    // no change.
    expect([box.value, persona.value, changes]).toEqual(['', 'x', []]);
  });

  it.each<[string, string, string | null, string]>([
    ['deleted text', '', null, ''],
    ['unknown text', 'nadie', null, 'nadie'],
    ['its own text again', 'ana maría gil · 52', 'a', 'Ana María Gil · 52'],
  ])('%s, left behind', async (_, text, value, shown) => {
    const { persona, box, asked, type, leave, settled } = open('a');
    asked('/employees/by-ids')[0]?.flush({ items: [ANA] });
    await settled();
    type(text);
    // Shorter than the pause that a search waits for, so the field is left before it has asked
    // anything.
    await vi.advanceTimersByTimeAsync(50);
    await leave();
    // Flushing a cancelled request would throw.
    for (const request of asked('/employees')) if (!request.cancelled) request.flush({ items: [] });
    await settled();
    expect([persona.value, box.value]).toEqual([value, shown]);
  });

  it('has settled before the press that leaves it arrives, its list still open', async () => {
    const { persona, box, asked, type, settled, options } = open('a');
    asked('/employees/by-ids')[0]?.flush({ items: [ANA] });
    await settled();
    type('luis');
    await settled();
    asked('/employees')[0]?.flush({ items: [LUIS] });
    await settled();
    expect(options()).toHaveLength(1);
    box.blur();
    // No time passes between the blur and this check: the value has to be settled within the blur
    // itself. A button pressed right after would otherwise still read Ana's id. Without Tab, the
    // one person found isn't taken either.
    expect(persona.value).toBeNull();
  });

  it('takes with Tab the only one that was found, also when the answer comes later', async () => {
    const { persona, box, asked, type, leave, settled } = open();
    type('luis');
    await settled();
    asked('/employees')[0]?.flush({ items: [LUIS] });
    await settled();
    await leave();
    expect([persona.value, document.activeElement === box]).toEqual(['l', false]);
    type('ana');
    await leave();
    // The search has gone out but has no answer yet, so there is nobody to take so far.
    expect(persona.value).toBeNull();
    asked('/employees')
      .find(({ cancelled }) => !cancelled)
      ?.flush({ items: [ANA] });
    await settled();
    // The late answer fills the field without pulling the focus back into it.
    expect([persona.value, box.value, document.activeElement === box]).toEqual(['a', 'Ana María Gil · 52', false]);
  });

  // "lina" is the end of "Carolina", and "10834768" starts at the third digit of 1010834768.
  // Though just one person is found, such a match is too weak to be taken unasked: the text stays,
  // the value is null and a message asks for a choice.
  it.each(['lina arboleda', '10834768'])('asks to choose where «%s» was found in the middle of a word', async (text) => {
    const { persona, box, asked, type, leave, settled, options } = open();
    await settled();
    type(text);
    await settled();
    asked('/employees')[0]?.flush({
      items: [{ _id: 'd', nombres: 'DIANA CAROLINA', apellidos: 'ARBOLEDA HURTADO', cedula: '1010834768' }],
    });
    await settled();
    expect(options()).toHaveLength(1);
    await leave();
    expect([persona.value, box.value]).toEqual([null, text]);
    expect(document.body.textContent).toContain(`Elige en la lista a qué corresponde «${text}».`);
  });

  it('takes nobody who only lies under the mouse pointer, and stays in the field while one is picked', async () => {
    const { persona, asked, type, leave, settled } = open();
    type('u');
    await settled();
    asked('/employees')[0]?.flush({ items: [LUIS, ANA] });
    await settled();
    const option = document.querySelector('[role=option]')!;
    // `false` means that the default was prevented, and it is the default of a mouse press that
    // would take the focus from the box.
    expect(option.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }))).toBe(false);
    option.dispatchEvent(new MouseEvent('mouseenter'));
    await leave();
    expect(persona.value).toBeNull();
  });

  it('keeps its value when the list is only looked at', async () => {
    const { persona, asked, leave, settled } = open('a');
    asked('/employees/by-ids')[0]?.flush({ items: [ANA] });
    await settled();
    document.querySelector<HTMLElement>('p-autocomplete button')?.click();
    const [request] = asked('/employees');
    // Opened by its button, the list asks without a search text and sorted by surname.
    expect(request?.request.params.toString()).toBe('limit=50&sort=apellidos&order=asc');
    request?.flush({ items: [LUIS] });
    await settled();
    await leave();
    // Luis was the only one in the list, but nothing was typed, so leaving doesn't take him.
    expect(persona.value).toBe('a');
  });

  it('says that nobody was found only after an answer', async () => {
    const { asked, type, settled, options } = open();
    type('zzz');
    await settled();
    asked('/employees')[0]?.error(new ProgressEvent('error'));
    await settled();
    expect(options()).toEqual(['No se pudo buscar']);
    type('zzzz');
    await settled();
    // An empty answer counts as nobody found; the error before it must read differently.
    asked('/employees')[0]?.flush(null);
    await settled();
    expect(options()).toEqual(['Sin resultados']);
  });
});

it('names a person by capitalised names and document number', () => {
  expect([ANA, LUIS].map((persona) => toOpt(persona).label)).toEqual(['Ana María Gil · 52', 'Luis de la Torre ·']);
});
