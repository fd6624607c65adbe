import { heirOf, Place, placeOf } from './lost-focus';

/** What the kit lays over the page at the end of the document: dialogs, questions and drawers. */
const LAYERS = '.p-dialog-mask, .p-drawer';

/**
 * A closed dialog gives the focus back to what opened it, which the kit leaves undone: whoever works with the
 * keyboard would begin at the top of the page again.
 */
export function giveFocusBack(document: Document): MutationObserver {
  const openers = new WeakMap<Node, Place>();
  const isLayer = (node: Node): boolean => node instanceof HTMLElement && node.matches(LAYERS);
  const layerOf = (target: EventTarget | null): Element | null => (target instanceof Element ? target.closest(LAYERS) : null);

  /** What had the focus before the layer that has it now. */
  let before: Place | null = null;
  document.addEventListener('focusin', ({ target, relatedTarget }) => {
    if (layerOf(target) !== layerOf(relatedTarget)) before = relatedTarget instanceof HTMLElement ? placeOf(relatedTarget) : null;
  });

  const observer = new MutationObserver((changes) => {
    for (const { addedNodes, removedNodes } of changes) {
      for (const layer of addedNodes) {
        if (!isLayer(layer) || openers.has(layer)) continue;
        // A dialog takes the focus when it has moved in: where somebody wants no motion, that is at once.
        const opener = layer.contains(document.activeElement) ? before : placeOf(document.activeElement as HTMLElement);
        if (opener) openers.set(layer, opener);
      }
      for (const layer of removedNodes) {
        const nobodyHasIt = document.activeElement === document.body || document.activeElement === null;
        const opener = isLayer(layer) && !layer.isConnected && nobodyHasIt ? openers.get(layer) : undefined;
        if (opener) heirOf(opener)?.focus({ preventScroll: true });
      }
    }
  });
  observer.observe(document.body, { childList: true });
  return observer;
}
