/*
 * Lays out two dialogs by hand and presses their buttons while a time field reports an incomplete
 * entry, then once more when it is complete. The buttons log their text, which shows the presses
 * that got through.
 */
import { TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { keepHalfTyped } from './keeps-form';

it('leads a press back to an hour of which a part is missing, but not from another dialog, and not the way out', () => {
  TestBed.runInInjectionContext(keepHalfTyped);
  document.body.innerHTML = `
    <div role="dialog"><input type="time" /><button class="p-button">Guardar</button><button class="p-button p-button-text">Cancelar</button></div>
    <div role="dialog"><button class="p-button">Aceptar</button></div>`;
  const tab = document.querySelector('[role=dialog]')!.appendChild(document.createElement('p-tab'));
  tab.role = 'tab';
  const field = document.querySelector('input')!;
  const sent: (string | null)[] = [];
  for (const button of document.querySelectorAll('button')) button.onclick = () => sent.push(button.textContent);
  const pressAll = (): void => {
    for (const button of document.querySelectorAll('button')) button.click();
  };

  // Typing can't easily bring a field into this state in a test, so its validity is replaced. It
  // must be configurable, or the second definition below would throw.
  Object.defineProperty(field, 'validity', { value: { badInput: true }, configurable: true });
  pressAll();
  // `splice(0)` also empties the log, so the last check starts afresh.
  expect([sent.splice(0), document.activeElement]).toEqual([['Cancelar', 'Aceptar'], field]);
  // The kit's tabs change by Enter without a click.
  const enter = (): boolean => tab.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  // `dispatchEvent` gives false when a listener has prevented the default, which needs a
  // cancelable event.
  expect(enter()).toBe(false);
  const told = TestBed.inject(Messages).shown();
  expect(told.map(({ summary }) => summary)).toEqual(['Falta una parte de la fecha o de la hora.']);
  Object.defineProperty(field, 'validity', { value: { badInput: false } });
  pressAll();
  expect([sent, enter()]).toEqual([['Guardar', 'Cancelar', 'Aceptar'], true]);
});
