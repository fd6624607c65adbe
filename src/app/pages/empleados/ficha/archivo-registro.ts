import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { FileZone } from '@shared/fields/file-zone';

/** What the employee's file takes as an attachment. */
export const TIPOS_ARCHIVO = ['application/pdf', 'image/jpeg', 'image/png', 'image/webp'];
export const MAX_DOC_MB = 5;

/**
 * The one file of a record: chosen and waiting for the save, stored, or none yet. Nothing is uploaded
 * before the record is saved.
 */
@Component({
  selector: 'mv-archivo-registro',
  imports: [FileZone],
  template: `
    @if (file(); as chosen) {
      <div class="archivo">
        <i class="pi pi-file text-xl text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <strong class="block truncate font-medium">{{ chosen.name }}</strong>
          <span class="tabular text-xs text-surface-500 dark:text-surface-400">{{ size() }}{{ note() }}</span>
        </span>
        <button type="button" class="pi pi-times p-2" aria-label="Descartar el archivo" (click)="file.set(undefined)"></button>
      </div>
    } @else if (url()) {
      <div class="archivo">
        <i class="pi pi-link text-xl text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <strong class="block font-medium">{{ heading() }}</strong>
          <a [href]="url()" target="_blank" rel="noopener" class="text-sm text-primary hover:underline">Ver archivo →</a>
        </span>
        <label
          class="cursor-pointer rounded-lg px-3 py-1.5 text-sm font-medium text-primary focus-within:ring-2 hover:bg-primary-50 dark:hover:bg-primary-400/10"
        >
          Reemplazar
          <input #otro type="file" class="sr-only" [accept]="accept" (change)="take(otro.files?.[0]); otro.value = ''" />
        </label>
        @if (removable()) {
          <button
            type="button"
            class="pi pi-times p-2"
            title="Quitar archivo"
            aria-label="Quitar archivo"
            (click)="removed.emit()"
          ></button>
        }
      </div>
    } @else {
      <mv-file-zone [title]="call()" [hint]="hint()" [accept]="accept" (chosen)="take($event[0])" />
    }
  `,
  styles: `
    @reference '../../../../styles.css';
    .archivo {
      @apply flex items-center gap-3 rounded-lg border border-surface-200 bg-surface-50 px-4 py-3 dark:border-surface-700 dark:bg-surface-950;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArchivoRegistro {
  /** Chosen and not yet uploaded. */
  readonly file = model<File | undefined>();
  /** Where the stored one is. */
  readonly url = input<string | null>();
  readonly call = input('Arrastra o haz click para seleccionar');
  readonly heading = input('Archivo actual');
  readonly note = input(' MB · listo para subir al guardar');
  readonly hint = input('PDF, JPG, PNG o WEBP — hasta 5MB');
  /** The stored file can be taken off the record. */
  readonly removable = input(false);
  readonly removed = output();

  private readonly messages = inject(Messages);
  protected readonly accept = TIPOS_ARCHIVO.join(',');
  protected readonly size = computed(() => ((this.file()?.size ?? 0) / 1024 / 1024).toFixed(2));

  protected take(file: File | undefined): void {
    if (!file) return;
    const finding = rechazoDe(file);
    if (finding) this.messages.warn(...finding);
    else this.file.set(file);
  }
}

/** Why a file can't be attached, or nothing. */
export function rechazoDe({ type, size }: File): readonly [string, string] | null {
  if (!TIPOS_ARCHIVO.includes(type.toLowerCase())) return ['Tipo no permitido', 'Solo PDF, JPG, PNG o WEBP.'];
  return size > MAX_DOC_MB * 1024 * 1024 ? ['Archivo muy grande', 'Máximo 5MB.'] : null;
}
