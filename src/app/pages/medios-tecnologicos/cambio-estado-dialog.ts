/*
 * Asks for the details of a change of state and sends it for one requirement. The parent calls
 * `abrirCambioEstado` with the requirement and the target state, which decides the fields shown
 * and the checks made before saving. A confirmed change goes to the service; its outcome is told
 * to the user and reported through one of two outputs. If something required is missing, the
 * dialog stays as it is and neither output fires.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios } from './nombres-medios';
import type { CambioEstado, RequerimientoMedio } from './requerimiento-medio';

/** Moves a requirement to another state, with what that state asks for. */
@Component({
  selector: 'mv-cambio-estado-dialog',
  imports: [DayField, Field, Fluid, FormDialog, FormsModule, InputText, Textarea],
  template: `
    <mv-form-dialog
      width="460px"
      saveLabel="Confirmar"
      [header]="'Mover a ' + estadoDestinoLabel()"
      [of]="cambio"
      (save)="confirmarEstado()"
    >
      <ng-template>
        @let form = cambio.form();
        <p-fluid class="grid gap-4">
          @if (form.estado === 'programado') {
            <mv-field label="Fecha programada"><mv-day-field [(ngModel)]="form.fecha_programada" /></mv-field>
          }
          @if (form.estado === 'cancelado') {
            <mv-field label="Motivo de la cancelación">
              <input pInputText placeholder="Por qué no se va a hacer." [(ngModel)]="form.motivo_cancelacion" />
            </mv-field>
          }
          <mv-field label="Nota (queda en el historial)">
            <textarea pTextarea rows="2" [(ngModel)]="form.nota"></textarea>
          </mv-field>
        </p-fluid>
        @if (estadoError(); as error) {
          <p class="notice is-danger" role="alert">{{ error }}</p>
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CambioEstadoDialog {
  readonly guardado = output();
  readonly rechazado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly nombres = inject(NombresMedios);

  /**
   * The id travels in the form beside the change, so that saving needs no other record of which
   * requirement is open.
   */
  protected readonly cambio = dialogForm<CambioEstado & { id: string }>(() => ({
    id: '',
    estado: '',
    nota: '',
    fecha_programada: null,
    motivo_cancelacion: '',
  }));
  protected readonly estadoError = signal('');
  /**
   * Lower case because it is read in the middle of a sentence, both in the title and in the
   * success message.
   */
  protected readonly estadoDestinoLabel = computed(() => this.nombres.estadoReqLabel(this.cambio.form().estado).toLowerCase());

  /**
   * The error of an earlier opening is cleared first. A date already planned is offered again; the
   * default only replaces one that is undefined.
   */
  abrirCambioEstado({ _id, fecha_programada = null }: RequerimientoMedio, estado: string): void {
    this.estadoError.set('');
    this.cambio.open({ id: _id, estado, fecha_programada });
  }

  protected confirmarEstado(): void {
    // The id goes into the call on its own and is kept out of the body.
    const { id, ...cambio } = this.cambio.form();
    const falta = faltaPara(cambio);
    // Set even when nothing is missing, so that an old message disappears before the new attempt.
    this.estadoError.set(falta);
    if (falta) return;
    // Read before the request starts, because the label follows the form, which may hold something
    // else by the time the answer comes.
    const quedo = this.estadoDestinoLabel();
    this.cambio.save(this.medios.cambiarEstado(id, cambio), {
      done: () => {
        // Avoids a doubled preposition: a label "en proceso" gives "Quedó en proceso", and
        // "programado" gives "Quedó en programado".
        this.messages.success('Estado actualizado', `Quedó ${quedo.startsWith('en ') ? quedo : `en ${quedo}`}.`);
        this.guardado.emit();
      },
      failed: (_, here) => {
        const texto = 'No se pudo cambiar el estado. Inténtalo de nuevo.';
        // The error goes into the dialog only while it is still the place to read it; otherwise it
        // becomes a message, so that the failure isn't lost with a closed dialog.
        if (here && this.cambio.visible()) this.estadoError.set(texto);
        else this.messages.error('No se pudo', texto);
        // Emitted wherever the error was shown, so the parent learns of each failed request.
        this.rechazado.emit();
      },
    });
  }
}

/**
 * Returns the message to show, and an empty string means that the change can be sent. Only
 * "programado" and "cancelado" demand something, and a reason made of spaces counts as missing.
 * The note is optional in every state.
 */
function faltaPara({ estado, fecha_programada, motivo_cancelacion }: CambioEstado): string {
  if (estado === 'programado' && !fecha_programada) return 'Para programarlo hay que decir para cuándo.';
  return estado === 'cancelado' && !motivo_cancelacion.trim() ? 'Para cancelarlo hay que escribir el motivo.' : '';
}
