import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { Ficha } from './ficha';

/** "Edit" and "delete" at the end of a row; both need the permission. */
@Component({
  selector: 'mv-row-buttons',
  template: `
    <button
      type="button"
      class="row-action pi pi-pencil"
      [title]="editLabel()"
      [attr.aria-label]="editLabel()"
      [disabled]="!ficha.canUpdate()"
      (click)="edit.emit()"
    ></button>
    <button
      type="button"
      class="row-action is-danger pi pi-trash"
      [title]="deleteLabel()"
      [attr.aria-label]="deleteLabel()"
      [disabled]="!ficha.canUpdate()"
      (click)="delete.emit()"
    ></button>
  `,
  host: { class: 'flex shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowButtons {
  readonly editLabel = input('Editar');
  readonly deleteLabel = input('Eliminar');
  readonly edit = output();
  readonly delete = output();
  protected readonly ficha = inject(Ficha);
}
