/*
 * Lets the user create or edit a survey schedule: the site, the questionnaire, the frequency, the
 * next sending and the recipient. The inputs are bound straight to the form object that the store
 * holds, so what is typed changes that object at once and the component keeps no copy. The record
 * dialog around them gets the same store entry and thereby knows what it is showing. The
 * recipient's fields appear only if the form has a recipient object, and the frequency is limited
 * to 1 to 12 months.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { recordOf } from '@core/names/references';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { RecordDialog } from '@shared/page/record-dialog';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { EncuestasStore } from './encuestas-store';

/** Which questionnaire a site gets, how often, and who answers there. */
@Component({
  selector: 'mv-programada-dialog',
  imports: [DayField, Field, Fluid, FormsModule, NUMBER_FIELD, InputText, RecordDialog, SelectField, ToggleSwitch],
  template: `
    <mv-record-dialog
      create="Nueva programación"
      edit="Editar programación"
      createLabel="Programar"
      saveLabel="Guardar cambios"
      width="40rem"
      [of]="store.programada"
    >
      <ng-template>
        @let form = store.programada.form();
        <p-fluid class="form-pairs">
          <mv-field class="sm:col-span-2" label="Unidad de Negocio" required>
            <mv-select-field
              optionLabel="nombre"
              optionValue="_id"
              placeholder="Seleccionar UN…"
              [options]="store.uns.items()"
              [stored]="sede()"
              [(ngModel)]="form.un_id"
            />
          </mv-field>
          <mv-field label="Encuesta">
            <mv-select-field
              optionLabel="nombre"
              optionValue="_id"
              placeholder="Plantilla…"
              [options]="store.definiciones.all()"
              [failed]="store.definiciones.face() === 'failed'"
              [(ngModel)]="form.definicion_id"
            />
          </mv-field>
          <mv-field label="Frecuencia (meses)">
            <p-inputnumber [min]="1" [max]="12" [(ngModel)]="form.frecuencia_meses" />
          </mv-field>
          <mv-field label="Próximo envío"><mv-day-field showClear [(ngModel)]="form.proximo_envio" /></mv-field>
          <mv-field label="Activa">
            <span class="flex h-10 items-center"><p-toggleswitch ariaLabel="Activa" [(ngModel)]="form.activa" /></span>
          </mv-field>
          @if (form.destinatario; as destinatario) {
            <h3 class="form-heading mt-2 mb-0! sm:col-span-2">Destinatario (admin externo de la UN)</h3>
            <mv-field label="Nombre"><input pInputText [(ngModel)]="destinatario.nombre" /></mv-field>
            <mv-field label="Email" required><input pInputText type="email" [(ngModel)]="destinatario.email" /></mv-field>
            <mv-field label="Teléfono"><input pInputText type="tel" [(ngModel)]="destinatario.telefono" /></mv-field>
          }
        </p-fluid>
      </ng-template>
    </mv-record-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgramadaDialog {
  /**
   * Shared with the tabs: the choices for site and questionnaire come from its lists, and a failed
   * load of the questionnaires is passed on to their select.
   */
  protected readonly store = inject(EncuestasStore);
  /**
   * Name of the site in the stored record, not of the one picked in the form, so it stays the same
   * while the user chooses another. It is undefined when there is no record, as for a new
   * schedule, or when its reference holds no name.
   */
  protected readonly sede = computed(() => recordOf(this.store.programada.record()?.un_id)?.nombre);
}
