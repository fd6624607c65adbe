import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Operation, operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { ExcelButton } from './excel-button';

/**
 * Downloads a list as a workbook, and tells how that went:
 *
 *   <mv-export-button [write]="exportarExcel" done="empleados exportados." none="No hay empleados para exportar." />
 */
@Component({
  selector: 'mv-export-button',
  imports: [ExcelButton],
  template: `
    <mv-excel-button
      [label]="exporting().busy() ? 'Generando…' : 'Exportar Excel'"
      [busy]="exporting().busy()"
      [disabled]="disabled()"
      (press)="press()"
    />
  `,
  host: { '[title]': 'help()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExportButton {
  /** Makes the file and gives the number of its rows. With none there is no file. */
  readonly write = input.required<() => Promise<number>>();
  /** Follows the number of rows: "empleados exportados." */
  readonly done = input.required<string>();
  readonly none = input.required<string>();
  readonly help = input('');
  readonly disabled = input(false);
  /** Shared by the buttons of a page that exports one list at a time. */
  readonly operation = input<Operation>();

  private readonly messages = inject(Messages);
  private readonly own = operation();
  protected readonly exporting = computed(() => this.operation() ?? this.own);

  protected press(): void {
    this.exporting().run(this.write(), {
      done: (rows) => {
        if (rows) this.messages.success('Excel listo', `${groupedNumber(rows)} ${this.done()}`);
        else this.messages.warn('Sin datos', this.none());
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible generar el Excel.');
      },
    });
  }
}
