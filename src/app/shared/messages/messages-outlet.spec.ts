/*
 * Checks messages and questions through the outlet that displays them, with the real services
 * behind it. Each test calls setup, sends something through Messages or Questions, and then looks
 * at the service's list or at the dialogs in the document. Rendering is driven by hand with
 * TestBed.tick, and the clock is faked where lifetimes or waiting times matter.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Messages } from '@core/messages/messages';
import { Question, Questions } from '@core/messages/questions';
import { MessagesOutlet } from './messages-outlet';

/**
 * The outlet is put into the body because the helpers search the whole document and keyboard
 * events have to travel through it.
 */
async function setup() {
  await TestBed.configureTestingModule({ imports: [MessagesOutlet] }).compileComponents();
  const fixture = TestBed.createComponent(MessagesOutlet);
  document.body.append(fixture.nativeElement);
  TestBed.tick();
  return { messages: TestBed.inject(Messages), questions: TestBed.inject(Questions) };
}

const dialogs = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>('[role=alertdialog]')];
/** The first dialog brings the kit along, which takes its time on a busy machine. */
const until = <Found>(found: () => Found): Promise<Found> => vi.waitFor(found, { timeout: 4000 });
/**
 * Waits until exactly one dialog is open and contains the text. The tick inside the loop renders
 * again on each try, so a dialog that arrives late is still found.
 */
const shown = (text: string): Promise<HTMLElement> =>
  until(() => {
    TestBed.tick();
    expect(dialogs().map((dialog) => dialog.textContent)).toEqual([expect.stringContaining(text)]);
    return dialogs()[0]!;
  });
const press = (dialog: HTMLElement, name: string): void => {
  [...dialog.querySelectorAll('button')].find((button) => button.textContent.trim() === name)!.click();
};

it('a message that tells to wait stays until its sender takes it back, and nothing else goes with it', async () => {
  const { messages } = await setup();
  // Faked before the messages are sent, so that the timers of their cards run on the fake clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const ready = messages.waiting('Generando el enlace…');
  messages.success('Guardado', '', { sticky: true });
  TestBed.tick();
  vi.advanceTimersByTime(60_000);
  const shown = (): string[] => messages.shown().map(({ summary }) => summary);
  expect(shown()).toEqual(['Generando el enlace…', 'Guardado']);
  // The function returned by waiting takes back that one message; the sticky one stays.
  ready();
  expect(shown()).toEqual(['Guardado']);
});

// The repeated error appears once. After 3000 ms the next message pushes out both earlier ones,
// although the error had 6000 ms of its life left. The one sent as kept survives the same step.
it('what was read or is said again makes room for the next one', async () => {
  const { messages } = await setup();
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const shown = (): string[] => messages.shown().map(({ detail }) => detail);
  messages.error('Error', 'Falta el barrio.', { life: 9000 });
  messages.error('Error', 'Falta el barrio.', { life: 9000 });
  messages.warn('Error', 'Falta la ciudad.');
  expect(shown()).toEqual(['Falta el barrio.', 'Falta la ciudad.']);
  vi.advanceTimersByTime(3000);
  messages.success('Registrado', 'Clave: ABC', { life: 9000, kept: true });
  expect(shown()).toEqual(['Clave: ABC']);
  vi.advanceTimersByTime(3000);
  messages.success('Guardado', 'Cambios guardados.');
  expect(shown()).toEqual(['Clave: ABC', 'Cambios guardados.']);
});

