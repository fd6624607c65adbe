import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { PageHeader } from './page-header';

/**
 * The one look of whatever makes a workbook: quiet in the bar of a list, and beside other buttons as they are. It only
 * tells that it was pressed; `mv-export-button` does the rest, too.
 *
 *   <mv-excel-button [busy]="exportando.busy()" (press)="excel()" />
 */
@Component({
  selector: 'mv-excel-button',
  imports: [Button],
  template: `
    <p-button
      icon="pi pi-file-excel"
      severity="secondary"
      [size]="outlined() ? undefined : 'small'"
      [text]="!outlined()"
      [outlined]="outlined()"
      [label]="label()"
      [loading]="busy()"
      [disabled]="disabled()"
      (onClick)="press.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExcelButton {
  readonly label = input('Excel');
  readonly busy = input(false);
  readonly disabled = input(false);
  /** Said where it stands beside other buttons; in a page's header it is so by itself. */
  readonly outlined = input(!!inject(PageHeader, { optional: true }), { transform: booleanAttribute });

  readonly press = output();
}
