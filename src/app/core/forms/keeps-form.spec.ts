import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { keepHalfTyped } from './keeps-form';

it('leads a press back to an hour of which a part is missing, but not from another dialog, and not the way out', () => {
  TestBed.runInInjectionContext(keepHalfTyped);
  document.body.innerHTML = `
    <div role="dialog"><input type="time" /><button class="p-button">Guardar</button><button class="p-button p-button-text">Cancelar</button></div>
    <div role="dialog"><button class="p-button">Aceptar</button></div>`;
  const field = document.querySelector('input')!;
  const sent: (string | null)[] = [];
  for (const button of document.querySelectorAll('button')) button.onclick = () => sent.push(button.textContent);
  const pressAll = (): void => {
    for (const button of document.querySelectorAll('button')) button.click();
  };

  Object.defineProperty(field, 'validity', { value: { badInput: true }, configurable: true });
  pressAll();
  expect([sent.splice(0), document.activeElement]).toEqual([['Cancelar', 'Aceptar'], field]);
  const told = TestBed.inject(Messages).shown();
  expect(told.map(({ summary }) => summary)).toEqual(['Falta una parte de la fecha o de la hora.']);
  Object.defineProperty(field, 'validity', { value: { badInput: false } });
  pressAll();
  expect(sent).toEqual(['Guardar', 'Cancelar', 'Aceptar']);
});
