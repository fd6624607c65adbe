import { ChangeDetectionStrategy, Component, computed, forwardRef, inject, input, signal, viewChild } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { capitalizePersonName } from '@core/names/capitalize';
import { AutoComplete } from 'primeng/autocomplete';

interface Persona {
  _id: string;
  nombres?: string | null;
  apellidos?: string | null;
  cedula?: string | null;
}

interface Option {
  _id: string;
  label: string;
}

type Answer = { items?: Persona[] | null } | null;

const nameOf = (value: unknown): string => capitalizePersonName(value).replace(/\s+/g, ' ');

/** Rosa de la Cruz Gil · 1144038217 */
export function toOpt({ _id, nombres, apellidos, cedula }: Persona): Option {
  return { _id, label: `${nameOf(nombres)} ${nameOf(apellidos)} · ${cedula ?? ''}`.trim() };
}

/** The one field that chooses an employee. To its form it is the employee's `_id`, or null. */
@Component({
  selector: 'mv-employee-select',
  imports: [AutoComplete, FormsModule],
  // The kit reads `showEmptyMessage` when it gets new suggestions: it has to stand before them.
  template: `
    <p-autocomplete
      [ngModel]="shown()"
      (ngModelChange)="onBox($event)"
      [ngModelOptions]="{ standalone: true }"
      [disabled]="disabled()"
      [showEmptyMessage]="answered()"
      [suggestions]="results()"
      (completeMethod)="search($event.query)"
      (change)="settle()"
      (onShow)="listOpen = true"
      (onHide)="onListHidden()"
      (onFocus)="focused = true"
      (onBlur)="onBlur($event)"
      (onInputKeydown)="onKey($event)"
      [pt]="keepFocus"
      [focusOnHover]="false"
      [delay]="300"
      [minLength]="1"
      [dropdown]="true"
      dropdownAriaLabel="Ver empleados"
      dataKey="_id"
      optionLabel="label"
      emptyMessage="Sin resultados"
      [showClear]="showClear() && !!selected()"
      [fluid]="true"
      [placeholder]="placeholder()"
      [inputId]="inputId()"
      [ariaLabel]="inputId() ? undefined : placeholder()"
    />
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => EmployeeSelect), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmployeeSelect implements ControlValueAccessor {
  readonly placeholder = input('Buscar empleado por nombre o cédula…');
  readonly showClear = input(true);
  /** For the `for` of a label. */
  readonly inputId = input<string>();

  private readonly api = inject(ApiService);
  private readonly box = viewChild.required(AutoComplete);

  protected readonly selected = signal<Option | null>(null);
  /** Text that isn't a choice (yet). */
  private readonly typed = signal<string | null>(null);
  protected readonly shown = computed(() => this.typed() ?? this.selected());
  protected readonly results = signal<Option[]>([]);
  /** Only an answer may say that nobody was found. */
  protected readonly answered = signal(false);
  protected readonly disabled = signal(false);
  protected listOpen = false;
  protected focused = false;
  /** A press on the list doesn't leave the field; any other does. */
  protected readonly keepFocus = {
    overlay: {
      onmousedown: (event: Event): void => {
        event.preventDefault();
      },
    },
  };

  private value: string | null = null;
  private tell: (value: string | null) => void = () => undefined;
  private touch: () => void = () => undefined;

  private readonly searching = latest({
    wait: true,
    load: (search: string) =>
      this.api.list<Answer>('/employees', search ? { search, limit: 50 } : { limit: 50, sort: 'apellidos', order: 'asc' }),
    onAnswer: (answer) => {
      this.suggest(answer?.items ?? [], true);
    },
    onError: () => {
      this.suggest([], false);
    },
  });

  private readonly lookup = latest({
    wait: true,
    load: (id: string) => this.api.list<Answer>('/employees/by-ids', { ids: id }),
    onAnswer: (answer) => {
      const [persona] = answer?.items ?? [];
      this.selected.set(persona ? toOpt(persona) : null);
    },
  });

  writeValue(value: string | null | undefined): void {
    const id = value || null;
    this.typed.set(null);
    if (id && id === this.value && (this.selected()?._id === id || this.lookup.busy())) return;
    this.value = id;
    // No other person's name stands there while this one's is on the way.
    this.selected.set(null);
    if (id) this.lookup.ask(id);
    else this.lookup.clear();
  }

  registerOnChange(tell: (value: string | null) => void): void {
    this.tell = tell;
  }

  registerOnTouched(touch: () => void): void {
    this.touch = touch;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }

  protected search(query: string): void {
    // The last keys may be asked for after the field was left.
    if (query && this.typed() === null) this.stopSearch();
    else this.searching.ask(query.trim());
  }

  protected onBox(value: Option | string | null): void {
    if (typeof value !== 'string') this.onPick(value);
    else if (!value) this.onPick(null);
    else {
      this.typed.set(value);
      // The kit doesn't ask for blanks.
      if (!value.trim()) this.box().search(null, '', 'dropdown');
    }
  }

  protected onPick(option: Option | null): void {
    const before = this.value;
    this.value = option?._id ?? null;
    this.typed.set(null);
    this.selected.set(option);
    this.lookup.clear();
    this.stopSearch();
    if (option || before) this.tell(this.value);
    this.touch();
  }

  /** Typed text alone is no choice: left behind, or sent with Enter, it leaves the field empty. */
  protected settle(): void {
    const text = this.typed()?.trim().toLowerCase();
    if (text === undefined) return;
    const named = [this.selected(), ...this.results()].find((option) => option?.label.toLowerCase() === text) ?? null;
    if (named && named === this.selected()) this.typed.set(null);
    else this.onPick(named);
  }

  protected onListHidden(): void {
    this.listOpen = false;
    if (!this.focused) this.settle();
  }

  protected onBlur({ target }: Event): void {
    // Only the window was left: the typing goes on later.
    if (document.activeElement === target) return;
    this.focused = false;
    // Before the list is gone: the press that leaves the field may save.
    this.settle();
    this.touch();
  }

  protected onKey(event: KeyboardEvent): void {
    if (event.key === 'ArrowDown' && !this.listOpen) this.box().handleDropdownClick(event);
  }

  private suggest(people: Persona[], answered: boolean): void {
    this.answered.set(answered);
    this.results.set(people.map(toOpt));
  }

  private stopSearch(): void {
    this.searching.clear();
    this.suggest([], false);
  }
}
