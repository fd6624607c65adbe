import { afterNextRender, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';
import { nameByRow } from '@shared/controls/name-by-row';

/**
 * A small button at the end of a row or a card: an icon, named by its title and, by ear, by its row.
 *
 *   <button mvRowAction="pi-trash" title="Eliminar" danger (click)="eliminar(fila)"></button>
 */
@Directive({
  selector: 'button[mvRowAction]',
  host: {
    type: 'button',
    '[class]': "'row-action pi ' + mvRowAction()",
    '[class.is-danger]': 'danger()',
    '[title]': 'title()',
    '[attr.aria-label]': 'ariaLabel() || title()',
  },
})
export class RowAction {
  readonly mvRowAction = input.required<string>();
  readonly title = input.required<string>();
  /** Says more than the title and the row. */
  readonly ariaLabel = input('');
  readonly danger = input(false, { transform: booleanAttribute });

  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      if (!this.ariaLabel()) nameByRow(button);
    });
  }
}
