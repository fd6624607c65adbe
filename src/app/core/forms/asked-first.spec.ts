/*
 * Saves a `draft` whose stored record somebody else may have changed meanwhile, to check when
 * `askedFirst` puts a question and what is stored after each answer. `open` starts the form and
 * fixes the answer, `colleague` changes the record behind the form's back, and `press` saves and
 * waits until the operation is over.
 */
import { TestBed } from '@angular/core/testing';
import { Questions } from '@core/messages/questions';
import { of, throwError } from 'rxjs';
import { askedFirst } from './asked-first';
import { draft } from './draft';
import { operation } from './operation';

interface Citacion {
  texto: string;
  dia: string;
  hora: string;
  nota: string;
}

describe('what is asked before it is replaced', () => {
  function open(answer: boolean) {
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(answer);
    let stored: Citacion = { texto: 'Se cita', dia: '2026-03-05', hora: '09:00', nota: '' };
    const [form, guardar] = TestBed.runInInjectionContext(() => [
      draft<Citacion>({
        together: [['dia', 'hora']],
        asked: askedFirst<Citacion>({ texto: 'Carta', dia: ({ dia, hora }) => `${dia} a las ${hora}` }),
      }),
      operation(),
    ]);
    form.start(stored);
    const failed = vi.fn();
    const press = async (isLost = false): Promise<void> => {
      const write = (body: Citacion) => {
        // The body is stored before the failure, so a lost answer leaves the record changed.
        stored = body;
        return isLost ? throwError(() => new Error('No answer')) : of(stored);
      };
      guardar.run(form.save({ read: () => of(stored), write }), { failed });
      await vi.waitFor(() => {
        expect(guardar.busy()).toBe(false);
      });
    };
    const colleague = (change: Partial<Citacion>): void => {
      // A new object, so that the one the form was started with stays as it was.
      stored = { ...stored, ...change };
    };
    // Searched as text, so the tests don't depend on how the arguments of `ask` are built.
    const asked = (): string => JSON.stringify(ask.mock.calls);
    return { form, press, colleague, failed, asked, ask, stored: () => stored };
  }

  it('isn’t asked while only one has changed it', async () => {
    const { form, press, colleague, ask, stored } = open(false);
    Object.assign(form.form()!, { texto: 'Se le cita' });
    colleague({ hora: '10:00', nota: 'suya' });
    await press();
    expect(ask).not.toHaveBeenCalled();
    expect(stored()).toEqual({ texto: 'Se le cita', dia: '2026-03-05', hora: '10:00', nota: 'suya' });
  });

  // The form changed only the day and the colleague only the hour, but the two go together: a yes
  // stores 09:00 with the new day, a no keeps 10:00 with the old one. The colleague's `nota` stays
  // in both cases, as the form never touched it.
  it.each([
    ['sent', true, { texto: 'Se le cita', dia: '2026-03-06', hora: '09:00', nota: 'suya' }],
    ['left, and nobody is told of a failure', false, { texto: 'Queda citado', dia: '2026-03-05', hora: '10:00', nota: 'suya' }],
  ])('is shown as it is stored now, and then %s, also when it was read again meanwhile', async (_, answer, result) => {
    const { form, press, colleague, failed, asked, stored } = open(answer);
    Object.assign(form.form()!, { texto: 'Se le cita', dia: '2026-03-06' });
    colleague({ texto: 'Queda citado', hora: '10:00', nota: 'suya' });
    // Reading the record again must not make the colleague's change pass for one the person has
    // agreed to replace.
    form.take(stored());
    await press();
    expect(asked()).toContain('Queda citado');
    expect(asked()).toContain('2026-03-05 a las 10:00');
    expect([stored(), failed.mock.calls.length, form.form()?.texto]).toEqual([result, 0, 'Se le cita']);
  });

  it('is asked once, also when the answer of the save got lost', async () => {
    const { form, press, colleague, ask, stored } = open(true);
    Object.assign(form.form()!, { texto: 'Se le cita', dia: '2026-03-06' });
    colleague({ texto: 'Queda citado', hora: '10:00' });
    await press(true);
    Object.assign(form.form()!, { texto: 'Se le cita ya' });
    // What is stored now is what the form itself sent in the lost try, so the second save has
    // nobody else's change to ask about.
    await press();
    expect(ask).toHaveBeenCalledTimes(1);
    expect(stored()).toEqual({ texto: 'Se le cita ya', dia: '2026-03-06', hora: '09:00', nota: '' });
  });
});
