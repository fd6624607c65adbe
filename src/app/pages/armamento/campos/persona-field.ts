/*
 * Lets someone choose one person or several from options the parent supplies, showing each as a
 * row with picture, name and post. Both fields exchange bare ids through a model and leave the
 * searching to the shared selects, which also look at the document number. The single field has to
 * find the person behind its id again to draw the selection, so it must cope with an id that the
 * options no longer hold.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { PersonaOpcion } from './opciones';
import { PersonaFila } from './persona-fila';

/** One of many people, found by name or document number. */
@Component({
  selector: 'mv-persona-field',
  imports: [FormsModule, PersonaFila, SelectField],
  template: `
    <mv-select-field
      optionLabel="nombre_completo"
      optionValue="_id"
      searchAlso="cedula"
      [options]="$any(options())"
      [itemSize]="52"
      [placeholder]="placeholder()"
      [emptyMessage]="emptyMessage()"
      [(ngModel)]="persona"
    >
      <ng-template #selectedItem>
        @if (elegida(); as persona) {
          <mv-persona-fila [persona]="persona" />
        } @else {
          Ya no está en la lista
        }
      </ng-template>
      <ng-template #item let-opcion><mv-persona-fila class="h-9" [persona]="opcion" /></ng-template>
    </mv-select-field>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaField {
  readonly options = input.required<readonly PersonaOpcion[]>();
  readonly placeholder = input('Selecciona empleado…');
  readonly emptyMessage = input('');
  /**
   * Null while nobody is chosen. The value is kept even if the options change and no longer
   * contain it.
   */
  readonly persona = model<string | null>(null);

  /**
   * Undefined when nobody is chosen or the id is not among the options; the template then says
   * that the person is no longer in the list instead of drawing an empty row.
   */
  protected readonly elegida = computed(() => this.options().find(({ _id }) => _id === this.persona()));
}

/** Several of many people; each one that was chosen stays in sight. */
@Component({
  selector: 'mv-personas-field',
  imports: [FormsModule, MultiSelectField, PersonaFila],
  template: `
    <mv-multi-select-field
      optionLabel="nombre_completo"
      optionValue="_id"
      searchAlso="cedula"
      [options]="$any(options())"
      [itemSize]="52"
      [placeholder]="placeholder()"
      [emptyMessage]="emptyMessage()"
      [ngModel]="$any(personas())"
      (ngModelChange)="personas.set($event ?? [])"
    >
      <ng-template #item let-opcion><mv-persona-fila class="h-9" [persona]="opcion" /></ng-template>
    </mv-multi-select-field>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasField {
  readonly options = input.required<readonly PersonaOpcion[]>();
  readonly placeholder = input('');
  readonly emptyMessage = input('');
  /**
   * The template turns a null from the select into an empty list, so this stays an array.
   */
  readonly personas = model.required<readonly string[]>();
}
