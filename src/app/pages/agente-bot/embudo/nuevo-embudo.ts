/*
 * Asks for a name in a dialog and creates a funnel from it with the stages that etapasBase gives.
 * The board is shared through TableroEmbudo: its funnels are noted before the request, and after a
 * success it is loaded again and set to the new one. The creation is handed over as three
 * operations, create, find and update, so that a creation whose outcome is in doubt can be looked
 * up or corrected instead of repeated.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { map, switchMap } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { Embudo } from '../embudo';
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
      [saveLabel]="embudo.saving.busy() ? 'Creando…' : 'Crear'"
      [of]="embudo"
      (save)="crear()"
    >
      <ng-template>
        <p-fluid>
          <mv-field label="Nombre" required help="Nace con las etapas básicas; después las ajustas en «Editar etapas».">
            <input pInputText placeholder="Ventas mayoristas" [(ngModel)]="embudo.form().nombre" name="nombre" />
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

  readonly embudo = dialogForm(() => ({ nombre: '' }));
  private readonly crearUno = createdOnce<{ nombre: string }>(this.embudo.openings);

  protected crear(): void {
    const nombre = this.embudo.form().nombre.trim();
    if (!nombre) {
      this.messages.warn('Falta el nombre');
      return;
    }
    // Taken before the request goes out. A funnel «Ventas» that the board already had isn't
    // mistaken for the one being created, since its id is in this list.
    const conocidos = this.tablero.embudos();
    const creacion = this.crearUno(
      { nombre },
      {
        create: (cuerpo) => this.api.crearEmbudo({ ...cuerpo, estados: etapasBase() }),
        find: (enviado) =>
          this.api
            .embudos()
            .pipe(
              map((lista) => itemsDe(lista).find((uno) => uno.nombre === enviado.nombre && !conocidos.some(({ id }) => id === uno.id))?.id),
            ),
        // The stages are read again and sent along with the new name, so a change of name carries
        // the stages as they are stored now.
        update: (id, { nombre }) =>
          this.api.embudos().pipe(
            recordIn<Embudo>(id, 'id'),
            switchMap(({ estados = [] }) => this.api.actualizarEmbudo(id, { nombre, estados })),
            map(() => ({ id })),
          ),
      },
    );
    this.embudo.save(creacion, {
      done: ({ id }) => {
        this.messages.success('Embudo creado', 'Ajusta sus etapas cuando quieras.');
        void this.mostrar(id);
      },
      failed: (error) => {
        this.messages.error('No se pudo crear', motivoEmbudo(error));
      },
    });
  }

  /**
   * The board has to load first: elegirEmbudo reads columns from the stages of a funnel in the
   * list, and the new one comes into it with cargar.
   */
  private async mostrar(id: string | undefined): Promise<void> {
    await this.tablero.cargar();
    if (id) await this.tablero.elegirEmbudo(id);
  }
}
