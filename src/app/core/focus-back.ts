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

  const observer = new MutationObserver((changes) => {
    for (const { addedNodes, removedNodes } of changes) {
      for (const layer of addedNodes) {
        // The dialog takes the focus only when it has moved in.
        if (isLayer(layer) && !openers.has(layer)) openers.set(layer, placeOf(document.activeElement as HTMLElement));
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
