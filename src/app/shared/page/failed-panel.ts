import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Retry } from './retry';

/**
 * What could not be read says so, and offers another try:
 *
 *   <mv-failed-panel text="No fue posible cargar el historial." [of]="historial" />
 */
@Component({
  selector: 'mv-failed-panel',
  imports: [Button],
  template: `
    <div role="alert" class="grid justify-items-center gap-3 px-6 py-10 text-center">
      <i class="pi {{ refusal() ? 'pi-lock' : 'pi-cloud' }} text-2xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
      <p class="text-surface-600 dark:text-surface-300">{{ refusal() || text() }}</p>
      @if (!refusal()) {
        <p-button label="Reintentar" icon="pi pi-refresh" size="small" [outlined]="true" (onClick)="press()" />
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FailedPanel extends Retry {
  readonly text = input('No fue posible cargar la información.');
}
