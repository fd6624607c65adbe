import { DestroyRef, inject } from '@angular/core';

/** What would act on the next row, or send a form once more. Paging and the like are `data-quick`. */
const ACTS = '.row-action:not([data-quick]), [type=submit]';
/** What would take the next photo, person or file. */
const TAKES = /^(Quitar|Eliminar|Borrar)/;

function takesOne(target: EventTarget | null): boolean {
  const button = target instanceof Element ? target.closest('button') : null;
  if (!button) return false;
  return button.matches(ACTS) || [button.title, button.ariaLabel, button.textContent].some((name) => TAKES.test(name?.trim() ?? ''));
}

/** The last click that was the second half of a double one, or came from a key held down. */
let half: Event | null = null;

/** Whether this runs because of the second half of a double click. */
export const isSecondHalf = (): boolean => !!half && half.eventPhase !== Event.NONE;

/**
 * The second half of a double click hits whatever has taken the place of what was pressed: the next row, or the same
 * button, which by now says the opposite. So it starts no `operation` and takes no row. Where the first half met a grey
 * button, the second counts. Called once, when the console starts.
 */
export function guardSecondHalves(): void {
  const gone = new AbortController();
  inject(DestroyRef).onDestroy(() => {
    gone.abort();
  });
  const first = { capture: true, signal: gone.signal };
  // A grey button hears of no click, but of the finger that comes down on it.
  let presses = 0;
  let heard = { detail: 0, presses: 0 };
  let isHeld = false;
  const onKey = (event: KeyboardEvent): void => {
    isHeld = event.repeat;
  };
  document.addEventListener('keydown', onKey, first);
  document.addEventListener('keyup', onKey, first);
  document.addEventListener(
    'pointerdown',
    () => {
      presses++;
    },
    first,
  );
  document.addEventListener(
    'click',
    (event) => {
      // A key's click counts none.
      const isAnother = event.detail > 1 ? event.detail - heard.detail === presses - heard.presses : !event.detail && isHeld;
      if (event.detail) heard = { detail: event.detail, presses };
      if (!isAnother) return;
      half = event;
      if (!takesOne(event.target)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    first,
  );
}
