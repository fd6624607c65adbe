/*
 * Lists the files of one row, lets the user rename, open and remove them, and passes newly chosen
 * ones to the upload helper. The row belongs to the parent and is changed in place: names through
 * two-way binding, removals by giving the row a new array. The visible button merely clicks a
 * hidden file input, whose change event hands the event and the row to `subida`.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { ArchivoSubido } from '@company/unidad-negocio';
import { webAddress } from '@core/files/stored-file';
import { groupedNumber } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import type { ConArchivos, SubidaArchivos } from './subida-archivos';
import { UnFormStore } from './un-form-store';

/** The files of a contract or a study, each with a name that people understand. */
@Component({
  selector: 'mv-un-archivos-editor',
  imports: [Button, FormsModule, InputText, RowAction],
  template: `
    @for (archivo of fila().archivos; track archivo.url) {
      <div class="mb-2 flex items-center gap-3 rounded-lg bg-surface-50 px-3 py-2 dark:bg-surface-800/60">
        <i class="pi {{ icon(archivo) }} text-lg text-primary" aria-hidden="true"></i>
        <div class="min-w-0 flex-1">
          <input
            pInputText
            pSize="small"
            class="w-full"
            aria-label="Nombre del archivo"
            placeholder="Nombre del archivo…"
            [(ngModel)]="archivo.nombre"
          />
          <p class="mt-1 text-xs text-surface-500 dark:text-surface-400">{{ size(archivo) }}{{ archivo.mime || 'archivo' }}</p>
        </div>
        <a
          class="row-action pi pi-external-link"
          target="_blank"
          rel="noopener"
          title="Abrir archivo"
          [attr.aria-label]="'Abrir archivo ' + archivo.nombre"
          [href]="address(archivo.url)"
        ></a>
        <button
          mvRowAction="pi-trash"
          title="Eliminar"
          danger
          [ariaLabel]="'Eliminar ' + archivo.nombre"
          (click)="quitar(archivo)"
        ></button>
      </div>
    } @empty {
      <p class="mb-2 text-sm text-surface-500 italic dark:text-surface-400">{{ empty() }}</p>
    }
    <div class="flex flex-wrap items-center gap-3">
      <input
        #chooser
        type="file"
        class="hidden"
        aria-hidden="true"
        tabindex="-1"
        [accept]="accept()"
        (change)="subida().take($event, fila())"
      />
      <p-button
        size="small"
        icon="pi pi-cloud-upload"
        [outlined]="true"
        [label]="subida().busy() ? 'Subiendo…' : label()"
        [loading]="subida().busy()"
        (onClick)="chooser.click()"
      />
      <span class="text-xs text-surface-500 dark:text-surface-400">{{ hint() }}</span>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArchivosEditor {
  /**
   * The parent's own object, not a copy, so what is changed here is changed in the parent's row as
   * well.
   */
  readonly fila = input.required<ConArchivos>();
  /**
   * Its `busy` state turns the button into 'Subiendo…' with a spinner.
   */
  readonly subida = input.required<SubidaArchivos>();
  readonly accept = input.required<string>();
  readonly label = input.required<string>();
  readonly hint = input.required<string>();
  readonly empty = input.required<string>();

  private readonly store = inject(UnFormStore);
  protected readonly address = webAddress;

  /**
   * The type may be missing, hence the optional calls. 'application/pdf' gives the PDF icon,
   * 'image/png' the image icon, and anything else or nothing the plain file.
   */
  protected icon({ mime }: ArchivoSubido): string {
    if (mime?.includes('pdf')) return 'pi-file-pdf';
    return mime?.includes('image') ? 'pi-image' : 'pi-file';
  }

  /**
   * Bytes to whole kilobytes: 524288 / 1024 gives '512 KB · '. The separator is part of the
   * result, so a missing or zero size leaves no stray dot before the type.
   */
  protected size({ size }: ArchivoSubido): string {
    return size ? `${groupedNumber(Math.round(size / 1024))} KB · ` : '';
  }

  protected quitar(archivo: ArchivoSubido): void {
    const fila = this.fila();
    // Compares by object identity, so another file with the same name stays.
    fila.archivos = fila.archivos?.filter((other) => other !== archivo);
    // Assigning a property of a plain object notifies no signal, so the store has to be told by
    // hand.
    this.store.touch();
  }
}
