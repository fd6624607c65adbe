import { DestroyRef, inject } from '@angular/core';
import { Messages } from '@core/messages/messages';

/** What sends a form, or leaves the part of it in which the field stands. Beside it, "Cancelar" is grey or only text. */
const SENDS = '.p-button:not(.p-button-text, .p-button-secondary), [type=submit], [role=tab], mv-section-rail button';

/** The kit's tabs change by these keys without a click. */
const OPENS_TAB: readonly string[] = ['Enter', ' '];

const formOf = (element: Element): Element => element.closest('[role=dialog]') ?? document.body;

/**
 * What was typed and can't be taken, a day that doesn't exist or a name that nobody has, stays in its field. While
 * there is a reason, nothing is sent from its form, whatever button it has: the press leads back to the field and
 * says why. Called as a field is made:
 *
 *   keepsForm(() => this.input().nativeElement, this.why);
 */
export function keepsForm(control: () => HTMLElement, why: () => string): void {
  leadBack((form) => {
    const reason = why();
    return reason && formOf(control()) === form ? { control: control(), reason } : null;
  });
}

/** The browser's own fields for days and hours count as empty while a part is missing. Called once, when the console starts. */
export function keepHalfTyped(): void {
  leadBack((form) => {
    const control = Array.from(form.querySelectorAll('input')).find(({ validity }) => validity.badInput);
    return control
      ? { control, reason: control.type === 'number' ? 'Eso no es un número.' : 'Falta una parte de la fecha o de la hora.' }
      : null;
  });
}

function leadBack(find: (form: Element) => { control: HTMLElement; reason: string } | null): void {
  const messages = inject(Messages);
  const press = (event: Event): void => {
    const button = event.target instanceof Element && event.target.closest(SENDS);
    const found = button && find(formOf(button));
    if (!found) return;
    const { control, reason } = found;
    event.preventDefault();
    event.stopImmediatePropagation();
    // Once left, it shows its reason, also to whoever pressed Enter in it.
    control.focus();
    control.blur();
    control.focus();
    messages.warn(reason);
  };
  const key = (event: KeyboardEvent): void => {
    if (OPENS_TAB.includes(event.key) && event.target instanceof Element && event.target.matches('p-tab')) press(event);
  };
  document.addEventListener('click', press, true);
  document.addEventListener('keydown', key, true);
  inject(DestroyRef).onDestroy(() => {
    document.removeEventListener('click', press, true);
    document.removeEventListener('keydown', key, true);
  });
}
