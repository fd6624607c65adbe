/*
 * Edits the summons to the hearing and shows how far it has got. The fields work on the citacion
 * draft in ProcesoAbierto, while the help text and the button for marking receipt follow vista,
 * the state the backend reported. Typing a new date therefore doesn't move the earliest day shown
 * below the fields until a new view arrives. Marking as received is a separate action of
 * ProcesoAbierto and not part of saving the stage.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dayOrInstant } from '@core/days/days';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { MODALIDADES } from '../proceso-disciplinario';
import { EtapaSection } from './etapa-section';
import { ProcesoAbierto } from './proceso-abierto';

/** When and where the worker is heard. */
@Component({
  selector: 'mv-citacion-section',
  imports: [Button, DayField, DiaPipe, EtapaSection, Field, Fluid, FormsModule, InputText, Select],
  template: `
    @let fijo = abierto.soloLectura();
    <mv-etapa-section titulo="2. Citación a descargos" etapa="citacion" guardar="Guardar citación" documento="citacion" pdf="PDF citación">
      @if (abierto.etapas.citacion.form(); as form) {
        <p-fluid class="grid gap-4 sm:grid-cols-3">
          <mv-field label="Fecha de notificación">
            <mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_notificacion" />
          </mv-field>
          <mv-field label="Fecha de la diligencia">
            <mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_diligencia" />
          </mv-field>
          <mv-field label="Hora"><input pInputText type="time" [disabled]="fijo" [(ngModel)]="form.hora" /></mv-field>
          <mv-field label="Modalidad">
            <p-select optionLabel="label" optionValue="value" [options]="modalidades" [disabled]="fijo" [(ngModel)]="form.modalidad" />
          </mv-field>
          <mv-field label="Lugar o enlace"><input pInputText [disabled]="fijo" [(ngModel)]="form.lugar" /></mv-field>
          <mv-field label="Dirige la diligencia"><input pInputText [disabled]="fijo" [(ngModel)]="form.dirige" /></mv-field>
        </p-fluid>
      }
      @if (abierto.vista(); as vista) {
        @let citacion = vista.proceso.citacion;
        @let desde = vista.plazos.diligencia_desde;
        <p class="field-help">
          El trabajador tiene {{ vista.plazos.dias_descargos }} días hábiles para preparar su
          {{ desde ? 'defensa : la diligencia puede ser desde el' : 'defensa.' }}
          @if (desde) {
            <strong>{{ desde | mvDia }}.</strong>
          }
          @if (citacion?.recibida_at) {
            · Recibida el {{ dia(citacion?.recibida_at) | mvDia }} ({{ citacion?.recibida_medio }})
          }
        </p>
      }
      @if (porMarcar()) {
        <p-button
          accion
          label="Marcar como recibida"
          size="small"
          [outlined]="true"
          [loading]="abierto.estaHaciendo('recibida')"
          [disabled]="abierto.ocupado()"
          (onClick)="abierto.marcarRecibida()"
        />
      }
    </mv-etapa-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CitacionSection {
  protected readonly abierto = inject(ProcesoAbierto);
  protected readonly modalidades = opcionesDe(MODALIDADES);
  /**
   * A template can only call members of its class, so the imported function is exposed here. The
   * time of receipt passes through it before mvDia formats it.
   */
  protected readonly dia = dayOrInstant;
  /**
   * Whether receipt can still be marked: the view must list the summons among its docs and have no
   * recibida_at yet. With docs.citacion true and recibida_at null the button shows; once
   * recibida_at is set it goes, and the help text gives the date instead. Both values come from
   * the view because the backend owns the proof of receipt, whatever the form carries.
   */
  protected readonly porMarcar = computed(() => {
    const vista = this.abierto.vista();
    // Before a process is loaded the left side is already false, so vista can be read without `?.`
    // on the right. citacion still needs it, as a process may not have that stage yet.
    return !!vista?.docs.citacion && !vista.proceso.citacion?.recibida_at;
  });
}
