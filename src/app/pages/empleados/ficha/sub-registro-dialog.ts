/*
 * Wraps the shared form dialog around fields that the using section projects as a template. Title,
 * visibility, busy state and the handling of a save all come from the object given to `of`, so no
 * state of the edited record is kept here. The button reads Guardar while a record id is set and
 * Agregar without one.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, contentChild, input, TemplateRef } from '@angular/core';
import { FormDialog } from '@shared/page/form-dialog';
import type { SubRegistros } from './sub-registros';

/**
 * The dialog that edits one record of a section:
 *
 *   <mv-sub-registro-dialog [of]="documentos">
 *     <ng-template><p-fluid class="form-pairs"> … fields … </p-fluid></ng-template>
 *   </mv-sub-registro-dialog>
 */
@Component({
  selector: 'mv-sub-registro-dialog',
  imports: [FormDialog, NgTemplateOutlet],
  template: `
    @let registros = of();
    <mv-form-dialog
      [header]="registros.subDialogTitle()"
      [width]="width()"
      [saveLabel]="registros.subId() ? 'Guardar' : 'Agregar'"
      [(visible)]="registros.subOpen"
      [busy]="registros.saving.busy()"
      iconPos="right"
      (save)="registros.submitSub()"
    >
      <ng-template>
        <ng-container [ngTemplateOutlet]="fields()" />
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubRegistroDialog {
  /**
   * None of the picked members mentions the row type, so a section can pass its object whatever
   * its rows look like.
   */
  readonly of = input.required<Pick<SubRegistros<{ _id: string }>, 'subDialogTitle' | 'subId' | 'subOpen' | 'saving' | 'submitSub'>>();
  readonly width = input('560px');
  protected readonly fields = contentChild.required<TemplateRef<unknown>>(TemplateRef);
}
