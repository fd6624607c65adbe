/*
 * Edits the recurso draft of ProcesoAbierto, with the answer deciding which fields are shown.
 * Without an answer there are the dates and the worker's arguments; any answer adds its reasons,
 * and 'modifica' also adds a new decision and new days. The save button of mv-etapa-section hands
 * the stage to abierto.guardar. There the answer 'revoca' ends the process, so the changed drafts
 * of the other stages are saved before this one.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { RESPUESTAS } from '../proceso-disciplinario';
import { EtapaSection } from './etapa-section';
import { ProcesoAbierto } from './proceso-abierto';

/** The worker objects, and the company answers. */
@Component({
  selector: 'mv-recurso-section',
  imports: [DayField, EtapaSection, Field, Fluid, FormsModule, InputText, Select, SelectField, Textarea],
  template: `
    @let fijo = abierto.soloLectura();
    <mv-etapa-section
      titulo="5. Recurso (si lo presenta)"
      etapa="recurso"
      guardar="Guardar recurso"
      documento="recurso"
      pdf="PDF respuesta"
    >
      @if (abierto.etapas.recurso.form(); as form) {
        <p-fluid class="grid gap-4 sm:grid-cols-3">
          <mv-field label="Fecha en que lo presentó"><mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha" /></mv-field>
          <mv-field label="Respuesta">
            <p-select
              optionLabel="label"
              optionValue="value"
              placeholder="Sin resolver"
              [showClear]="!fijo"
              [options]="respuestas"
              [disabled]="fijo"
              [(ngModel)]="form.resultado"
            />
          </mv-field>
          <mv-field label="Fecha de la respuesta">
            <mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_resolucion" />
          </mv-field>
          @if (form.resultado === 'modifica') {
            <mv-field label="Nueva decisión">
              <mv-select-field [options]="resultados()" [disabled]="fijo" [(ngModel)]="form.nuevo_resultado" />
            </mv-field>
            <mv-field label="Nuevos días de suspensión">
              <input pInputText inputmode="numeric" [disabled]="fijo" [(ngModel)]="form.nuevos_dias" />
            </mv-field>
          }
          <mv-field label="Argumentos del trabajador" class="sm:col-span-3">
            <textarea pTextarea rows="2" [disabled]="fijo" [(ngModel)]="form.argumentos"></textarea>
          </mv-field>
          @if (form.resultado) {
            <mv-field label="Motivación de la respuesta" class="sm:col-span-3">
              <textarea pTextarea rows="2" [disabled]="fijo" [(ngModel)]="form.motivacion"></textarea>
            </mv-field>
          }
        </p-fluid>
      }
    </mv-etapa-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecursoSection {
  /**
   * Fields that disappear with another answer keep their values in the draft: going from
   * 'modifica' to 'revoca' does not empty nuevo_resultado or nuevos_dias here. The days come from
   * a text input, so ProcesoAbierto checks the form for whole numbers before sending and fails
   * with a 422 of its own if they are not.
   */
  protected readonly abierto = inject(ProcesoAbierto);
  /**
   * The template and ProcesoAbierto compare form.resultado with the literal values 'modifica' and
   * 'revoca', so renaming those keys in RESPUESTAS means changing both places.
   */
  protected readonly respuestas = opcionesDe(RESPUESTAS);
  /**
   * Unlike the answers, these choices arrive with the process that was read, so they are computed
   * again when vista changes. Before that the list is empty.
   */
  protected readonly resultados = computed(() => opcionesDe(this.abierto.vista()?.resultados ?? {}));
}
