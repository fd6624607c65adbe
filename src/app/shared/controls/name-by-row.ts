import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

let names = 0;

/** Where something is typed: what stands there counts as the field's text. */
const TYPED = 'input:not([type=checkbox], [type=radio], [type=file]), textarea';

/** What a row, or a card of a list, is about: its first filled cell, or its heading. */
function subjectOf(button: HTMLElement): Element | undefined {
  const row = button.closest('tr, li, article');
  const parts = row instanceof HTMLTableRowElement ? [...row.cells] : [...(row?.querySelectorAll('h2, h3, h4, strong') ?? [])];
  const subject = parts.find((part) => part.textContent.trim() || part.querySelector(TYPED));
  return subject?.contains(button) ? undefined : subject;
}

/** To whoever can't see the row, a button in it also says whose it is, as the row is by then. */
export function nameByRow(button: HTMLElement): void {
  const subject = subjectOf(button);
  const name = button.ariaLabel ?? button.textContent;
  const text = subject?.textContent.trim();
  if (!subject || (text && name.includes(text))) return;
  const number = ++names;
  button.id ||= `accion-${number}`;
  subject.id ||= `fila-${number}`;
  button.setAttribute('aria-labelledby', `${button.id} ${subject.id}`);
}

/**
 * A button or link with a word of its own, named by ear by its row, too: "Subir", and whose.
 * Small buttons with an icon alone are `mvRowAction`.
 *
 *   <p-button mvOfRow label="Revisar" (onClick)="abrir(solicitud)" />
 */
@Directive({ selector: 'button[mvOfRow], a[mvOfRow], p-button[mvOfRow]' })
export class OfRow {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const button = host.localName === 'p-button' ? host.querySelector('button') : host;
      if (button) nameByRow(button);
    });
  }
}
