/*
 * Keeps the choices of a search bar as a draft and hands them to the page as one value when a
 * search is made. The period is worked out from the preset at that moment, so "until now" means
 * the time of the search. The unit and the cost centre follow the page's range whenever it is
 * written, but can be changed in between. The preset and the picked days aren't read back from the
 * range. The lists for the two choices load by themselves while their fields are shown.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, model, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { endOfDay } from '@core/days/days';
import { listToEnd } from '@core/lists/every-page';
import { FailedReads } from '@core/lists/failed-reads';
import { Latest, latest } from '@core/lists/latest';
import { alphabetically } from '@core/names/alphabet';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { DatePicker } from 'primeng/datepicker';
import { Select } from 'primeng/select';

/**
 * A search never hands over both ids: where a unit is set, the cost centre is null. What the page
 * writes in may still hold both.
 */
export interface DateRangeValue {
  from: Date | null;
  to: Date | null;
  /** It goes on until whenever it is asked for: what was reported since is found, too. */
  untilNow?: boolean;
  /** A field that isn't there leaves the bar's choice alone. */
  un_id?: string | null;
  centro_costo_id?: string | null;
}

export type DatePreset = '24h' | '7d' | '30d' | '90d' | 'custom';

const PRESETS: readonly { value: DatePreset; label: string }[] = [
  { value: '24h', label: 'Hoy' },
  { value: '7d', label: 'Últimos 7 días' },
  { value: '30d', label: 'Últimos 30 días' },
  { value: '90d', label: 'Últimos 3 meses' },
  { value: 'custom', label: 'Personalizado' },
];

/** The instants that a period spans when it is asked for now. */
export function periodOf(preset: DatePreset, days: readonly (Date | null)[] | null, now = new Date()): { from: Date; to: Date } | null {
  // Counts calendar days and keeps the time of day. `setDate` takes days below one and goes back
  // into earlier months: 10 March less 30 is day -20, which is 8 February. The copy keeps `now`
  // unchanged, because it is also the end of the period.
  const before = (count: number): Date => {
    const date = new Date(now);
    date.setDate(date.getDate() - count);
    return date;
  };
  switch (preset) {
    // From local midnight, not 24 hours back: at 09:20 it spans nine hours and twenty minutes.
    case '24h':
      return { from: new Date(now.getFullYear(), now.getMonth(), now.getDate()), to: now };
    case '7d':
      return { from: before(7), to: now };
    case '30d':
      return { from: before(30), to: now };
    case '90d':
      return { from: before(90), to: now };
    case 'custom': {
      // While a range is being picked its second day is null, and then there is no period. The
      // last day counts to its end, so the same day picked twice gives that whole day.
      const [from, last] = days ?? [];
      const to = endOfDay(last);
      return from && to ? { from, to } : null;
    }
  }
}

interface Un {
  _id: string;
  nombre: string;
  codigo?: string | null;
}

interface Centro {
  _id: string;
  label: string;
}

/** The bar above lists of events: a period, a cost centre or a business unit. It says nothing until "Buscar" is pressed. */
@Component({
  selector: 'mv-date-range-filter',
  imports: [FormsModule, Button, DatePicker, Select, SelectField],
  templateUrl: './date-range-filter.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateRangeFilter {
  readonly range = model<DateRangeValue>({ from: null, to: null, un_id: null, centro_costo_id: null });
  readonly showUnFilter = input(true);
  readonly showCentroCostoFilter = input(true);
  readonly defaultPreset = input<DatePreset>('7d');
  readonly apply = output<DateRangeValue>();

  private readonly api = inject(ApiService);
  private readonly failures = inject(FailedReads);

  protected readonly presets = [...PRESETS];
  /**
   * Can be set by hand, and starts over when the page changes its default.
   */
  protected readonly preset = linkedSignal(() => this.defaultPreset());
  protected readonly customRange = signal<(Date | null)[] | null>(null);
  /**
   * Reads `range` while the fields are being set up, so it has to stand below it.
   */
  protected readonly unId = this.following('un_id');
  protected readonly centroCostoId = this.following('centro_costo_id');
  /**
   * The same condition under which `periodOf` gives a period; the two must change together.
   */
  protected readonly isValid = computed(() => this.preset() !== 'custom' || !!(this.customRange()?.[0] && this.customRange()?.[1]));

  /* A choice that isn't shown needs no list. */
  protected readonly unList = latest({
    of: () => this.showUnFilter() || null,
    load: () => listToEnd<Un>(this.api, '/un', { limit: 500, activa: true }),
  });
  protected readonly centroList = latest({
    of: () => this.showCentroCostoFilter() || null,
    load: () => listToEnd<Centro>(this.api, '/centros-costo', { limit: 100 }),
  });
  /**
   * Empty until the list has arrived, and also when it couldn't be read.
   */
  protected readonly uns = computed(() => sorted(this.unList.value()?.items, ({ nombre }) => nombre));
  protected readonly centros = computed(() => sorted(this.centroList.value()?.items, ({ label }) => label));

  /** Whoever opens a list that couldn't be read gets another try. */
  protected reopen(list: Latest<true, unknown>): void {
    if (list.state() === 'failed') list.retry();
  }

  protected onPresetChange(preset: DatePreset): void {
    this.preset.set(preset);
    // Coming back to the custom period later starts with no days, hence not valid until both are
    // picked.
    if (preset !== 'custom') this.customRange.set(null);
  }

  protected search(): void {
    const period = periodOf(this.preset(), this.customRange());
    // Half a custom range changes nothing and tells nobody.
    if (!period) return;
    // A hidden field may still hold an id from the page's range; it must not narrow the search
    // unseen.
    const un = this.showUnFilter() ? this.unId() : null;
    const centro = this.showCentroCostoFilter() ? this.centroCostoId() : null;
    // The unit wins: with u1 and c1 both chosen, u1 goes out and the cost centre becomes null.
    const range: DateRangeValue = { ...period, untilNow: this.preset() !== 'custom', un_id: un, centro_costo_id: un ? null : centro };
    // Written before the event goes out, so that whoever handles `apply` and reads the range finds
    // the new one.
    this.range.set(range);
    this.apply.emit(range);
    this.failures.readAgain();
  }

  /** A choice that takes over what the page's range says of it. */
  private following(field: 'un_id' | 'centro_costo_id') {
    return linkedSignal<DateRangeValue, string | null>({
      source: this.range,
      // A missing field keeps the choice made so far, or null at the very first; null and an empty
      // text clear it. With u1 chosen, a range of mere dates leaves u1, while one with `un_id:
      // null` removes it.
      computation: (range, previous) => (range[field] === undefined ? (previous?.value ?? null) : range[field] || null),
    });
  }
}

function sorted<Item>(items: Item[] | undefined, textOf: (item: Item) => string): Item[] {
  // `sort` works in place, so it gets a copy and the loaded answer keeps its order.
  return [...(items ?? [])].sort((one, other) => alphabetically(textOf(one), textOf(other)));
}
