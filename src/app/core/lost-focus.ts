/** What the Tab key reaches. */
export const FOCUSABLE = ['input', 'textarea', 'select', 'button', 'a[href]', 'summary', '[contenteditable]', '[tabindex]']
  .map((what) => `${what}:not([tabindex="-1"], [disabled], .p-hidden-focusable)`)
  .join();

/** An element, and where it stands, so that its neighbours are found once it is gone. */
export interface Place {
  readonly element: HTMLElement;
  readonly steps: readonly { parent: Element; index: number }[];
}

export function placeOf(element: HTMLElement): Place {
  const steps: { parent: Element; index: number }[] = [];
  for (let at: Element = element; at.parentElement && at.parentElement !== document.body; at = at.parentElement) {
    steps.push({ parent: at.parentElement, index: [...at.parentElement.children].indexOf(at) });
  }
  return { element, steps };
}

const nameOf = ({ localName, title, ariaLabel, textContent }: HTMLElement): string =>
  [localName, title, ariaLabel, title || ariaLabel ? '' : textContent].join(' ');

/** The element itself, or what has come to its place: after a deletion the same button of the next row, or of the one before. */
export function heirOf({ element, steps }: Place): HTMLElement | null {
  if (element.isConnected) return element;
  for (const { parent, index } of steps) {
    if (!parent.isConnected) continue;
    // Another page.
    if (parent.matches('main')) return parent as HTMLElement;
    // Another one altogether, as after the sign-in: its first button would be "Ir al contenido".
    if (parent.matches('app-root')) return parent.querySelector('main');
    for (const part of [parent.children[index], parent.children[index - 1], parent]) {
      const choices = part ? [part, ...part.querySelectorAll('*')].filter((one): one is HTMLElement => one.matches(FOCUSABLE)) : [];
      const heir = choices.find((one) => nameOf(one) === nameOf(element)) ?? choices[0];
      if (heir) return heir;
    }
  }
  return null;
}

const isFree = (element: HTMLElement): boolean => element.isConnected && !element.matches(':disabled') && !element.closest('[inert]');

/**
 * Whoever works by keyboard doesn't fall back to the page's top when what had the focus is deleted, or locked while
 * it saves. Gives the look that is due after each drawing.
 */
export function followFocus(document: Document): () => void {
  let last: Place | null = null;
  let byKeyboard = false;
  const onInput = ({ type }: Event): void => {
    byKeyboard = type === 'keydown';
  };
  document.addEventListener('keydown', onInput, true);
  document.addEventListener('pointerdown', onInput, true);
  document.addEventListener('focusin', ({ target }) => {
    last = placeOf(target as HTMLElement);
  });
  document.addEventListener('focusout', ({ target, relatedTarget }) => {
    // Left on purpose, rather than gone or locked.
    queueMicrotask(() => {
      if (!relatedTarget && last?.element === target && isFree(target as HTMLElement)) last = null;
    });
  });
  return () => {
    if (!last || !byKeyboard || document.activeElement !== document.body) return;
    const heir = heirOf(last);
    if (heir && isFree(heir)) heir.focus({ preventScroll: true });
  };
}
