import { booleanAttribute, ChangeDetectionStrategy, Component, computed, forwardRef, input, signal } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { foldForMatch, matcher } from '@core/lists/word-filter';
import { Opcion } from '@core/names/words';
import { of } from 'rxjs';
import { LookupField } from './lookup-field';

/** Whoever looks for more than so many types on. */
const SHOWN = 100;

/**
 * A text with suggestions as one types. Any text counts, as it was typed:
 *
 *   <mv-suggest-field [options]="tipos" [(ngModel)]="form.contrato_tipo" />
 *
 * or only one of the suggestions: `<mv-suggest-field only …>`. Suggestions are words, or words with what is stored
 * for them. For choices that people rather look through there is `mv-select-field`.
 */
@Component({
  selector: 'mv-suggest-field',
  imports: [LookupField],
  template: `
    <mv-lookup-field
      dropdown="Ver sugerencias"
      [inputId]="inputId()"
      [placeholder]="placeholder()"
      [disabled]="disabled()"
      [invalid]="invalid()"
      [showClear]="showClear()"
      [delay]="0"
      [search]="look"
      [show]="labelOf"
      [own]="only() ? undefined : own"
      [chosen]="chosen()"
      (chosenChange)="choose($event)"
      (left)="touched()"
    />
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => SuggestField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SuggestField implements ControlValueAccessor {
  readonly inputId = input<string>();
  readonly placeholder = input('');
  readonly invalid = input(false);
  readonly showClear = input(false, { transform: booleanAttribute });
  readonly options = input.required<readonly (string | Opcion)[]>();
  readonly only = input(false, { transform: booleanAttribute });

  private readonly choices = computed(() =>
    this.options().map((option) => (typeof option === 'string' ? { label: option, value: option } : option)),
  );
  private readonly value = signal('');
  /** What is stored shows, also when it isn't offered. */
  protected readonly chosen = computed(() => {
    const value = this.value();
    return value ? (this.choices().find((choice) => choice.value === value) ?? { label: value, value }) : null;
  });
  protected readonly disabled = signal(false);
  protected touched: () => void = () => undefined;
  private changed: (value: string | null) => void = () => undefined;

  protected readonly labelOf = ({ label }: Opcion): string => label;
  protected readonly look = (query: string) => {
    const hit = matcher(query);
    return of(
      this.choices()
        .filter(({ label }) => hit(foldForMatch(label)))
        .slice(0, SHOWN),
    );
  };
  /** What is typed as it is offered is what is offered. */
  protected readonly own = (text: string): Opcion => {
    const typed = foldForMatch(text);
    return this.choices().find(({ label }) => foldForMatch(label) === typed) ?? { label: text, value: text };
  };

  writeValue(value: string | null | undefined): void {
    this.value.set(value ?? '');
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

  protected choose(option: Opcion | null): void {
    this.value.set(option?.value ?? '');
    this.changed(option?.value ?? null);
  }
}
