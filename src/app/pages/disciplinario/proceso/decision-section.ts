/*
 * Edits the company's decision and shows until when the worker can appeal. The fields work on the
 * decision draft in ProcesoAbierto; the choices, the longest suspension and the appeal deadline
 * come from its vista. The deadline is the backend's figure, so changing the notification date in
 * the form doesn't move it until a new view arrives.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { EtapaSection } from './etapa-section';
import { ProcesoAbierto } from './proceso-abierto';

/** What the company decides, and until when the worker may object. */
@Component({
  selector: 'mv-decision-section',
  imports: [DayField, DiaPipe, EtapaSection, Field, Fluid, FormsModule, InputText, SelectField, Textarea],
  template: `
    @let fijo = abierto.soloLectura();
    <mv-etapa-section titulo="4. Decisión" etapa="decision" guardar="Guardar decisión" documento="decision" pdf="PDF decisión">
      @let plazos = abierto.vista()?.plazos;
      @if (abierto.etapas.decision.form(); as form) {
        <p-fluid class="grid gap-4 sm:grid-cols-3">
          <mv-field label="Decisión">
            <mv-select-field [options]="resultados()" [disabled]="fijo" [(ngModel)]="form.resultado" />
          </mv-field>
          <mv-field label="Fecha de la decisión"><mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha" /></mv-field>
          <mv-field label="Fecha de notificación">
            <mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_notificacion" />
          </mv-field>
          @if (form.resultado === 'suspension') {
            <mv-field [label]="'Días (máx. ' + plazos?.suspension_max + ')'">
              <input pInputText inputmode="numeric" [disabled]="fijo" [(ngModel)]="form.dias" />
            </mv-field>
            <mv-field label="Inicio de la suspensión"><mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.inicio" /></mv-field>
          }
          <mv-field label="Motivación (consideraciones)" class="sm:col-span-3">
            <textarea pTextarea rows="3" [disabled]="fijo" [(ngModel)]="form.motivacion"></textarea>
          </mv-field>
        </p-fluid>
      }
      @if (plazos?.recurso_hasta; as hasta) {
        <p class="field-help">
          El trabajador puede presentar recurso hasta el <strong>{{ hasta | mvDia }}</strong> ({{ plazos?.dias_recurso }} días hábiles).
        </p>
      }
    </mv-etapa-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DecisionSection {
  protected readonly abierto = inject(ProcesoAbierto);
  /**
   * The backend decides which outcomes are on offer, and before a view is there the list is empty.
   * The key is what gets stored, and the template compares it with 'suspension' to show the days
   * and the start. Switching to another outcome hides these two fields without emptying them,
   * which is why sonDiasEnteros looks at dias only for a suspension: '3,5' fails there, but passes
   * unnoticed under any other outcome.
   */
  protected readonly resultados = computed(() => opcionesDe(this.abierto.vista()?.resultados ?? {}));
}
