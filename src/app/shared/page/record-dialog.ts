import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, contentChild, input, TemplateRef } from '@angular/core';
import { RecordForm } from '@core/forms/record-form';
import { FormDialog } from './form-dialog';

/**
 * The dialog of a `recordForm`, with the fields as its content:
 *
 *   <mv-record-dialog [of]="sede" create="Nueva sede" edit="Editar sede">
 *     <ng-template>
 *       @let form = sede.form();
 *       <p-fluid class="form-pairs">
 *         <mv-field label="Nombre" required><input pInputText [(ngModel)]="form.nombre" /></mv-field>
 *       </p-fluid>
 *     </ng-template>
 *   </mv-record-dialog>
 */
@Component({
  selector: 'mv-record-dialog',
  imports: [FormDialog, NgTemplateOutlet],
  template: `
    <mv-form-dialog
      [header]="isNew() ? create() : edit()"
      [width]="width()"
      [saveLabel]="isNew() ? createLabel() : saveLabel()"
      [iconPos]="iconPos()"
      [quietEnter]="quietEnter()"
      [ready]="ready()"
      [of]="of()"
      (save)="of().save()"
    >
      <ng-template>
        <ng-container [ngTemplateOutlet]="fields()" />
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecordDialog {
  readonly of = input.required<Pick<RecordForm<object, object>, 'visible' | 'record' | 'saving' | 'save'>>();
  /** Its title for a new record, and for a stored one. */
  readonly create = input.required<string>();
  readonly edit = input('');
  readonly width = input('36rem');
  readonly createLabel = input('Guardar');
  readonly saveLabel = input('Guardar');
  /** Whether the form can be saved as it is. */
  readonly ready = input(true);
  readonly iconPos = input<'left' | 'right'>('left');
  /** Only the button saves. */
  readonly quietEnter = input(false, { transform: booleanAttribute });

  protected readonly isNew = computed(() => !this.of().record());
  protected readonly fields = contentChild.required<TemplateRef<unknown>>(TemplateRef);
}
