/*
 * Lets a form hold either a city from the catalogue or free text. As one types, the autocomplete
 * asks for suggestions, which are filtered from the `ciudades` input without a request. A pick or
 * a text goes through `change` to the field and to the form, while `writeValue` brings values the
 * other way and reports nothing back.
 */
import { ChangeDetectionStrategy, Component, forwardRef, input, signal } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { ciudadLabel } from '@pages/configuracion/catalogos';
import type { Ciudad } from '@pages/configuracion/catalogos';
import { AutoComplete } from 'primeng/autocomplete';
import type { Lugar } from './empleado-body';

type Opcion = Ciudad & { label: string };

/** Cities that hold the query in "municipio — departamento"; without one the first of the catalogue. */
export function autocompleteFilter(ciudades: readonly Ciudad[], query: string): Opcion[] {
  const text = query.toLowerCase().trim();
  const options = ciudades.map((ciudad) => ({ ...ciudad, label: ciudadLabel(ciudad, ' — ') }));
  // A query of nothing but spaces is trimmed to an empty text and counts as none. The lists are
  // cut at 50 hits and at 30 cities without a query.
  return text ? options.filter(({ label }) => label.toLowerCase().includes(text)).slice(0, 50) : options.slice(0, 30);
}

/** A place: suggestions from the cities as one types. Its value is the picked city or the typed text. */
@Component({
  selector: 'mv-ciudad-field',
  imports: [AutoComplete, FormsModule],
  template: `
    <p-autocomplete
      [inputId]="inputId()"
      [suggestions]="suggestions()"
      optionLabel="label"
      placeholder="Busca municipio o departamento…"
      [dropdown]="true"
      [fluid]="true"
      [ngModel]="value()"
      (ngModelChange)="change($event)"
      (completeMethod)="suggestions.set(filter(ciudades(), $event.query))"
      (onBlur)="touched()"
    />
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => CiudadField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CiudadField implements ControlValueAccessor {
  readonly inputId = input.required<string>();
  readonly ciudades = input.required<readonly Ciudad[]>();

  protected readonly value = signal<Lugar>(null);
  protected readonly suggestions = signal<Opcion[]>([]);
  protected readonly filter = autocompleteFilter;
  /**
   * Both callbacks do nothing until Angular registers the real ones.
   */
  protected touched: () => void = () => undefined;
  private changed: (value: Lugar) => void = () => undefined;

  writeValue(value: Lugar): void {
    // A city from the form may lack the `label` that the autocomplete displays, so it is added to
    // a copy. Text and null pass unchanged.
    this.value.set(value && typeof value !== 'string' ? ({ ...value, label: ciudadLabel(value, ' — ') } as Opcion) : value);
  }

  registerOnChange(changed: (value: Lugar) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  /**
   * Angular doesn't write a change back to the control it came from, so the signal has to be set
   * here too.
   */
  protected change(value: Lugar): void {
    this.value.set(value);
    this.changed(value);
  }
}
