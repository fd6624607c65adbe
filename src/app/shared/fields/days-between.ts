import { booleanAttribute, ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DayField } from './day-field';

let ranges = 0;

/**
 * The days between which a screen looks, "Del … al …":
 *
 *   <mv-days-between [(from)]="desde" [(to)]="hasta" />
 */
@Component({
  selector: 'mv-days-between',
  imports: [DayField, FormsModule],
  template: `
    <span class="flex flex-1 items-center gap-2 sm:flex-none" [class.max-sm:min-w-48]="showClear()">
      <label [class.max-sm:w-6]="showClear()" [for]="id + 'from'">Del</label>
      <mv-day-field
        filter
        as="day"
        [keep]="!showClear()"
        class="min-w-0 flex-1 sm:flex-none {{ showClear() ? 'sm:w-48' : 'sm:w-44' }}"
        [inputId]="id + 'from'"
        [showClear]="showClear()"
        [ngModel]="from()"
        (ngModelChange)="fromChange.emit($event)"
      />
    </span>
    <span class="flex flex-1 items-center gap-2 sm:flex-none" [class.max-sm:min-w-48]="showClear()">
      <label [class.max-sm:w-6]="showClear()" [for]="id + 'to'">al</label>
      <mv-day-field
        filter
        as="day"
        [keep]="!showClear() && !openEnd()"
        class="min-w-0 flex-1 sm:flex-none {{ showClear() ? 'sm:w-48' : 'sm:w-44' }}"
        [inputId]="id + 'to'"
        [showClear]="showClear()"
        [min]="min()"
        [ngModel]="to()"
        (ngModelChange)="toChange.emit($event)"
      />
    </span>
  `,
  host: { class: 'flex w-full flex-wrap items-center gap-2 sm:w-auto' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DaysBetween {
  // No models: a screen may refuse a day, and the field then shows the one that still counts.
  readonly from = input.required<string | null>();
  readonly fromChange = output<string | null>();
  readonly to = input.required<string | null>();
  readonly toChange = output<string | null>();
  /** The first day that the second one may be. */
  readonly min = input<string | null>(null);
  /** They may be missing; elsewhere an emptied one comes back. */
  readonly showClear = input(false, { transform: booleanAttribute });

  /** An emptied last day leaves it to the screen. */
  readonly openEnd = input(false, { transform: booleanAttribute });

  protected readonly id = `days-between-${++ranges}-`;
}
