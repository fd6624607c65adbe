/*
 * Lets the hearing be typed straight into the descargos draft that ProcesoAbierto holds: ngModel
 * writes into the object form() returns, so nothing is copied back before a save. While that draft
 * has no form, the frame stays empty. The attendance check decides whether the account of what was
 * said is shown, and fijo disables the fields once the process is read only. Saving, printing and
 * signing are left to the surrounding mv-etapa-section.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { EtapaSection } from './etapa-section';
import { ProcesoAbierto } from './proceso-abierto';

/** What the worker said in the hearing. */
@Component({
  selector: 'mv-descargos-section',
  imports: [CheckField, DayField, EtapaSection, Field, Fluid, FormsModule, InputText, Textarea],
  template: `
    @let fijo = abierto.soloLectura();
    <mv-etapa-section titulo="3. Diligencia de descargos" etapa="descargos" guardar="Guardar descargos" documento="acta" pdf="PDF acta">
      @if (abierto.etapas.descargos.form(); as form) {
        <p-fluid class="form-pairs">
          <mv-field label="Fecha"><mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha" /></mv-field>
          <mv-field label="Acompañantes"><input pInputText [disabled]="fijo" [(ngModel)]="form.acompanantes" /></mv-field>
          <div class="flex flex-wrap gap-x-6 sm:col-span-2">
            <mv-check label="El trabajador asistió" [disabled]="fijo" [(ngModel)]="form.asistio" />
            <mv-check label="Renunció por escrito al término" [disabled]="fijo" [(ngModel)]="form.renuncia_termino" />
          </div>
          @if (form.asistio) {
            <mv-field label="Lo que manifestó el trabajador (acta)" class="sm:col-span-2">
              <textarea pTextarea rows="4" [disabled]="fijo" [(ngModel)]="form.acta"></textarea>
            </mv-field>
          }
        </p-fluid>
      }
    </mv-etapa-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DescargosSection {
  /**
   * Must be the instance the surrounding dialog uses, so it is not provided here; a second one
   * would have empty drafts of its own. Unticking asistio hides the textarea but leaves form.acta
   * as typed.
   */
  protected readonly abierto = inject(ProcesoAbierto);
}
