/*
 * Shows the form for closing an opportunity as lost. Its fields write straight into the object
 * that `cierre.perdida()` returns, so the panel holds no values of its own and the confirming
 * button can call `cierre.perder()` without arguments. Ticking "No volver a presentarse" disables
 * the day for trying again, but the template doesn't empty it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { CierreOportunidad } from './cierre-oportunidad';
import { OportunidadAbierta } from './oportunidad-abierta';

/** Why it was lost, for the next offer. */
@Component({
  selector: 'mv-perder-panel',
  imports: [Button, CheckField, DayField, Field, Fluid, FormsModule, InputText, SelectField, Textarea, TypedField],
  template: `
    @let form = cierre.perdida();
    <p-fluid class="form-pairs">
      <mv-field label="¿Por qué se perdió?" required>
        <mv-select-field [options]="cierre.motivos()" [(ngModel)]="form.motivo_tipo" />
      </mv-field>
      <mv-field label="¿Quién ganó?"><input pInputText [(ngModel)]="form.competidor" /></mv-field>
      <mv-field label="Valor con el que ganó (mensual)"><input pInputText mvTyped [(ngModel)]="form.valor_ganador" /></mv-field>
      <mv-field label="Volver a presentarse el">
        <mv-day-field as="day" [disabled]="!!form.no_volver" [(ngModel)]="form.volver_presentar" />
      </mv-field>
      <mv-field class="sm:col-span-2" label="Razones del rechazo * (sirven para la próxima oferta)">
        <textarea pTextarea rows="2" [(ngModel)]="form.motivo"></textarea>
      </mv-field>
    </p-fluid>
    <div class="mt-3 flex flex-wrap items-center justify-between gap-3">
      <mv-check label="No volver a presentarse" [(ngModel)]="form.no_volver" />
      <p-button
        label="Confirmar: perdida"
        icon="pi pi-check"
        severity="danger"
        [loading]="abierta.guardando.busy()"
        (onClick)="cierre.perder()"
      />
    </div>
  `,
  host: { class: 'mt-4 block rounded-xl border border-surface-200 p-4 dark:border-surface-700' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PerderPanel {
  /**
   * Read only for its busy state, which keeps the button loading while a request is under way. The
   * panel doesn't provide this service, so it gets the instance of the dialog around it.
   */
  protected readonly abierta = inject(OportunidadAbierta);
  /**
   * Shared with the dialog, which asks the same instance whether something is still unsaved before
   * it lets go.
   */
  protected readonly cierre = inject(CierreOportunidad);
}
