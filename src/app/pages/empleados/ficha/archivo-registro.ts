/*
 * Shows and changes the single attachment of a record under edit without keeping state of its own:
 * the chosen file sits in the editor's pending map and the stored address in its form, both under
 * the same field name. A picked or dropped file goes through one check, and only a file that
 * passes reaches the pending map. A pending file takes precedence over the stored address, which
 * shows again once the choice is discarded.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, Signal, WritableSignal } from '@angular/core';
import { chosenFiles } from '@core/files/chosen-files';
import { Messages } from '@core/messages/messages';
import { FileZone } from '@shared/fields/file-zone';
import { RowAction } from '@shared/page/row-action';
import type { PendingFiles } from './sub-registros';

/** What the employee's file takes as an attachment. */
export const TIPOS_ARCHIVO = ['application/pdf', 'image/jpeg', 'image/png', 'image/webp'];
/**
 * Counted in units of 1024 × 1024 bytes. The texts shown to the user spell the limit and the types
 * out, so they have to change along with these constants.
 */
export const MAX_DOC_MB = 5;

/** The editor of records, whatever their kind. */
interface Editor {
  /**
   * Typed as a bare object so that editors of different records fit; the field name is looked up
   * at run time.
   */
  readonly subForm: Signal<object>;
  /**
   * Writable because the choice is stored here directly, not through patch.
   */
  readonly pending: WritableSignal<PendingFiles>;
  patch(changes: object): void;
}

/**
 * The one file of a record: chosen and waiting for the save, stored, or none yet. Nothing is uploaded
 * before the record is saved.
 *
 *   <mv-archivo-registro field="url" [of]="documentos" />
 */
@Component({
  selector: 'mv-archivo-registro',
  imports: [FileZone, RowAction],
  template: `
    @if (file(); as chosen) {
      <div class="archivo">
        <i class="pi pi-file text-xl text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <strong class="block truncate font-medium">{{ chosen.name }}</strong>
          <span class="tabular text-xs text-surface-500 dark:text-surface-400">{{ megabytes(chosen) }}{{ note() }}</span>
        </span>
        <button mvRowAction="pi-times" title="Descartar el archivo" (click)="choose(null)"></button>
      </div>
    } @else if (url()) {
      <div class="archivo">
        <i class="pi pi-link text-xl text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <strong class="block font-medium">{{ heading() }}</strong>
          <a target="_blank" rel="noopener" class="text-sm text-primary hover:underline" [href]="url()">Ver archivo →</a>
        </span>
        <label
          class="cursor-pointer rounded-lg px-3 py-1.5 text-sm font-medium text-primary focus-within:ring-2 hover:bg-primary-50 dark:hover:bg-primary-400/10"
        >
          Reemplazar
          <input type="file" class="sr-only" [accept]="accept" (change)="take($event)" />
        </label>
        @if (removable()) {
          <button mvRowAction="pi-times" title="Quitar archivo" (click)="remove()"></button>
        }
      </div>
    } @else {
      <mv-file-zone [title]="call()" [hint]="hint()" [accept]="accept" (chosen)="accepted($event[0])" />
    }
  `,
  styles: `
    @reference '../../../../styles.css';
    .archivo {
      @apply flex items-center gap-3 rounded-lg border border-surface-200 bg-surface-50 px-4 py-3 dark:border-surface-700 dark:bg-surface-950;
    }
  `,
  // A file can be dropped on the one that is there.
  host: { class: 'block', '(dragover)': '$event.preventDefault()', '(drop)': '$event.defaultPrevented || take($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArchivoRegistro {
  readonly of = input.required<Editor>();
  /** Field of the record that keeps the address. */
  readonly field = input.required<string>();
  readonly call = input('Arrastra o haz click para seleccionar');
  readonly heading = input('Archivo actual');
  /**
   * Follows the number with nothing between, so it has to begin with a space and the unit: "1.50"
   * gives "1.50 MB · listo para subir al guardar".
   */
  readonly note = input(' MB · listo para subir al guardar');
  readonly hint = input('PDF, JPG, PNG o WEBP — hasta 5MB');
  /** The stored file can be taken off the record. */
  readonly removable = input(false);

  private readonly messages = inject(Messages);
  /**
   * Narrows the file picker only. A dropped file doesn't pass through it, which is why the type is
   * checked again in accepted.
   */
  protected readonly accept = TIPOS_ARCHIVO.join(',');
  protected readonly megabytes = megabytes;
  /**
   * Undefined both when the field has no entry and when its list is empty, so a discarded choice
   * falls back to the stored address or the empty zone.
   */
  protected readonly file = computed(() => this.of().pending()[this.field()]?.[0]);
  /**
   * Follows the signal, not the object in it: a property written in place on the form doesn't make
   * this compute again.
   */
  protected readonly url = computed(() => (this.of().subForm() as Readonly<Record<string, string | null | undefined>>)[this.field()]);

  protected take(event: Event): void {
    this.accepted(chosenFiles(event)[0]);
  }

  /**
   * Does nothing without a file, as when the event brought none. A refused file only causes a
   * warning; one that was already pending stays.
   */
  protected accepted(file: File | undefined): void {
    if (!file) return;
    const finding = rechazoDe(file);
    if (finding) this.messages.warn(...finding);
    else this.choose(file);
  }

  /**
   * Clears the address in the form only. Its button is drawn when no file is pending, so the
   * pending map needs no change.
   */
  protected remove(): void {
    this.of().patch({ [this.field()]: null });
  }

  protected choose(file: File | null): void {
    // Builds a new map, since the signal wouldn't notify for the same object, and copies the other
    // fields so that their pending files survive. Null leaves an empty list under the field.
    this.of().pending.update((pending) => ({ ...pending, [this.field()]: file ? [file] : [] }));
  }
}

export const megabytes = ({ size }: File): string => (size / 1024 / 1024).toFixed(2);

/** Why a file can't be attached, or nothing. */
export function rechazoDe({ type, size }: File): readonly [string, string] | null {
  // A file whose type the browser can't tell is refused too, whatever its name ends in.
  if (!TIPOS_ARCHIVO.includes(type.toLowerCase())) return ['Tipo no permitido', 'Solo PDF, JPG, PNG o WEBP.'];
  // The limit itself is allowed: 5,242,880 bytes pass, one more is refused.
  return size > MAX_DOC_MB * 1024 * 1024 ? ['Archivo muy grande', 'Máximo 5MB.'] : null;
}
