import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Retry } from './retry';

/** A part of a page that could not be read, in one line: `<mv-no-leido text="No se pudieron leer las cifras." [of]="kpis" />` */
@Component({
  selector: 'mv-no-leido',
  template: `
    <p role="alert" class="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm text-surface-600 dark:text-surface-300">
      <i class="pi pi-exclamation-triangle text-amber-600 dark:text-amber-400" aria-hidden="true"></i>{{ refusal() || text() }}
      @if (!refusal()) {
        <button type="button" class="cursor-pointer font-medium text-primary underline" (click)="press()">Reintentar</button>
      }
    </p>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoLeido extends Retry {
  readonly text = input.required<string>();
}
