import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { RowAction } from '@shared/page/row-action';
import { Ficha } from './ficha';

/** "Edit" and "delete" at the end of a row, with what else can be done between them; both need the permission. */
@Component({
  selector: 'mv-row-buttons',
  imports: [RowAction],
  template: `
    <button mvRowAction="pi-pencil" [title]="editLabel()" [disabled]="!ficha.canUpdate()" (click)="edit.emit()"></button>
    <ng-content />
    <button mvRowAction="pi-trash" [title]="deleteLabel()" danger [disabled]="!ficha.canUpdate()" (click)="delete.emit()"></button>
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
