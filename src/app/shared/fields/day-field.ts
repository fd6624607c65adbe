import {
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  forwardRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { dayOrInstant, dayParts, localMidnightIso, noonDate, toIsoDay, twoDigits } from '@core/days/days';
import { keepsForm } from '@core/forms/keeps-form';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { Field } from './field';

const YEAR_MS = 365.25 * 86_400_000;

let fields = 0;

function show(day: Date | null): string {
  const [year, month, date] = dayParts(day) ?? [];
  return year && month && date ? `${twoDigits(date)}/${twoDigits(month)}/${year}` : '';
}

/**
 * A day as people type it: 5/3/2026, 05-03-2026, 05032026, and pasted 2026-03-05. With two digits, the year is the
 * one next to today that `fits`, if it lies within so many years: a day that is refused is no day of another century.
 */
export function readDay(text: string, fits: (day: Date) => boolean = () => true, within = 60): Date | null {
  const typed = text
    .trim()
    .replace(/^(\d\d)(\d\d)(\d\d|\d{4})$/, '$1/$2/$3')
    .replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3/$2/$1');
  const parts = /^(\d{1,2})[/. -](\d{1,2})[/. -](\d\d|\d{4})$/.exec(typed);
  if (!parts) return null;
  const [, day, month, year] = parts.map(Number) as [number, number, number, number];
  const now = Date.now();
  const isNear = (date: Date): boolean => Math.abs(date.getTime() - now) < within * YEAR_MS;
  const days = (year < 100 ? [1900, 2000, 2100].map((century) => century + year) : [year])
    .map((full) => new Date(full, month - 1, day))
    .filter((date) => date.getFullYear() >= 1900 && date.getDate() === day && date.getMonth() === month - 1)
    .sort((one, other) => Math.abs(one.getTime() - now) - Math.abs(other.getTime() - now));
  return days.find((date) => fits(date) && (year >= 100 || isNear(date))) ?? days[0] ?? null;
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
 *
 * A typed text that is no day, or none that can be chosen, stays with its reason and keeps the form from being sent.
 * In a filter (`filter`) the day that counts comes back instead.
 */
@Component({
  selector: 'mv-day-field',
  imports: [DatePicker, FormsModule, InputText],
  template: `
    <div class="mv-day-field">
      <input
        #field
        pInputText
        inputmode="numeric"
        autocomplete="off"
        [attr.aria-invalid]="reason() ? true : null"
        [attr.aria-errormessage]="reason() ? reasonId : null"
        [attr.id]="inputId()"
        [attr.aria-label]="ariaLabel() || null"
        [placeholder]="placeholder()"
        [fluid]="true"
        [disabled]="disabled()"
        [value]="text()"
        (input)="type($any($event.target).value)"
        (keydown.enter)="settle()"
        (blur)="leave()"
      />
      @if (showClear() && day() && !disabled()) {
        <button type="button" class="pi pi-times" aria-label="Limpiar" (click)="pick(null)"></button>
      }
      <button
        type="button"
        class="pi pi-calendar"
        aria-label="Elegir fecha"
        aria-haspopup="dialog"
        [attr.aria-description]="ariaLabel() || label?.label()"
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
    </div>
    @if (reason(); as why) {
      <p class="field-error" role="alert" [id]="reasonId">{{ why }}</p>
    }
  `,
  // A hint written as a plain attribute belongs to the field inside.
  host: { class: 'block', '[attr.placeholder]': 'null' },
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
  /** Never one to come. */
  readonly birthday = input(false, { transform: booleanAttribute });
  /** They hold for the calendar alone: of a typed day the backend says whether it will do. */
  readonly anyTyped = input(false, { transform: booleanAttribute });
  /** It chooses what a list shows, and stores nothing. */
  readonly filter = input(false, { transform: booleanAttribute });
  /** The list can't do without a day: whoever empties the field finds the one that counts there again. */
  readonly keep = input(false, { transform: booleanAttribute });

  /** By ear, the calendar of "Desde" isn't that of "Hasta". */
  protected readonly label = inject(Field, { optional: true });

  protected readonly first = computed(() => noonDate(toIsoDay(dayOrInstant(this.min()))));
  protected readonly last = computed(() => noonDate(toIsoDay(this.birthday() ? new Date() : dayOrInstant(this.max()))));

  protected readonly day = signal<Date | null>(null);
  /** What stands in the field: the day, or what is being typed. */
  protected readonly text = signal('');
  protected readonly disabled = signal(false);
  /** What is typed isn't taken yet. */
  private readonly open = signal(false);
  private readonly left = signal(false);
  /** Why the typed text can't be taken. */
  private readonly why = computed(() => {
    const text = this.text().trim();
    if (!this.open() || this.disabled() || !text) return '';
    const day = this.readAsLeft(text);
    if (!day) return `«${text}» no es una fecha (día/mes/año).`;
    if (this.fits(day)) return '';
    const first = this.first();
    return first && toIsoDay(day) < toIsoDay(first)
      ? `No puede ser antes del ${show(first)}.`
      : `No puede ser después del ${show(this.last())}.`;
  });
  protected readonly reason = computed(() => (this.left() ? this.why() : ''));
  protected readonly reasonId = `dia-${++fields}`;
  protected readonly choosing = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly calendar = viewChild<DatePicker, ElementRef<HTMLElement>>(DatePicker, { read: ElementRef });
  protected touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  constructor() {
    afterRenderEffect(() => this.calendar()?.nativeElement.querySelector('input')?.focus());
    keepsForm(
      () => this.field().nativeElement,
      () => (this.filter() ? '' : this.why()),
    );
    // The last day may be typed before the first one: it counts as soon as that allows it.
    effect(() => {
      if (this.left() && !this.why()) untracked(() => this.settle());
    });
  }

  writeValue(value: string | null | undefined): void {
    // A record that keeps days may keep them with a midnight of Greenwich: it is the day that lists show.
    this.put(this.as() === 'day' ? noonDate(value) : dayOrInstant(value));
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

  protected type(text: string): void {
    this.left.set(false);
    // Two digits of a year may be the first of four.
    const day = /(\D|^\d{4})\d{4}$/.test(text.trim()) ? readDay(text) : null;
    if (day ? this.fits(day) : !text.trim() && !this.keep()) this.pick(day);
    else this.open.set(true);
    this.text.set(text);
  }

  private readAsLeft(text: string): Date | null {
    return readDay(text, this.fits, this.birthday() ? 100 : undefined);
  }

  /** Takes what stands there, if it is a day that can be chosen. */
  protected settle(): void {
    if (this.open() && !this.why() && !(this.keep() && !this.text().trim())) this.pick(this.readAsLeft(this.text()));
  }

  protected leave(): void {
    this.settle();
    if (this.filter() || !this.open()) this.put(this.day());
    this.left.set(true);
    this.touched();
  }

  private readonly fits = (day: Date): boolean => {
    if (this.anyTyped()) return true;
    const picked = toIsoDay(day);
    return picked >= toIsoDay(this.first()) && picked <= (toIsoDay(this.last()) || '9999');
  };

  protected close(): void {
    if (this.calendar()?.nativeElement.contains(document.activeElement)) this.field().nativeElement.focus();
    this.choosing.set(false);
  }

  private put(day: Date | null): void {
    this.day.set(day);
    this.text.set(show(day));
    this.open.set(false);
  }

  protected pick(day: Date | null): void {
    this.put(day);
    this.changed(TRAVELS[this.as()](day));
  }
}
