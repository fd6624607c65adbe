/*
 * Works the dialog through the page's DOM, as a person would: `open` renders it, `type` and
 * `press` act on the drawn controls, and `confirmed` gathers what `confirm` emits. The cases then
 * compare those comments with `visible`. One covers what is handed over, the other leaving during
 * a save and after it.
 */
import { TestBed } from '@angular/core/testing';
import { Questions } from '@core/messages/questions';
import { CerrarCasoDialog } from './cerrar-caso-dialog';

async function open(saving: boolean) {
  const fixture = TestBed.createComponent(CerrarCasoDialog);
  const confirmed: string[] = [];
  fixture.componentInstance.confirm.subscribe((comentario) => confirmed.push(comentario));
  fixture.componentRef.setInput('saving', saving);
  fixture.componentRef.setInput('visible', true);
  await fixture.whenStable();
  const buttons = (): HTMLButtonElement[] => [...document.querySelectorAll<HTMLButtonElement>('.p-dialog button')];
  return {
    fixture,
    confirmed,
    type: async (text: string) => {
      const field = document.querySelector('textarea')!;
      field.value = text;
      // Setting `value` from a script fires no event, and the form binding only hears `input`.
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    },
    press: async (name: string) => {
      // A button without an aria label goes by its text.
      buttons()
        .find((button) => (button.ariaLabel ?? button.textContent.trim()) === name)!
        .click();
      await fixture.whenStable();
    },
  };
}

describe('CerrarCasoDialog', () => {
  it('hands over the trimmed comment and stays open; blanks are no comment', async () => {
    const { fixture, confirmed, type, press } = await open(false);
    // The blanks trim to nothing and emit nothing, so one comment arrives from two presses.
    for (const text of ['   ', ' Puerta reforzada \n']) {
      await type(text);
      await press('Cerrar novedad');
    }
    expect([confirmed, fixture.componentInstance.visible()]).toEqual([['Puerta reforzada'], true]);
  });

  it.each([
    ['Cancelar', false],
    ['Cerrar dialog', true],
    ['Escape', true],
  ])('%s waits for a running save, and then leaves', async (way, asks) => {
    // Every question is answered with yes, so leaving depends only on whether it was allowed.
    const ask = vi.spyOn(TestBed.inject(Questions), 'ask').mockResolvedValue(true);
    const { fixture, confirmed, type, press } = await open(false);
    await type('Listo');
    const leave = async () => {
      if (way !== 'Escape') return press(way);
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      await fixture.whenStable();
    };
    fixture.componentRef.setInput('saving', true);
    await fixture.whenStable();
    await leave();
    // During the save the dialog stays without even asking.
    expect([fixture.componentInstance.visible(), ask.mock.calls.length]).toEqual([true, 0]);

    fixture.componentRef.setInput('saving', false);
    await fixture.whenStable();
    await leave();
    await vi.waitFor(() => expect(fixture.componentInstance.visible()).toBe(false));
    // With "Listo" typed, "Cancelar" leaves with 0 questions, the other two ways after 1.
    expect([ask.mock.calls.length, confirmed]).toEqual([Number(asks), []]);
  });
});
