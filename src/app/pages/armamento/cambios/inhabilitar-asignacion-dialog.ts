import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal } from '@angular/core';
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
      [busy]="saving.busy()"
      [ready]="valido()"
      [(visible)]="visible"
      (save)="confirmar()"
    >
      <ng-template>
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
              [ngModel]="causa()"
              (ngModelChange)="onCausaChange($event)"
            />
          </mv-field>
          @if (causa() === 'otra') {
            <mv-field label="¿Cuál otra?" required>
              <input pInputText class="w-full" placeholder="Especifica la causa" maxlength="120" [(ngModel)]="causaOtra" />
            </mv-field>
          }
          <mv-field label="Justificación" required>
            <textarea
              pTextarea
              rows="3"
              class="w-full"
              maxlength="600"
              placeholder="Explica el motivo del reverso (mínimo 5 caracteres)…"
              [(ngModel)]="justificacion"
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
  readonly done = output();

  private readonly armamento = inject(ArmamentoService);
  protected readonly saving = cambioDeActa(this, {
    done: ['Inhabilitada', 'La asignación fue inhabilitada.'],
    failed: { other: 'No fue posible inhabilitar la asignación.' },
  });
  protected readonly causas = opcionesDe(CAUSAS_INHABILITACION);
  protected readonly causa = signal<CausaInhabilitacion | null>(null);
  protected readonly causaOtra = signal('');
  protected readonly justificacion = signal('');
  protected readonly valido = computed(
    () => !!this.causa() && (this.causa() !== 'otra' || this.causaOtra().trim().length >= 3) && this.justificacion().trim().length >= 5,
  );

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      this.saving.abre();
      this.onCausaChange(null);
      this.justificacion.set('');
    });
  }

  /** What was typed for another cause never goes along with this one. */
  protected onCausaChange(causa: CausaInhabilitacion | null): void {
    this.causa.set(causa);
    if (causa !== 'otra') this.causaOtra.set('');
  }

  protected confirmar(): void {
    const [acta, causa] = [this.asignacion(), this.causa()];
    if (!acta || !causa || !this.valido()) return;
    this.saving.envia(
      this.armamento.inhabilitar(acta._id, {
        causa,
        ...(causa === 'otra' && { causa_otra: this.causaOtra().trim() }),
        justificacion: this.justificacion().trim(),
      }),
    );
  }
}
