/**
 * A list that opens under a mouse at rest isn't pointed at: the kit would highlight the choice there, and Enter would
 * take it.
 */
export function ignoreStillMouse(document: Document): void {
  document.addEventListener(
    'mouseenter',
    (event) => {
      const isChoice = event.target instanceof Element && event.target.matches('[role=option]');
      if (isChoice && !event.movementX && !event.movementY) event.stopImmediatePropagation();
    },
    true,
  );
}
