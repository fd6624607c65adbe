/*
 * Lists the folders and, for those who may edit, adds and deletes them. The list isn't held here:
 * it comes in through `carpetas`, so a reload made here also serves whoever else reads that same
 * object. `abrirCarpetas` is the way in, as it shows the dialog and asks for a fresh list.
 * Creating and deleting both end in a reload, on success and on failure, so no row is added or
 * taken away by hand.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { asSent, createdOnce } from '@core/forms/created-once';
import { operation, operations } from '@core/forms/operation';
import { Latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import type { CarpetaLicitacion } from './licitacion';
import { LicitacionesService } from './licitaciones-service';

/** The folders in which tenders are kept together. */
@Component({
  selector: 'mv-carpetas-dialog',
  imports: [FailedPanel, Field, FormDialog, FormsModule, InputText, Placeholder, RowAction],
  template: `
    <mv-form-dialog
      header="Carpetas"
      width="460px"
      cancelLabel="Cerrar"
      saveIcon="pi pi-plus"
      [saveLabel]="puedeEditar() ? 'Agregar' : ''"
      [busy]="guardando.busy()"
      [unsaved]="escribiendo"
      [(visible)]="visible"
      (save)="crearCarpeta()"
    >
      <ng-template>
        @if (carpetas().value(); as leidas) {
          <ul class="divide-y divide-surface-200 dark:divide-surface-800">
            @for (carpeta of leidas.items ?? []; track carpeta._id) {
              <li class="flex items-center gap-3 py-2">
                <i class="pi pi-folder" aria-hidden="true" [style.color]="carpeta.color || '#64748b'"></i>
                <span class="min-w-0 flex-1">{{ carpeta.nombre }}</span>
                @if (puedeEditar()) {
                  <button
                    mvRowAction="pi-trash"
                    title="Borrar"
                    danger
                    [ariaLabel]="'Borrar la carpeta ' + carpeta.nombre"
                    [disabled]="borrando.of(carpeta._id).busy()"
                    (click)="borrarCarpeta(carpeta)"
                  ></button>
                }
              </li>
            } @empty {
              <li class="py-2 text-surface-500 dark:text-surface-400">Todavía no hay carpetas.</li>
            }
          </ul>
        } @else if (carpetas().state() === 'failed') {
          <mv-failed-panel text="No se pudieron cargar las carpetas." [of]="carpetas()" />
        } @else {
          <mv-placeholder [rows]="3" />
        }
        @if (puedeEditar()) {
          <mv-field class="mt-4" label="Nueva carpeta"><input pInputText class="w-full" [(ngModel)]="nc" /></mv-field>
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarpetasDialog {
  readonly puedeEditar = input.required<boolean>();
  /**
   * The template looks at the value first, and at the state only without one: as long as there is
   * a value the rows stay on screen, even while a reload runs.
   */
  readonly carpetas = input.required<Latest<void, { items?: CarpetaLicitacion[] }>>();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);
  protected readonly visible = signal(false);
  protected readonly nc = signal('');
  /**
   * A function and not a value, as the form dialog gets it whole and calls it itself. Blanks alone
   * don't count as something unsaved.
   */
  protected readonly escribiendo = (): boolean => !!this.nc().trim();
  protected readonly guardando = operation();
  private readonly unaVez = createdOnce<{ nombre: string }>();
  /**
   * One operation for each folder id, so deleting one folder blocks its own button and leaves the
   * others free.
   */
  protected readonly borrando = operations();

  abrirCarpetas(): void {
    this.visible.set(true);
    this.carpetas().reload();
  }

  protected crearCarpeta(): void {
    const nombre = this.nc().trim();
    // A blank name ends here, without a request or a message.
    if (!nombre) return;
    // Wrapped so that a second press after a lost answer needn't make the folder twice: besides
    // the way to create it, this gets the folders on screen and a way to look for the one already
    // sent.
    const creacion = this.unaVez(
      { nombre },
      {
        create: () => this.api.crearCarpeta(nombre),
        shown: this.carpetas().value()?.items ?? [],
        // Reads the folders afresh, and passes on those shown before as well: a folder of the same
        // name that was already there is not the one just sent.
        find: (sent, shown) => this.api.carpetas().pipe(asSent(sent, shown)),
        // Another name is another folder: the last stays beside it.
        stands: of,
      },
    );
    this.guardando.run(creacion, {
      done: () => {
        // The field may have changed while the request was out. With "Norte" sent, " Norte " is
        // emptied, but "Sur" typed meanwhile stays for the next press.
        if (this.nc().trim() === nombre) this.nc.set('');
        this.carpetas().reload();
      },
      failed: (error) => {
        this.messages.error('Error', friendlyHttpError(error, 'No se pudo crear la carpeta'));
        // Only the answer may have been lost.
        this.carpetas().reload();
      },
    });
  }

  protected borrarCarpeta({ _id }: CarpetaLicitacion): void {
    this.borrando.of(_id).run(this.api.borrarCarpeta(_id), {
      done: () => {
        this.carpetas().reload();
      },
      failed: (error) => {
        this.messages.error('Error', friendlyHttpError(error, 'No se pudo borrar la carpeta'));
        // A colleague may have deleted it.
        this.carpetas().reload();
      },
    });
  }
}
