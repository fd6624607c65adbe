/*
 * Shows a numeric code as six boxes while a single transparent input over them takes the typing,
 * pasting, keys and clicks. Changes by typing or by a full paste pass through take, which reduces
 * the text to digits, writes it to both the input and the value signal, and reports a full code.
 * The place signal says which box is marked, and goTo keeps it in step with the input's selection.
 * A parent can empty the field by setting value to ''.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';

/**
 * The host's grid-cols-6 class has to change along with this.
 */
const LENGTH = 6;

/**
 * Drops blanks and dashes before cutting, so '12 34-567' gives '123456'.
 */
const digitsOf = (text: string): string => text.replace(/\D/g, '').slice(0, LENGTH);

/**
 * Six boxes for a one-time code. Over them lies one real field, so that a phone can fill in the code it received,
 * a pasted one fits whatever blanks it holds, and a screen reader meets a field like any other.
 */
@Component({
  selector: 'mv-code-field',
  template: `
    @for (box of boxes(); track $index) {
      <span
        aria-hidden="true"
        class="tabular grid h-14 place-items-center rounded-lg border bg-surface-0 text-2xl font-semibold text-surface-900 transition-colors dark:bg-surface-950 dark:text-surface-0 {{
          box.here ? 'border-primary ring-3 ring-primary/15' : 'border-surface-300 dark:border-surface-600'
        }}"
      >
        @if (box.digit) {
          <span class="digit">{{ box.digit }}</span>
        } @else if (box.here) {
          <span class="caret h-6 w-0.5 rounded bg-primary"></span>
        }
      </span>
    }
    <input
      #field
      class="absolute inset-0 size-full cursor-text bg-transparent text-[16px] text-transparent caret-transparent outline-none selection:bg-transparent"
      name="one-time-code"
      inputmode="numeric"
      autocomplete="one-time-code"
      [attr.aria-label]="label()"
      [readOnly]="busy()"
      [value]="value()"
      (beforeinput)="refuseLetters($event)"
      (input)="onInput($event)"
      (paste)="onPaste($event)"
      (keydown)="onKey($event)"
      (click)="onClick($event)"
      (focus)="goTo(value().length)"
      (blur)="place.set(null)"
    />
  `,
  styles: `
    @keyframes digit {
      from {
        opacity: 0;
        transform: translateY(0.4rem);
      }
    }
    @keyframes caret {
      50% {
        opacity: 0;
      }
    }
    .digit {
      animation: digit 0.12s ease-out;
    }
    .caret {
      animation: caret 1.1s step-end infinite;
    }
  `,
  host: { class: 'relative grid grid-cols-6 gap-2 sm:gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CodeField {
  readonly label = input.required<string>();
  readonly busy = input(false);
  readonly value = model('');
  /** The last digit is there. */
  readonly completed = output();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** Where the next digit goes; none without the focus. */
  protected readonly place = signal<number | null>(null);
  protected readonly boxes = computed(() => {
    const place = this.place();
    // The mark goes no further than the first empty box: with '123' and place 5 it is index 3.
    // With six digits it stays on index 5.
    const here = place === null ? null : Math.min(place, this.value().length, LENGTH - 1);
    return Array.from({ length: LENGTH }, (_, index) => ({ digit: this.value()[index], here: index === here }));
  });

  constructor() {
    afterNextRender(() => {
      this.field().nativeElement.focus();
    });
  }

  /** A digit that is there already is selected, so that the next one takes its place. */
  protected goTo(place: number): void {
    const target = Math.max(0, Math.min(place, this.value().length, LENGTH - 1));
    this.place.set(target);
    // At the first empty box there is nothing to select; the browser cuts the range to the end of
    // the text and leaves a plain caret.
    this.field().nativeElement.setSelectionRange(target, target + 1);
  }

  protected refuseLetters(event: Event): void {
    const { data } = event as InputEvent;
    // Deleting carries no data and must pass. Mixed text such as '1a' passes as well and loses its
    // letter in take.
    if (data && !digitsOf(data)) event.preventDefault();
  }

  protected onInput(event: Event): void {
    const field = this.field().nativeElement;
    // Read before take, because assigning the input's value can move the caret.
    const place = field.selectionStart ?? LENGTH;
    this.take(field.value);
    // After deleting one digit, the next is put in between and not over its neighbour.
    if ((event as Partial<InputEvent>).inputType?.startsWith('delete')) {
      field.setSelectionRange(place, place);
      this.place.set(place);
    } else {
      this.goTo(place);
    }
  }

  protected onPaste(event: ClipboardEvent): void {
    const pasted = digitsOf(event.clipboardData?.getData('text') ?? '');
    // A shorter paste is left to the browser, which inserts it at the caret and raises an input
    // event. A full code replaces everything, wherever the caret was.
    if (pasted.length < LENGTH || this.busy()) return;
    event.preventDefault();
    this.take(pasted);
    this.goTo(LENGTH);
  }

  protected onKey(event: KeyboardEvent): void {
    const place = this.place() ?? 0;
    // Targets may lie outside the boxes, such as -1 or 6, since goTo limits them. Other keys give
    // undefined and keep their normal effect.
    const target = { ArrowLeft: place - 1, ArrowRight: place + 1, Home: 0, End: LENGTH }[event.key];
    if (target === undefined) return;
    event.preventDefault();
    this.goTo(target);
  }

  protected onClick({ offsetX }: MouseEvent): void {
    // At a width of 360, a click at 200 gives 200 / 360 * 6 = 3.33, so index 3; goTo pulls it back
    // if fewer digits are there.
    this.goTo(Math.floor((offsetX / this.field().nativeElement.clientWidth) * LENGTH));
  }

  private take(text: string): void {
    const digits = digitsOf(text);
    // Written directly because the binding can't do it when the signal stays equal: a seventh
    // digit after '123456' yields the same value, yet the input still holds seven.
    this.field().nativeElement.value = digits;
    this.value.set(digits);
    // Fires again whenever a full code is edited or typed over, so the receiver must cope with
    // repeats.
    if (digits.length === LENGTH) this.completed.emit();
  }
}
