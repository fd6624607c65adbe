/*
 * Edits one question of a form directly on the object it is given: the inputs write into `campo`
 * through ngModel, and no changed copy is emitted. The parent must therefore pass a question from
 * a working copy, such as `enDiseno` makes. Moving and removing concern the list around the
 * question, so those are only announced. The text of the choices shows just for the two types with
 * options; another type hides it without clearing it, so it is there again after switching back.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CheckField } from '@shared/fields/check-field';
import { RowAction } from '@shared/page/row-action';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { CampoFormulario, TIPOS } from '../formulario-operacion';

/** One question of a form that is being designed. */
@Component({
  selector: 'mv-campo-editor',
  imports: [CheckField, FormsModule, InputText, RowAction, Select, Textarea],
  template: `
    @let campo = this.campo();
    <div class="flex flex-wrap items-center gap-2">
      <input
        pInputText
        class="min-w-56 flex-3"
        [placeholder]="'Pregunta ' + (lugar() + 1)"
        [attr.aria-label]="'Pregunta ' + (lugar() + 1)"
        [(ngModel)]="campo.etiqueta"
      />
      <p-select
        class="min-w-40 flex-1"
        ariaLabel="Tipo de respuesta"
        optionLabel="label"
        optionValue="value"
        [options]="tipos"
        [(ngModel)]="campo.tipo"
      />
      <input
        pInputText
        class="min-w-56 flex-1"
        placeholder="Hallazgo si… (No, <10)"
        aria-label="Hallazgo si…"
        title="Respuesta que se considera hallazgo y abre un caso. Para números: <10, >40"
        [(ngModel)]="campo.alerta_si"
      />
      <span class="flex items-center gap-2">
        <mv-check label="Oblig." [(ngModel)]="campo.requerido" />
        <button mvRowAction="pi-arrow-up" title="Subir la pregunta" [disabled]="lugar() === 0" (click)="subir.emit()"></button>
        <button mvRowAction="pi-trash" title="Quitar la pregunta" danger (click)="quitar.emit()"></button>
      </span>
    </div>
    @if (campo.tipo === 'seleccion' || campo.tipo === 'multiple') {
      <textarea
        pTextarea
        rows="2"
        class="mt-2 w-full"
        placeholder="Opciones, una por línea"
        aria-label="Opciones, una por línea"
        [(ngModel)]="campo.opciones_txt"
      ></textarea>
    }
  `,
  host: { class: 'tile block!' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CampoEditor {
  /** Changed in place, as the form around it is. */
  readonly campo = input.required<CampoFormulario>();
  /**
   * Counted from 0: the first question reads "Pregunta 1" and can't be moved up.
   */
  readonly lugar = input.required<number>();
  /**
   * Carries no value, so the parent has to know from its own loop which question is meant.
   */
  readonly subir = output();
  readonly quitar = output();

  /**
   * The options are made from `TIPOS_CAMPO`, whose keys must match `TipoCampo`, so a new type
   * appears here once it is named there.
   */
  protected readonly tipos = TIPOS;
}
