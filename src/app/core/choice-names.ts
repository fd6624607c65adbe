const UNNAMED = 'span[role=combobox][id]:not([aria-labelledby])';

/**
 * The kit draws a list of choices as a `span`, which a `label` can't name: a screen reader would say only what
 * is chosen. Each gets the name of the label that was written for it.
 */
export function nameChoices(document: Document): MutationObserver {
  const name = (choice: Element): void => {
    const label = document.querySelector(`label[for=${JSON.stringify(choice.id)}]`);
    if (!label) return;
    label.id ||= `${choice.id}-label`;
    choice.setAttribute('aria-labelledby', `${label.id} ${choice.id}`);
  };
  const observer = new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) {
      if (target instanceof Element && target.matches(UNNAMED)) name(target);
      for (const node of addedNodes) if (node instanceof Element) node.querySelectorAll(UNNAMED).forEach(name);
    }
  });
  // A field may get its `id` after it has got its place.
  observer.observe(document.body, { childList: true, subtree: true, attributeFilter: ['id'] });
  return observer;
}
