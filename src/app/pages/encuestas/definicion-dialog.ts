/*
 * Edits a questionnaire in a dialog: its name, version and active state, and below them a numbered
 * list of questions. The class keeps no data of its own: it takes the EncuestasStore, whose
 * definicion drives the record dialog and supplies the form, and the template's inputs write
 * straight into that form through ngModel. Adding and removing questions goes through the store,
 * while text, type, weight and obligation are edited in place on each question object.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { TIPOS_PREGUNTA } from './definicion-encuesta';
import { EncuestasStore } from './encuestas-store';

/** A questionnaire with its questions, in their order. */
@Component({
  selector: 'mv-definicion-dialog',
  imports: [Button, Field, Fluid, FormsModule, NUMBER_FIELD, InputText, RecordDialog, RowAction, Select, Textarea, ToggleSwitch],
  template: `
    <mv-record-dialog
      create="Nueva encuesta"
      edit="Editar encuesta"
      createLabel="Crear encuesta"
      saveLabel="Guardar cambios"
      width="48rem"
      quietEnter
      [of]="store.definicion"
    >
      <ng-template>
        @let form = store.definicion.form();
        <p-fluid class="form-pairs">
          <mv-field class="sm:col-span-2" label="Nombre de la encuesta" required><input pInputText [(ngModel)]="form.nombre" /></mv-field>
          <mv-field label="Versión"><p-inputnumber [min]="1" [useGrouping]="false" [(ngModel)]="form.version" /></mv-field>
          <mv-field label="Estado">
            <span class="flex h-10 items-center gap-3">
              <p-toggleswitch inputId="encuesta-activa" [(ngModel)]="form.activa" />
              <label class="cursor-pointer" for="encuesta-activa">{{ form.activa ? 'Activa' : 'Inactiva' }}</label>
            </span>
          </mv-field>
        </p-fluid>

        <h3 class="form-heading mt-6">Preguntas ({{ form.preguntas?.length ?? 0 }})</h3>
        <ol class="space-y-3">
          @for (pregunta of form.preguntas; track pregunta.id; let index = $index) {
            <li class="rounded-xl border border-surface-200 p-4 dark:border-surface-700">
              <div class="mb-3 flex items-center gap-3">
                <span class="tabular grid size-7 place-items-center rounded-full bg-marca text-sm font-semibold text-white">{{
                  index + 1
                }}</span>
                <span class="text-sm text-surface-500 dark:text-surface-400">{{ pregunta.id }}</span>
                <button
                  mvRowAction="pi-trash"
                  class="ml-auto"
                  title="Eliminar pregunta"
                  danger
                  (click)="store.removePregunta(index)"
                ></button>
              </div>
              <p-fluid class="form-pairs">
                <mv-field class="sm:col-span-2" label="Texto de la pregunta">
                  <textarea
                    pTextarea
                    rows="2"
                    class="field-sizing-content min-h-16"
                    placeholder="¿Qué querés preguntar al cliente?"
                    [(ngModel)]="pregunta.texto"
                  ></textarea>
                </mv-field>
                <mv-field label="Tipo de respuesta">
                  <p-select
                    optionLabel="label"
                    optionValue="value"
                    placeholder="Tipo…"
                    [options]="tipoOptions"
                    [(ngModel)]="pregunta.tipo"
                  />
                </mv-field>
                <mv-field label="Peso">
                  <p-inputnumber suffix=" %" placeholder="0–100" [min]="0" [max]="100" [(ngModel)]="pregunta.peso" />
                </mv-field>
                <span class="flex items-center gap-3 text-sm">
                  <p-toggleswitch [inputId]="'obligatoria-' + pregunta.id" [(ngModel)]="pregunta.obligatoria" />
                  <label class="cursor-pointer" [for]="'obligatoria-' + pregunta.id">{{
                    pregunta.obligatoria ? 'Obligatoria' : 'Opcional'
                  }}</label>
                </span>
              </p-fluid>
            </li>
          } @empty {
            <li class="text-surface-500 dark:text-surface-400">No hay preguntas todavía. Agregá la primera con el botón de abajo.</li>
          }
        </ol>
        <p-button
          class="mt-3 block"
          styleClass="w-full"
          label="Agregar pregunta"
          icon="pi pi-plus"
          [outlined]="true"
          (onClick)="store.addPregunta()"
        />
      </ng-template>
    </mv-record-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefinicionDialog {
  /**
   * What is typed lives in the form of the store, not in this component. Questions are removed by
   * index, so the template has to show them in the order in which the store holds them. Rows are
   * tracked by id, and the id also ties each switch to its label, so it has to be unique within a
   * questionnaire. The number shown is the position plus one: once the second of three is gone,
   * the third shows 2. A form without preguntas counts 0 and shows the empty text.
   */
  protected readonly store = inject(EncuestasStore);
  /**
   * Built once from the table of question types and shared by the selects of all questions. A
   * select shows the option's label but writes its value into pregunta.tipo.
   */
  protected readonly tipoOptions = opcionesDe(TIPOS_PREGUNTA);
}
