import { computed, Directive, ElementRef, input, output, Signal, signal } from '@angular/core';
import { ControlValueAccessor } from '@angular/forms';
import { beginsWords, foldForMatch } from '@core/lists/word-filter';
import { textOf } from '@core/names/words';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';

/** From so many choices on, a box finds them by what one types. */
const MANY = 6;

/** From so many on, only those in sight are drawn. */
const TOO_MANY = 100;

/** Of a record: nobody could read it. */
const ID = /^[\da-f]{24}$/i;

/** A choice as the kit's lists get it. */
interface Line {
  text: string;
  value: unknown;
  disabled: boolean;
  /** Where the search looks. */
  search: string;
  /** As it came, for the templates. */
  of: unknown;
}

interface Group {
  text: string;
  lines: Line[];
}

/** What `mv-select-field` and `mv-multi-select-field` have in common. */
@Directive({ host: { '(keydown)': 'keep()' } })
export abstract class ChoiceField implements ControlValueAccessor {
  /** Words, or objects: then `label` names them and `value` is stored, or other fields do. Without a value it is the object. */
  readonly options = input.required<readonly unknown[] | null | undefined>();
  readonly optionLabel = input('label');
  readonly optionValue = input('value');
  /** Further fields in which the search looks: `searchAlso="codigo,nit"` */
  readonly searchAlso = input('');
  /** Names what is stored, for when the list no longer offers it. Words name themselves. */
  readonly stored = input<string | null>();
  /** The options are groups, `{ label, items }`. */
  readonly group = input(false);
  readonly placeholder = input('');
  readonly emptyMessage = input('');
  /** The choices couldn't be read: an empty list says so, or it would read as if there were none. */
  readonly failed = input(false);
  readonly inputId = input<string>();
  readonly ariaLabel = input<string>();
  readonly ariaLabelledBy = input<string>();
  readonly invalid = input(false);
  readonly loading = input(false);
  readonly size = input<'small' | 'large'>();
  /** Height of a choice whose template needs more than a line of text. */
  readonly itemSize = input(38);
  readonly opened = output();

  protected abstract readonly list: Signal<Select | MultiSelect>;

  protected readonly whyEmpty = computed(() => (this.failed() ? 'No fue posible cargar la lista.' : this.emptyMessage()));

  /** Typed into the closed field. The kit forgets it after half a second, when a busy computer has yet to open the list. */
  protected typed = '';

  /** As the form wrote it: still offered after another choice. */
  private readonly written = signal<unknown>(null);

  protected readonly choices = computed((): (Line | Group)[] => {
    const options = this.options() ?? [];
    if (!this.group()) return this.withStored(options.map(this.lineOf));
    return (options as { label: string; items: unknown[] }[]).map(({ label, items }) => ({ text: label, lines: items.map(this.lineOf) }));
  });
  private readonly count = computed(() => this.choices().reduce((sum, choice) => sum + ('lines' in choice ? choice.lines.length : 1), 0));
  protected readonly isSearched = computed(() => this.count() >= MANY);
  protected readonly isLong = computed(() => this.count() >= TOO_MANY);

  private readonly lineOf = (of: unknown): Line => {
    if (of === null || typeof of !== 'object') return { text: textOf(of), value: of, disabled: false, search: textOf(of), of };
    const fields = of as Readonly<Record<string, unknown>>;
    const text = textOf(fields[this.optionLabel()]);
    const search = [
      text,
      ...this.searchAlso()
        .split(',')
        .map((field) => textOf(fields[field])),
    ].join(' ');
    return { text, value: this.optionValue() ? fields[this.optionValue()] : of, disabled: fields['disabled'] === true, search, of };
  };

  /** What is stored stays to be seen, and to be chosen, when it isn't offered any more. */
  private withStored(lines: Line[]): Line[] {
    const written = this.written();
    const offered = new Set(lines.map(({ value }) => value));
    const isText = lines.length > 0 && lines.every(({ value, text }) => value === text);
    const nameOf = (value: unknown): string => {
      if (isText) return textOf(value);
      return lines.length && ID.test(textOf(value)) ? 'No está en la lista' : '';
    };
    const lost = (Array.isArray(written) ? (written as unknown[]) : [written])
      .filter((value) => textOf(value) && !offered.has(value))
      .map((value) => ({ value, text: this.stored() || nameOf(value) }))
      .filter(({ text }) => text);
    const { optionLabel: label, optionValue: value } = this;
    const asOffered = (line: { text: string; value: unknown }): unknown =>
      isText ? line.value : { [value()]: line.value, [label()]: line.text };
    return [...lost.map((line) => ({ ...line, disabled: false, search: line.text, of: asOffered(line) })), ...lines];
  }

  writeValue(value: unknown): void {
    this.written.set(value);
    this.list().writeValue(value);
  }

  registerOnChange(changed: (value: unknown) => void): void {
    this.list().registerOnChange(changed);
  }

  registerOnTouched(touched: () => void): void {
    this.list().registerOnTouched(touched);
  }

  setDisabledState(disabled: boolean): void {
    this.list().setDisabledState(disabled);
  }

  /** The only one that is left and begins as it was typed, or that is called so, is highlighted: Enter and Tab take it. */
  protected highlight(typed: string): void {
    const list = this.list();
    const text = foldForMatch(typed);
    const shown = list.visibleOptions() as Partial<Line>[];
    const open = shown.filter((line) => 'value' in line && !line.disabled);
    const named = open.filter((line) => foldForMatch(line.text) === text);
    const [one] = named.length === 1 ? named : open.length === 1 ? open.filter(({ search }) => beginsWords(search, typed)) : [];
    list.focusedOptionIndex.set(text && one ? shown.indexOf(one) : -1);
    if (text && one) {
      setTimeout(() => {
        list.scrollInView();
      });
    }
  }

  /** The kit has taken the key by now. */
  protected keep(): void {
    this.typed = this.list().searchValue ?? '';
  }

  protected show(box: ElementRef<HTMLInputElement> | null | undefined): void {
    this.opened.emit();
    const [list, search, typed] = [this.list(), box?.nativeElement, this.typed];
    this.typed = '';
    if (!search) return;
    search.onkeydown = (event): void => {
      if (event.key !== 'Tab') return;
      const highlighted: unknown = (list.visibleOptions() as unknown[])[list.focusedOptionIndex()];
      if (highlighted && !list.isSelected(highlighted)) search.dispatchEvent(new KeyboardEvent('keydown', { code: 'Enter' }));
      // The key goes on from the field, out of its list.
      list.hide(true);
    };
    // Whoever types into the closed field means the search, its first letter included.
    if (!typed || search.value) return;
    search.value = typed;
    search.dispatchEvent(new Event('input'));
  }
}
