/*
 * Connects a form control that holds an employee's id with a lookup field that works with whole
 * options. An id written by the form is looked up to get its label; a pick goes the other way and
 * reaches the form as an id. `value` is what the form holds and `selected` what the box shows, and
 * they differ while a lookup runs or after it has found nobody.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, forwardRef, inject, input, signal } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import { LookupField } from '@shared/fields/lookup-field';
import { map, Observable } from 'rxjs';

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

/**
 * The answer or its list may be null; both are read as no persons.
 */
type Answer = { items?: Persona[] | null } | null;

/** Rosa de la Cruz Gil · 1144038217 */
export const toOpt = (persona: Persona): Option => ({
  _id: persona._id,
  label: `${capitalizePersonName(fullNameOf(persona, ''))} · ${persona.cedula ?? ''}`.trim(),
});

/** The one field that chooses an employee. To its form it is the employee's `_id`, or null. */
@Component({
  selector: 'mv-employee-select',
  imports: [LookupField],
  template: `
    <mv-lookup-field
      dropdown="Ver empleados"
      empty="Sin resultados"
      [placeholder]="placeholder()"
      [inputId]="inputId()"
      [ariaLabel]="inputId() ? undefined : placeholder()"
      [disabled]="disabled()"
      [showClear]="showClear()"
      [filter]="filter()"
      [search]="search"
      [show]="labelOf"
      [chosen]="selected()"
      (chosenChange)="onPick($event)"
      (left)="touch()"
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
  /** It chooses what a screen shows, and stores nothing: text that stands for nobody gives way. */
  readonly filter = input(false, { transform: booleanAttribute });

  /** The person as the record brings him or her: somebody of another cost centre isn't found otherwise. */
  readonly stored = input<unknown>();

  private readonly api = inject(ApiService);

  protected readonly selected = signal<Option | null>(null);
  protected readonly disabled = signal(false);
  private value: string | null = null;
  /**
   * Does nothing until the form registers its own function.
   */
  private tell: (value: string | null) => void = () => undefined;
  protected touch: () => void = () => undefined;

  protected readonly labelOf = ({ label }: Option): string => label;
  /**
   * Arrow functions in fields, because the lookup field gets them as plain values and `this` must
   * still be this component. Without a text it offers the first 50 by surname.
   */
  protected readonly search = (search: string): Observable<Option[]> =>
    this.api
      .list<Answer>('/employees', search ? { search, limit: 50 } : { limit: 50, sort: 'apellidos', order: 'asc' })
      .pipe(map((answer) => (answer?.items ?? []).map(toOpt)));

  private readonly lookup = latest({
    wait: true,
    load: (id: string) => this.api.list<Answer>('/employees/by-ids', { ids: id }),
    onAnswer: (answer) => {
      const suya = recordOf(this.stored() as Ref<Persona>);
      // The server's answer comes first. The stored record helps out only if it is the person now
      // asked for: with value `l` and a stored `a`, nobody is shown.
      const persona = answer?.items?.[0] ?? (suya?._id === this.value ? suya : null);
      this.selected.set(persona ? toOpt(persona) : null);
    },
  });

  writeValue(value: string | null | undefined): void {
    const id = value || null;
    // Writing the same id again neither blanks the box nor asks twice while its person is shown or
    // on the way. After a lookup that found nobody, it does ask again.
    if (id && id === this.value && (this.selected()?._id === id || this.lookup.busy())) return;
    // Set before asking, because the answer is compared with it.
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

  protected onPick(option: Option | null): void {
    this.value = option?._id ?? null;
    this.selected.set(option);
    // A lookup still running would otherwise put its person over the one just picked.
    this.lookup.clear();
    // Comes after the field's own state is set, so that a form writing the same id back finds it
    // in place and starts no lookup.
    this.tell(this.value);
    this.touch();
  }
}
