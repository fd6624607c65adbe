import { Directive, ElementRef, inject, signal } from '@angular/core';
import { NgModel } from '@angular/forms';
import { keepsForm } from '@core/forms/keeps-form';
import { readAmount } from '@core/names/typed-numbers';
import { InputNumber } from 'primeng/inputnumber';

/**
 * The kit's number field hears single keys, which neither phones nor dictation send, drops those that it doesn't take,
 * which makes 25 of "2,5", and puts its limit in the place of what lies beyond. Here one types as into any other
 * field: the model follows at once, and what is no whole number within the limits stays and keeps the form from being sent.
 * Its buttons and arrow keys are the kit's.
 */
// eslint-disable-next-line @angular-eslint/directive-selector -- it belongs to the kit's own element
@Directive({ selector: 'p-inputnumber' })
export class WholeNumber {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly kit = inject(InputNumber, { self: true });
  private readonly model = inject(NgModel, { self: true });
  private readonly why = signal('');
  /** What counts while the text can't be taken: of "2,5" the 2 was there for a moment. */
  private settled: number | null = null;

  constructor() {
    // Marks for thousands are in the way of whoever corrects a digit.
    this.kit.useGrouping = false;
    keepsForm(() => this.field ?? this.host, this.why);
    this.model.control.registerOnChange((value: number | null) => {
      this.show(value);
    });
    // Before the kit hears them.
    for (const type of ['input', 'keydown', 'keypress', 'paste', 'mousedown', 'blur']) {
      this.host.addEventListener(
        type,
        (event) => {
          if (!this.hear(event)) event.stopPropagation();
        },
        true,
      );
    }
  }

  private get field(): HTMLInputElement | null {
    return this.host.querySelector('input');
  }

  /** Whether the kit hears it, too. */
  private hear(event: Event): boolean {
    const isTyped = event.target === this.field;
    if (event.type === 'input') this.read();
    if (event.type === 'blur' && isTyped) this.leave();
    if (event instanceof KeyboardEvent && event.type === 'keydown' && isTyped) {
      const { key, shiftKey, altKey } = event;
      if (shiftKey || altKey) return false;
      return key.length === 1 || key === 'Escape' || (/^(ArrowUp|ArrowDown|Tab|Enter)$/.test(key) && this.handOver());
    }
    return isTyped ? event.type === 'input' || event.type === 'mousedown' : this.handOver();
  }

  /** The kit goes on from the value that it knows; from a text that can't be taken it can't. */
  private handOver(): boolean {
    const value = this.model.viewModel as number | null;
    if (this.why() || this.beyond(value)) return false;
    this.show(value);
    return true;
  }

  private read(): void {
    const text = this.field?.value.trim() ?? '';
    // Of " días" a part may be left.
    const typed = text.replace(/[^\d.,]+$/, (rest) => (this.kit.suffix?.includes(rest.trim()) ? '' : rest));
    const read = readAmount(typed);
    this.why.set(typed && !Number.isInteger(read) ? `«${typed}» no es un número entero.` : this.beyond(read));
    const value = this.why() ? this.settled : read;
    this.clear();
    if (value === (this.model.viewModel ?? null)) return;
    this.model.control.setValue(value, { emitModelToViewChange: false });
    this.model.control.markAsDirty();
    this.model.viewToModelUpdate(value);
  }

  private beyond(value: number | null): string {
    const min = this.kit.min() ?? -Infinity;
    const max = this.kit.max() ?? Infinity;
    if (value === null || (value >= min && value <= max)) return '';
    if (max === Infinity) return `Escriba un número desde ${min}.`;
    return min === -Infinity ? `Escriba un número hasta ${max}.` : `Escriba un número entre ${min} y ${max}.`;
  }

  private leave(): void {
    this.kit.focused = false;
    this.model.control.markAsTouched();
    if (!this.why()) {
      this.show(this.model.viewModel as number | null);
    } else if (this.field) {
      this.field.setAttribute('aria-invalid', 'true');
      this.field.title = this.why();
    }
  }

  private show(value: number | null): void {
    this.why.set('');
    this.settled = value;
    if (!this.field) return;
    // Drawn at once, or else it would come in between the next keys.
    this.kit.writeValue(value);
    this.kit.cd.detectChanges();
    this.field.value = this.kit.formattedValue() as string;
    this.clear();
  }

  private clear(): void {
    this.field?.removeAttribute('aria-invalid');
    this.field?.removeAttribute('title');
  }
}

/** The kit's number field, as all of ours are: `imports: [NUMBER_FIELD]`, `<p-inputnumber [min]="1" [(ngModel)]="form.dias" />`. */
export const NUMBER_FIELD = [InputNumber, WholeNumber] as const;
