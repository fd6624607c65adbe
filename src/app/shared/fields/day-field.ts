import {
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  forwardRef,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { dayOrInstant, dayParts, localMidnightIso, noonDate, toIsoDay, twoDigits } from '@core/days/days';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';

function show(day: Date | null): string {
  const [year, month, date] = dayParts(day) ?? [];
  return year && month && date ? `${twoDigits(date)}/${twoDigits(month)}/${year}` : '';
}

/** A day as people type it: 5/3/2026, 05-03-2026, 05032026. */
export function readDay(text: string): Date | null {
  const parts = text.trim().replace(/^(\d\d)(\d\d)(\d{4})$/, '$1/$2/$3');
  const [, day = 0, month = 0, year = 0] = /^(\d{1,2})[/. -](\d{1,2})[/. -](\d{4})$/.exec(parts)?.map(Number) ?? [];
  const date = new Date(year, month - 1, day);
  return year >= 1900 && date.getDate() === day && date.getMonth() === month - 1 ? date : null;
}

/** How a picked day travels: as the instant of its midnight or its noon here, or as the text YYYY-MM-DD. */
const TRAVELS = {
  midnight: localMidnightIso,
  noon: (day: Date | null) => noonDate(day)?.toISOString() ?? null,
  day: (day: Date | null) => toIsoDay(day) || null,
} as const;

/**
 * A day as records keep it, by default an ISO text, midnight of the picked day. So a form holds its record as it
 * travels, and a day that nobody touches stays as it was stored:
 *
 *   <mv-field label="Fecha nacimiento"><mv-day-field [(ngModel)]="form.fecha_nacimiento" /></mv-field>
 *   <mv-field label="Hasta"><mv-day-field as="day" [min]="form.desde" [(ngModel)]="form.hasta" /></mv-field>
 *
 * The kit's own field draws its calendar in advance, which makes forms with several days slow to open: here it
 * comes when it is asked for.
 */
@Component({
  selector: 'mv-day-field',
  imports: [DatePicker, FormsModule, InputText],
  template: `
    <input
      #field
      pInputText
      inputmode="numeric"
      autocomplete="off"
      [attr.id]="inputId()"
      [attr.aria-label]="ariaLabel() || null"
      [placeholder]="placeholder()"
      [fluid]="true"
      [disabled]="disabled()"
      [value]="text()"
      (input)="type($any($event.target).value)"
      (blur)="text.set(show(day())); touched()"
    />
    @if (showClear() && day() && !disabled()) {
      <button type="button" class="pi pi-times" aria-label="Limpiar" (click)="pick(null)"></button>
    }
    <button
      type="button"
      class="pi pi-calendar"
      aria-label="Elegir fecha"
      aria-haspopup="dialog"
      [disabled]="disabled()"
      (click)="choosing.set(true)"
    ></button>
    @if (choosing()) {
      <!-- Only its calendar is seen, which opens when this has the focus. -->
      <div class="pointer-events-none absolute inset-0 opacity-0">
        <p-datepicker
          ariaLabel="Elegir fecha"
          [readonlyInput]="true"
          [fluid]="true"
          [minDate]="first()"
          [maxDate]="last()"
          [ngModel]="day()"
          (ngModelChange)="pick($event)"
          (onClose)="close()"
        />
      </div>
    }
  `,
  // A hint written as a plain attribute belongs to the field inside.
  host: { class: 'mv-day-field', '[attr.placeholder]': 'null' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DayField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayField implements ControlValueAccessor {
  readonly inputId = input<string>();
  /** Its name, where no `mv-field` gives it one. */
  readonly ariaLabel = input('');
  readonly placeholder = input('');
  readonly showClear = input(false, { transform: booleanAttribute });
  /** `noon` and `day` for the records that keep their days so. */
  readonly as = input<keyof typeof TRAVELS>('midnight');
  /** First and last day that can be chosen, in any of those forms. */
  readonly min = input<string | null>();
  readonly max = input<string | null>();
  /** They hold for the calendar alone: of a typed day the backend says whether it will do. */
  readonly anyTyped = input(false, { transform: booleanAttribute });

  protected readonly first = computed(() => noonDate(toIsoDay(dayOrInstant(this.min()))));
  protected readonly last = computed(() => noonDate(toIsoDay(dayOrInstant(this.max()))));

  protected readonly day = signal<Date | null>(null);
  /** What stands in the field: the day, or what is being typed. */
  protected readonly text = linkedSignal(() => show(this.day()));
  protected readonly show = show;
  protected readonly disabled = signal(false);
  protected readonly choosing = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly calendar = viewChild<DatePicker, ElementRef<HTMLElement>>(DatePicker, { read: ElementRef });
  protected touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  constructor() {
    afterRenderEffect(() => this.calendar()?.nativeElement.querySelector('input')?.focus());
  }

  writeValue(value: string | null | undefined): void {
    // A record that keeps days may keep them with a midnight of Greenwich: it is the day that lists show.
    this.day.set(this.as() === 'day' ? noonDate(value) : dayOrInstant(value));
  }

  registerOnChange(changed: (value: string | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }

  /** What is no day yet, or none that can be chosen, changes nothing; left like that, it gives way to the day before it. */
  protected type(text: string): void {
    const day = readDay(text);
    if (day ? this.mayBe(day) : !text.trim()) this.pick(day);
    this.text.set(text);
  }

  private mayBe(day: Date): boolean {
    if (this.anyTyped()) return true;
    const picked = toIsoDay(day);
    return picked >= toIsoDay(this.first()) && picked <= (toIsoDay(this.last()) || '9999');
  }

  protected close(): void {
    if (this.calendar()?.nativeElement.contains(document.activeElement)) this.field().nativeElement.focus();
    this.choosing.set(false);
  }

  protected pick(day: Date | null): void {
    this.day.set(day);
    this.changed(TRAVELS[this.as()](day));
  }
}
