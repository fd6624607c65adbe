import { TestBed } from '@angular/core/testing';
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
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    },
    press: async (name: string) => {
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
    for (const text of ['   ', ' Puerta reforzada \n']) {
      await type(text);
      await press('Cerrar novedad');
    }
    expect([confirmed, fixture.componentInstance.visible()]).toEqual([['Puerta reforzada'], true]);
  });

  it.each([
    ['wait while the page saves', true],
    ['close it otherwise', false],
  ])('its other buttons %s', async (_, saving) => {
    for (const name of ['Cancelar', 'Cerrar dialog']) {
      const { fixture, confirmed, type, press } = await open(saving);
      await type('Listo');
      await press(name);
      expect([fixture.componentInstance.visible(), confirmed]).toEqual([saving, []]);
      fixture.destroy();
      document.body.replaceChildren();
    }
  });
});
