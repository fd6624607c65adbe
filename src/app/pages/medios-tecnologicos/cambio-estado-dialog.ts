import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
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
      [busy]="mover.busy()"
      [(visible)]="estadoAbierto"
      (save)="confirmarEstado()"
    >
      <ng-template>
        @let form = cambio();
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
  private readonly openings = new Openings();
  protected readonly mover = operation(this.openings);

  protected readonly estadoAbierto = signal(false);
  private readonly estadoReqId = signal('');
  protected readonly cambio = signal<CambioEstado>({ estado: '', nota: '', fecha_programada: null, motivo_cancelacion: '' });
  protected readonly estadoError = signal('');
  protected readonly estadoDestinoLabel = computed(() => this.nombres.estadoReqLabel(this.cambio().estado).toLowerCase());

  abrirCambioEstado({ _id, fecha_programada = null }: RequerimientoMedio, estado: string): void {
    this.openings.next();
    this.estadoReqId.set(_id);
    this.cambio.set({ estado, nota: '', fecha_programada, motivo_cancelacion: '' });
    this.estadoError.set('');
    this.estadoAbierto.set(true);
  }

  protected confirmarEstado(): void {
    const cambio = this.cambio();
    const falta = faltaPara(cambio);
    this.estadoError.set(falta);
    if (falta) return;
    const quedo = this.estadoDestinoLabel();
    this.mover.run(this.medios.cambiarEstado(this.estadoReqId(), { ...cambio }), {
      done: (_, here) => {
        if (here) this.estadoAbierto.set(false);
        this.messages.success('Estado actualizado', `Quedó ${quedo.startsWith('en ') ? quedo : `en ${quedo}`}.`);
        this.guardado.emit();
      },
      failed: (_, here) => {
        const texto = 'No se pudo cambiar el estado. Inténtalo de nuevo.';
        if (here && this.estadoAbierto()) this.estadoError.set(texto);
        else this.messages.error('No se pudo', texto);
        this.rechazado.emit();
      },
    });
  }
}

function faltaPara({ estado, fecha_programada, motivo_cancelacion }: CambioEstado): string {
  if (estado === 'programado' && !fecha_programada) return 'Para programarlo hay que decir para cuándo.';
  return estado === 'cancelado' && !motivo_cancelacion.trim() ? 'Para cancelarlo hay que escribir el motivo.' : '';
}
