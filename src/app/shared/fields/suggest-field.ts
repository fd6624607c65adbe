import { ChangeDetectionStrategy, Component, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { AutoComplete } from 'primeng/autocomplete';

/**
 * A text with suggestions as one types. Either any text counts:
 *
 *   <mv-suggest-field inputId="lugar" [suggest]="ciudades" [(text)]="form.lugar_nacimiento" />
 *
 * or only a suggestion that was picked; whatever else was typed gives way to it when the field is left:
 *
 *   <mv-suggest-field inputId="parentesco" [suggest]="parentescos" [text]="form.parentesco" (picked)="form.parentesco = $event" />
 */
@Component({
  selector: 'mv-suggest-field',
  imports: [AutoComplete, FormsModule],
  template: `
    <p-autocomplete
      emptyMessage="Sin coincidencias"
      [inputId]="inputId()"
      [placeholder]="placeholder()"
      [suggestions]="suggestions()"
      [dropdown]="true"
      dropdownAriaLabel="Ver sugerencias"
      [focusOnHover]="false"
      [fluid]="true"
      [ngModel]="shown()"
      (ngModelChange)="type($event)"
      (completeMethod)="suggestions.set(suggest()($event.query))"
      (onSelect)="picked.emit($event.value)"
      (onBlur)="shown.set(text())"
    />
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SuggestField {
  readonly inputId = input<string>();
  readonly placeholder = input('');
  readonly suggest = input.required<(query: string) => string[]>();
  readonly text = input<string | null>();
  readonly textChange = output<string>();
  readonly picked = output<string>();

  protected readonly shown = linkedSignal(this.text);
  protected readonly suggestions = signal<string[]>([]);

  protected type(text: string | null): void {
    this.shown.set(text);
    this.textChange.emit(text ?? '');
  }
}
