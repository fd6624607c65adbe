/*
 * Asks for a reason and then requests that the acta be annulled. The save button depends on the
 * length of the reason, and the same trimmed text that was measured is what gets sent. Sending,
 * messages and closing are left to the form that cambioDeActa builds from this component's visible
 * and done. The warning mentions the release of weapons only for a delivery, because a return
 * hands none out.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { ArmamentoService } from '../armamento-service';
import { ArmaAsignacion } from '../asignacion';
import { cambioDeActa } from './cambio-de-acta';

/** Discards an acta that isn't signed yet. */
@Component({
  selector: 'mv-anular-asignacion-dialog',
  imports: [Field, FormDialog, FormsModule, Textarea],
  template: `
    <mv-form-dialog
      header="Anular acta"
      width="540px"
      saveLabel="Anular acta"
      [danger]="true"
      quietEnter
      [of]="anulacion"
      [ready]="valido()"
      (save)="confirmar()"
    >
      <ng-template>
        @let campos = anulacion.form();
        <p class="text-sm text-surface-500 dark:text-surface-400">{{ asignacion()?.consecutivo }} · descartar antes de firmar</p>
        <p class="notice is-danger mb-5">
          <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>
          <span
            >Esta acción <b>descarta el acta por completo</b
            >{{ asignacion()?.tipo === 'entrega' ? ' y libera las armas al inventario' : '' }}. Solo aplica mientras aún no está firmada y
            no se puede deshacer.</span
          >
        </p>
        <mv-field label="Motivo de la anulación" required>
          <textarea
            pTextarea
            rows="3"
            class="w-full"
            maxlength="600"
            placeholder="Explica por qué se anula esta acta (mínimo 5 caracteres)…"
            [(ngModel)]="campos.motivo"
          ></textarea>
        </mv-field>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnularAsignacionDialog {
  readonly visible = model(false);
  readonly asignacion = input<ArmaAsignacion | null>(null);
  /**
   * Also emitted when the request fails, since the acta may have changed meanwhile; a listener
   * should reload and not assume success.
   */
  readonly done = output();

  private readonly armamento = inject(ArmamentoService);
  /**
   * Reads visible and done from "this" right away, so those two fields have to be initialised
   * first.
   */
  protected readonly anulacion = cambioDeActa(() => ({ motivo: '' }), this, {
    done: ['Acta anulada', 'El acta fue anulada y las armas liberadas.'],
    failed: {
      codes: { estado_no_anulable: 'El acta ya no se puede anular (ya está firmada o anulada).' },
      other: 'No fue posible anular el acta.',
    },
  });

  protected valido(): boolean {
    // Spaces around the text don't count: "error" passes with 5 characters, while "no" padded with
    // blanks is measured as 2 and keeps the button disabled.
    return this.anulacion.form().motivo.trim().length >= 5;
  }

  protected confirmar(): void {
    const acta = this.asignacion();
    // The input may be null, in which case nothing is sent and the dialog stays as it is.
    if (acta) this.anulacion.envia(this.armamento.anularAsignacion(acta._id, this.anulacion.form().motivo.trim()));
  }
}
