import { booleanAttribute, Directive, input } from '@angular/core';

/**
 * A small button at the end of a row or a card: an icon, named by its title.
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
  /** Says more than the title where several buttons bear the same one. */
  readonly ariaLabel = input('');
  readonly danger = input(false, { transform: booleanAttribute });
}
