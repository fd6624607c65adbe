/*
 * Edits the contract terms of one worker and sends only what changed. `pz` is the form and
 * `pzAntes` the terms last read or saved; the difference between them decides both whether
 * something is unsaved and what goes to the backend. When the file is read again, an effect renews
 * both and lays unsaved input over the new values. A successful save calls `abierto.cambio`, whose
 * reload comes back through that same effect.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { withChanges } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { ExpedienteComun } from '../expediente-comun';
import { cambiosDe, CON_FECHA_FIN, ExpedienteEmpleado, TerminosContrato, terminosDe } from '../expediente-empleado';
import { ExpedienteService } from '../expediente-service';
import { ExpedienteAbierto } from './expediente-abierto';

/** Days that the law allows. */
const PRUEBA_MAXIMA = 60;

/** The terms of the current contract, of which the page warns in time. */
@Component({
  selector: 'mv-plazos-section',
  imports: [Button, DayField, DecimalField, DiaPipe, Field, FormsModule, InputText, SelectField],
  templateUrl: './plazos-section.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlazosSection {
  readonly archivo = input.required<ExpedienteEmpleado>();

  private readonly service = inject(ExpedienteService);
  private readonly messages = inject(Messages);
  private readonly comun = inject(ExpedienteComun);
  private readonly abierto = inject(ExpedienteAbierto);

  protected readonly plazo = computed(() => this.archivo().plazo);
  /**
   * Locked without permission to edit, or once the contract has ended. The effect then shows the
   * terms as read and lets go of typed changes.
   */
  protected readonly plazoBloqueado = computed(() => !this.comun.puedeEditar || !!this.plazo().contrato_terminado);
  protected readonly plazoTipos = computed(() => opcionesDe(this.plazo().tipos));
  /** What the fields change in place. */
  protected readonly pz = signal<TerminosContrato>(terminosDe({}));
  /** As it was read. */
  private pzAntes = this.pz();
  readonly saving = operation();

  constructor() {
    // The file is read again after each change of it; what is being typed here stays, as long as it can be saved.
    effect(() => {
      // Only `plazo` starts the effect; what the untracked block reads doesn't.
      const leidos = terminosDe(this.plazo());
      untracked(() => {
        // Say `prueba_dias` was read as 30 and 45 was typed: 45 stays, and untouched fields take
        // the new reading. The spread is needed because the fields write into this object; if it
        // were `leidos` itself, `pzAntes` would change along and no difference would show.
        this.pz.update((pz) => ({ ...(this.plazoBloqueado() ? leidos : withChanges(leidos, this.pzAntes, pz)) }));
        // Has to follow the merge, which needs the earlier reading to tell what was typed.
        this.pzAntes = leidos;
      });
    });
  }

  /**
   * Worked out at each call, since changes made inside `pz` don't notify a computed.
   */
  private readonly cambios = (): Partial<TerminosContrato> => cambiosDe(this.pzAntes, this.pz(), this.plazo().tipo_desde_contrato);
  /** Whoever leaves now would lose something. */
  sinGuardar(): boolean {
    return Object.keys(this.cambios()).length > 0;
  }

  protected readonly conFin = (tipo: string | null): boolean => CON_FECHA_FIN.includes(tipo);

  protected guardarPlazo(): void {
    const id = this.archivo().empleado._id;
    // The copy holds the form as it was sent, so that whatever is typed during the request still
    // differs from it and counts as unsaved.
    const [enviados, cambios] = [{ ...this.pz() }, this.cambios()];
    if (!Object.keys(cambios).length) {
      this.messages.info('No hay cambios para guardar');
      return;
    }
    // Looks only at a changed value: 60 passes, 61 is refused, and an untouched or emptied trial
    // period counts as 0.
    if ((cambios.prueba_dias ?? 0) > PRUEBA_MAXIMA) {
      this.messages.warn('Revise los plazos', `El período de prueba va de 0 a ${PRUEBA_MAXIMA} días.`);
      return;
    }
    this.saving.run(this.service.guardarPlazo(id, cambios), {
      done: (aviso) => {
        // Set before the reload, so that the merge takes the saved values as its base and not as
        // input still unsaved.
        this.pzAntes = enviados;
        this.messages.success('Plazos guardados');
        // The terms are saved even when a warning comes back; it is shown in addition, for nine
        // seconds.
        if (aviso) this.messages.warn('Revise los plazos', aviso, { life: 9000 });
        this.abierto.cambio(id);
      },
      failed: (error) => {
        // `pzAntes` stays as it was, so the changes still count as unsaved and can be sent again.
        this.comun.err(error);
      },
    });
  }
}
