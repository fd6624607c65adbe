let names = 0;

/** What a row, or a card of a list, is about: its first filled cell, or its heading. */
function subjectOf(button: HTMLElement): Element | undefined {
  const row = button.closest('tr, li, article');
  const parts = row instanceof HTMLTableRowElement ? [...row.cells] : [...(row?.querySelectorAll('h2, h3, h4, strong') ?? [])];
  const subject = parts.find((part) => part.textContent.trim());
  return subject?.contains(button) ? undefined : subject;
}

/** To whoever can't see the row, a button in it also says whose it is, as the row is by then. */
export function nameByRow(button: HTMLElement): void {
  const subject = subjectOf(button);
  const name = button.ariaLabel ?? button.textContent;
  if (!subject || name.includes(subject.textContent.trim())) return;
  const number = ++names;
  button.id ||= `accion-${number}`;
  subject.id ||= `fila-${number}`;
  button.setAttribute('aria-labelledby', `${button.id} ${subject.id}`);
}
