/*
 * Opens two dialogs one over the other and closes them again, to check that `giveFocusBack`
 * returns the focus step by step, and leaves it alone when it's already elsewhere.
 */
import { giveFocusBack } from './focus-back';

const layer = (): HTMLElement => {
  const element = document.createElement('div');
  element.className = 'p-dialog-mask';
  element.innerHTML = '<button>Aceptar</button>';
  return element;
};
const button = (parent: Element): HTMLButtonElement => parent.querySelector('button')!;
/**
 * Mutation observers are called in a microtask, so one awaited promise lets them run.
 */
const observed = (): Promise<void> => Promise.resolve();

it.each([
  ['when it has moved in', false],
  ['at once, as where nothing moves', true],
])('returns from dialog to dialog and to the page, unless somebody else took the focus: taken %s', async (_, atOnce) => {
  document.body.innerHTML = '<main><button>Editar</button><input /></main>';
  const observer = giveFocusBack(document);
  const [first, second] = [layer(), layer()];
  button(document.body).focus();
  for (const dialog of [first, second]) {
    document.body.append(dialog);
    // Here the observer still finds the opener focused; without this wait the focus is already
    // inside, and the opener comes from the `focusin` listener.
    if (!atOnce) await observed();
    button(dialog).focus();
    await observed();
  }
  second.remove();
  await observed();
  expect(document.activeElement).toBe(button(first));
  first.remove();
  await observed();
  expect(document.activeElement).toBe(button(document.body));

  document.body.append(first);
  await observed();
  document.querySelector('input')?.focus();
  first.remove();
  await observed();
  expect(document.activeElement?.localName).toBe('input');
  observer.disconnect();
});
