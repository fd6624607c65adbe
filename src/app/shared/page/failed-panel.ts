import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';

/** What could not be read says so, and offers another try. */
@Component({
  selector: 'mv-failed-panel',
  imports: [Button],
  template: `
    <div role="alert" class="grid justify-items-center gap-3 px-6 py-10 text-center">
      <i class="pi pi-cloud text-2xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
      <p class="text-surface-600 dark:text-surface-300">{{ text() }}</p>
      <p-button label="Reintentar" icon="pi pi-refresh" size="small" [outlined]="true" (onClick)="retry.emit()" />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FailedPanel {
  readonly text = input('No fue posible cargar la información.');
  readonly retry = output();
}
