/*
 * Collects the terms on which an opportunity is won and confirms them through `CierreOportunidad`.
 * The fields edit the draft `ganada` in place, and nothing is drawn until that draft holds a form.
 * Choosing a quotation hides the amount typed by hand, and clearing it brings the amount back. The
 * part about billing depends on the permission, and the business unit is asked for only while a
 * client is to be created.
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
import { CierreOportunidad } from './cierre-oportunidad';
import { OportunidadAbierta } from './oportunidad-abierta';

/** What the client has accepted, and whether billing learns of it. */
@Component({
  selector: 'mv-ganar-panel',
  imports: [Button, CheckField, DayField, Field, Fluid, FormsModule, InputText, SelectField, TypedField],
  template: `
    @if (cierre.ganada.form(); as form) {
      <p-fluid class="form-pairs">
        <mv-field label="Cotización que aceptó">
          <mv-select-field
            placeholder="Ninguna (valor a mano)"
            [options]="cierre.cotizacionesGanables()"
            showClear
            [(ngModel)]="form.cotizacion_id"
          />
        </mv-field>
        @if (!form.cotizacion_id) {
          <mv-field label="Valor mensual del contrato" required>
            <input pInputText mvTyped [(ngModel)]="form.valor_mensual" />
          </mv-field>
        }
        <mv-field label="Inicio del servicio" required><mv-day-field as="day" [(ngModel)]="form.fecha_inicio" /></mv-field>
        <mv-field label="Nota"><input pInputText [(ngModel)]="form.nota" /></mv-field>
      </p-fluid>
      @if (cierre.puedeFacturar) {
        <mv-check
          class="mt-3"
          label="Crear el cliente en Facturación con lo que se le va a cobrar cada mes"
          [(ngModel)]="form.crear_cliente"
        />
        @if (form.crear_cliente) {
          <mv-field class="mt-3" label="Unidad de negocio (puesto) donde se presta">
            <mv-select-field
              placeholder="Opcional: si ya está creada"
              [options]="cierre.unidades.value() ?? []"
              [loading]="cierre.unidades.busy()"
              showClear
              [(ngModel)]="form.un_id"
              (opened)="cargarUnidades()"
            />
          </mv-field>
        }
      } @else {
        <p class="field-help mt-3">El cliente de Facturación lo crea quien tenga permiso de Facturación.</p>
      }
      <div class="mt-4 flex sm:justify-end">
        <p-button
          label="Confirmar: ganada"
          icon="pi pi-check"
          severity="success"
          [loading]="abierta.guardando.busy()"
          (onClick)="cierre.ganar()"
        />
      </div>
    }
  `,
  host: { class: 'mt-4 block rounded-xl border border-surface-200 p-4 dark:border-surface-700' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GanarPanel {
  /**
   * Used here for its busy flag: the confirm button shows as loading during whatever action the
   * dialog is running, not just this one.
   */
  protected readonly abierta = inject(OportunidadAbierta);
  /**
   * Holds the form, so closing this panel and opening it again keeps what was typed. An amount
   * hidden by a chosen quotation also stays in the form.
   */
  protected readonly cierre = inject(CierreOportunidad);

  /**
   * Called each time the select opens, so the list is fetched only by those who need it.
   */
  protected cargarUnidades(): void {
    const { unidades } = this.cierre;
    // A list that is there isn't fetched again, and a request under way isn't doubled. An empty or
    // failed one is asked for at the next opening, which lets the user retry by closing and
    // opening the select.
    if (!unidades.value()?.length && !unidades.busy()) unidades.ask();
  }
}
