import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { durationLabel } from './video-thumb';

/** A recorded note, with its length where it is known. Nothing but the length is fetched before it is played. */
@Component({
  selector: 'mv-nota-de-voz',
  template: `
    <i class="pi pi-microphone text-surface-500 dark:text-surface-400" aria-hidden="true"></i>
    <audio controls preload="metadata" class="h-10 min-w-0 flex-1" [src]="url()"></audio>
    @if (duracion()) {
      <span class="tabular text-sm text-surface-500 dark:text-surface-400">{{ duracion() }}</span>
    }
  `,
  host: { class: 'flex max-w-xl items-center gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotaDeVoz {
  readonly url = input.required<string>();
  readonly segundos = input<number | null | undefined>(null);
  protected readonly duracion = computed(() => durationLabel(Math.floor(this.segundos() ?? 0)));
}
