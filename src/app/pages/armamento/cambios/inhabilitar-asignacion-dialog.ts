/*
 * Asks for a cause and a justification and then requests the reversal of a delivery. The cause is
 * picked from the labels in CAUSAS_INHABILITACION, and choosing "otra" brings up a further text
 * field that then becomes mandatory. One form object holds all three values, whether or not the
 * extra field is on screen, so both the check and the request have to look at the cause before
 * using it. The outcome is handled by cambioDeActa, which works with this component's visible and
 * done.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ArmamentoService } from '../armamento-service';
import { ArmaAsignacion, CausaInhabilitacion, CAUSAS_INHABILITACION } from '../asignacion';
import { cambioDeActa } from './cambio-de-acta';

/** Reverses a signed delivery. */
@Component({
  selector: 'mv-inhabilitar-asignacion-dialog',
  imports: [Field, FormDialog, FormsModule, InputText, Select, Textarea],
  template: `
    <mv-form-dialog
      header="Inhabilitar asignación"
      width="560px"
      saveLabel="Inhabilitar"
      [danger]="true"
      quietEnter
      [of]="reverso"
      [ready]="valido()"
      (save)="confirmar()"
    >
      <ng-template>
        @let campos = reverso.form();
        <p class="text-sm text-surface-500 dark:text-surface-400">{{ asignacion()?.consecutivo }} · reverso de la entrega</p>
        <p class="notice is-danger mb-5">
          <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>
          <span
            >Esta acción cancela la entrega, libera las armas al inventario y marca el acta como <b>INHABILITADA</b>. No se puede
            deshacer.</span
          >
        </p>
        <div class="space-y-5">
          <mv-field label="Causa de inhabilitación" required>
            <p-select
              placeholder="Selecciona la causa"
              optionLabel="label"
              optionValue="value"
              [options]="causas"
              [fluid]="true"
              [(ngModel)]="campos.causa"
            />
          </mv-field>
          @if (campos.causa === 'otra') {
            <mv-field label="¿Cuál otra?" required>
              <input pInputText class="w-full" placeholder="Especifica la causa" maxlength="120" [(ngModel)]="campos.causa_otra" />
            </mv-field>
          }
          <mv-field label="Justificación" required>
            <textarea
              pTextarea
              rows="3"
              class="w-full"
              maxlength="600"
              placeholder="Explica el motivo del reverso (mínimo 5 caracteres)…"
              [(ngModel)]="campos.justificacion"
            ></textarea>
          </mv-field>
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InhabilitarAsignacionDialog {
  readonly visible = model(false);
  readonly asignacion = input<ArmaAsignacion | null>(null);
  /**
   * Follows a refused request as well as a successful one, so it tells the parent to look again,
   * not that the delivery was reversed.
   */
  readonly done = output();

  private readonly armamento = inject(ArmamentoService);
  /**
   * The cause starts as null, so the user has to choose one before saving is possible. As visible
   * and done are taken from "this" here, they must be declared earlier in the class.
   */
  protected readonly reverso = cambioDeActa(
    () => ({ causa: null as CausaInhabilitacion | null, causa_otra: '', justificacion: '' }),
    this,
    {
      done: ['Inhabilitada', 'La asignación fue inhabilitada.'],
      failed: { other: 'No fue posible inhabilitar la asignación.' },
    },
  );
  /**
   * The option values are the keys of the record, which is what lets the template and the methods
   * below compare the chosen value with "otra".
   */
  protected readonly causas = opcionesDe(CAUSAS_INHABILITACION);

  protected valido(): boolean {
    const { causa, causa_otra, justificacion } = this.reverso.form();
    // The extra text counts only for "otra", where it needs 3 characters after trimming. So "otra"
    // with "ab" fails however long the justification is, while "error" with an empty extra text
    // passes once the justification has 5 characters.
    return !!causa && (causa !== 'otra' || causa_otra.trim().length >= 3) && justificacion.trim().length >= 5;
  }

  protected confirmar(): void {
    const acta = this.asignacion();
    const { causa, causa_otra, justificacion } = this.reverso.form();
    // Besides covering a missing acta, this narrows the cause from nullable to the type that
    // InhabilitacionBody requires; valido() gives the compiler no such knowledge.
    if (!acta || !causa) return;
    this.reverso.envia(
      this.armamento.inhabilitar(acta._id, {
        causa,
        // What was typed for another cause never goes along with this one.
        ...(causa === 'otra' && { causa_otra: causa_otra.trim() }),
        justificacion: justificacion.trim(),
      }),
    );
  }
}