describe('questions', () => {
  const question: Question = { header: '¿Eliminar?', message: 'Se elimina <b>Ana</b>\ncon sus turnos.' };

  // Both are asked at once, but shown accepts a single dialog, so the second has to wait for the
  // first answer. Its own reject label replaces the usual "No".
  it('come one after another, as plain text', async () => {
    const { questions } = await setup();
    const answers: unknown[] = [];
    void questions.ask(question).then((yes) => answers.push(yes));
    void questions.ask({ header: 'Segunda', message: '¿Segura?', reject: 'Mejor no' }).then((yes) => answers.push(yes));
    const first = await shown('Se elimina <b>Ana</b>\ncon sus turnos.');
    // The markup in the message must arrive as text, not as an element.
    expect(first.querySelector('b')).toBeNull();
    press(first, 'Sí');
    press(await shown('¿Segura?'), 'Mejor no');
    // The last dialog takes a moment to fade, so answers and dialogs are polled together.
    await until(() => {
      TestBed.tick();
      expect([answers, dialogs()]).toEqual([[true, false], []]);
    });
  });

  it('let what they are about stand out, whatever it is called', async () => {
    const { questions } = await setup();
    void questions.ask({ header: 'Borrar la base', message: ['¿Desea borrar ', { bold: '<i>Norte</i> & Sur' }, ' con 3 prospectos?'] });
    const dialog = await shown('¿Desea borrar <i>Norte</i> & Sur con 3 prospectos?');
    expect(dialog.querySelector('p .font-semibold')!.textContent).toBe('<i>Norte</i> & Sur');
  });

  // Each row holds the options, an input that counts as nothing, and the answer expected for the
  // padded text. Normally three spaces are nothing and the answer is trimmed; with asTyped the
  // spaces around the text survive.
  it.each([
    [{}, '   ', 'Error de digitación'],
    [{ asTyped: true }, '', ' Error de digitación '],
  ])('may ask for a line, which must say something: %o', async (how, nothing, said) => {
    const { questions } = await setup();
    const answer = questions.askText({ header: 'Anular', message: '¿Por qué?', label: 'Motivo', accept: 'Anular', ...how });
    const dialog = await shown('Motivo');
    const field = dialog.querySelector('input')!;
    const accept = (): HTMLButtonElement =>
      [...dialog.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === 'Anular')!;
    const type = (text: string): void => {
      field.value = text;
      field.dispatchEvent(new Event('input'));
      TestBed.tick();
    };
    type(nothing);
    expect(accept().disabled).toBe(true);
    type(' Error de digitación ');
    accept().click();
    expect(await answer).toBe(said);
  });

  // The same question asked twice is queued once, and the second call resolves to false. Of the
  // five keys only the last one answers: the first two come too early, and the held Enter is a
  // repeat.
  it('are read before Enter answers them, however often or long it is pressed, and asked once', async () => {
    const { questions } = await setup();
    vi.useFakeTimers({ toFake: ['Date'] });
    const answers = Promise.all([questions.ask(question), questions.ask(question)]);
    // The accept button is the last one in the dialog.
    const yes = [...(await shown('Ana')).querySelectorAll('button')].at(-1)!;
    /** As a browser does it: the button is pressed unless somebody objects. */
    const key = (name: string, repeat = false): void => {
      const event = new KeyboardEvent('keydown', { key: name, repeat, bubbles: true, cancelable: true });
      // dispatchEvent returns false when a listener has called preventDefault, and a browser would
      // then not click either. The click is made by hand because synthetic key events do not cause
      // one.
      if (yes.dispatchEvent(event)) yes.click();
    };
    key('Enter');
    key(' ');
    // Passes the 500 ms for which a question is only read.
    vi.advanceTimersByTime(600);
    key('Enter', true);
    expect(questions.pending()).toHaveLength(1);
    key('Enter');
    expect([await answers, questions.pending()]).toEqual([[true, false], []]);
  });

  // The message card must not take the key away from the dialog. The answer is awaited because it
  // comes after the dialog has faded.
  it('Escape answers no, also while a message is shown', async () => {
    const { questions, messages } = await setup();
    const answer = questions.ask(question);
    await shown('Ana');
    messages.success('Guardado');
    TestBed.tick();
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    expect(await answer).toBe(false);
  });

  it('go with the page that asked them', async () => {
    const { questions } = await setup();
    const answers = Promise.all([questions.ask(question), questions.ask(question)]);
    await shown('Ana');
    // Changing the query string is enough of a navigation to withdraw the open question with a no.
    await TestBed.inject(Router).navigateByUrl('/?otra');
    expect(await answers).toEqual([false, false]);
    await until(() => {
      TestBed.tick();
      expect(dialogs()).toEqual([]);
    });
  });
});

describe('messages', () => {
  it('go by themselves, but not while somebody points at them', async () => {
    const { messages } = await setup();
    vi.useFakeTimers();
    messages.warn('Falta la ciudad');
    messages.info('Siga', '', { sticky: true });
    // Renders the cards, which start their timers on creation.
    TestBed.tick();
    const card = document.querySelector('mv-message-card')!;
    const texts = (): string[] => messages.shown().map(({ summary }) => summary);
    // Stops the timer of the first card, the warning. It outlasts a minute that way and goes once
    // the mouse has left, while the sticky message remains.
    card.dispatchEvent(new MouseEvent('mouseenter'));
    vi.advanceTimersByTime(60_000);
    expect(texts()).toEqual(['Falta la ciudad', 'Siga']);
    card.dispatchEvent(new MouseEvent('mouseleave'));
    vi.advanceTimersByTime(60_000);
    expect(texts()).toEqual(['Siga']);
  });
});
