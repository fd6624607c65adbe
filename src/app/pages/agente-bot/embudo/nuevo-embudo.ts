import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { AgenteBotApi } from '../agente-bot-api';
import { etapasBase } from './etapas';
import { motivoEmbudo, TableroEmbudo } from './tablero-embudo';

/** A funnel begins with a name and the usual stages. */
@Component({
  selector: 'mv-nuevo-embudo',
  imports: [Field, Fluid, FormDialog, FormsModule, InputText],
  template: `
    <mv-form-dialog
      header="Nuevo embudo"
      width="480px"
      [saveLabel]="creando.busy() ? 'Creando…' : 'Crear'"
      [busy]="creando.busy()"
      [(visible)]="dlgNuevo"
      (save)="crear()"
    >
      <ng-template>
        <p-fluid>
          <mv-field label="Nombre" required help="Nace con las etapas básicas; después las ajustas en «Editar etapas».">
            <input pInputText placeholder="Ventas mayoristas" [(ngModel)]="nombreNuevo" name="nombre" />
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoEmbudo {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly tablero = inject(TableroEmbudo);

  private readonly openings = new Openings();
  protected readonly creando = operation(this.openings);
  protected readonly dlgNuevo = signal(false);
  protected readonly nombreNuevo = signal('');

  abrirNuevo(): void {
    this.openings.next();
    this.nombreNuevo.set('');
    this.dlgNuevo.set(true);
  }

  protected crear(): void {
    const nombre = this.nombreNuevo().trim();
    if (!nombre) {
      this.messages.warn('Falta el nombre');
      return;
    }
    this.creando.run(this.api.crearEmbudo({ nombre, estados: etapasBase() }), {
      done: (creado, here) => {
        if (here) this.dlgNuevo.set(false);
        this.messages.success('Embudo creado', 'Ajusta sus etapas cuando quieras.');
        void this.mostrar(creado.id);
      },
      failed: (error) => {
        this.messages.error('No se pudo crear', motivoEmbudo(error));
      },
    });
  }

  private async mostrar(id: string | undefined): Promise<void> {
    await this.tablero.cargar();
    if (id) await this.tablero.elegirEmbudo(id);
  }
}
