import { ChangeDetectionStrategy, Component, input, output, signal } from '@angular/core';
import { chosenFiles } from '@core/files/chosen-files';

/**
 * Where files are dropped, pasted or chosen. What happens to them is the page's:
 *
 *   <mv-file-zone title="Arrastra los archivos o elígelos" hint="PDF o imagen, hasta 5 MB" accept=".pdf,image/*"
 *     [multiple]="true" [busy]="fotos.busy()" (chosen)="fotos.send($event)" />
 */
@Component({
  selector: 'mv-file-zone',
  template: `
    <input
      #chooser
      type="file"
      class="hidden"
      aria-hidden="true"
      tabindex="-1"
      [accept]="accept()"
      [multiple]="multiple()"
      (change)="take($event)"
    />
    <button
      type="button"
      class="mv-dropzone min-h-28!"
      [class.is-over]="over()"
      [class.opacity-60]="disabled()"
      [attr.aria-disabled]="disabled()"
      (click)="disabled() || chooser.click()"
      (paste)="take($event)"
      (dragover)="$event.preventDefault(); over.set(!disabled())"
      (dragleave)="over.set(false)"
      (drop)="over.set(false); take($event)"
    >
      <i class="pi {{ busy() ? 'pi-spinner pi-spin text-primary' : icon() + ' text-surface-400' }} text-2xl" aria-hidden="true"></i>
      <span class="font-medium" [attr.role]="busy() ? 'status' : null">{{ busy() ? busyTitle() : title() }}</span>
      @if (hint()) {
        <span class="text-xs text-surface-500 dark:text-surface-400">{{ hint() }}</span>
      }
      @if (action()) {
        <span class="mt-1 rounded-md border border-surface-300 px-3 py-1 text-sm dark:border-surface-600">
          <i class="pi pi-paperclip mr-1.5 text-xs" aria-hidden="true"></i>{{ action() }}
        </span>
      }
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileZone {
  readonly title = input.required<string>();
  readonly hint = input('');
  /** Says in the zone what a click does, where its title doesn't. */
  readonly action = input('');
  readonly icon = input('pi-cloud-upload');
  /** What the browser's chooser offers. A drop or a paste can be anything: the taker checks. */
  readonly accept = input('');
  readonly multiple = input(false);
  /** Files are on their way; others may follow them. */
  readonly busy = input(false);
  readonly busyTitle = input('Subiendo…');
  readonly disabled = input(false);
  readonly chosen = output<File[]>();

  protected readonly over = signal(false);

  protected take(event: Event): void {
    const files = chosenFiles(event);
    if (files.length && !this.disabled()) this.chosen.emit(this.multiple() ? files : files.slice(0, 1));
  }
}
