import { ChangeDetectionStrategy, Component, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { catalogue } from '@core/lists/catalogue';
import { alphabetically } from '@core/names/alphabet';
import type { DateRangeValue } from '@shared/controls/date-range-filter';
import { SelectField } from '@shared/fields/select-field';

interface Centro {
  _id: string;
  label: string;
}

/**
 * The cost centre in the toolbar of a list of cases. It takes the place of the one that the period bar asked for, and
 * shows its own last choice whatever is asked for there.
 */
@Component({
  selector: 'mv-casos-centro',
  imports: [FormsModule, SelectField],
  template: `
    <mv-select-field
      ariaLabel="Centro de costo del período"
      placeholder="Centro de costo"
      optionValue="_id"
      [options]="ccOptions.items()"
      showClear
      [ngModel]="ccLocal()"
      (ngModelChange)="onCcLocalChange($event)"
      (opened)="ccOptions.retry()"
    />
  `,
  host: { class: 'min-w-36 flex-1 sm:max-w-60' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosCentro {
  /** The period in force. */
  readonly range = input.required<DateRangeValue | null>();
  /** The same period in the chosen cost centre. */
  readonly apply = output<DateRangeValue>();

  protected readonly ccLocal = signal<string | null>(null);
  protected readonly ccOptions = catalogue('/centros-costo', { limit: 100 }, (centros: Centro[]) =>
    centros.toSorted((one, other) => alphabetically(one.label, other.label)),
  );

  constructor() {
    this.ccOptions.load();
  }

  protected onCcLocalChange(centro: string | null): void {
    this.ccLocal.set(centro);
    const range = this.range();
    if (range) this.apply.emit({ ...range, centro_costo_id: centro });
  }
}
