import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';
import { PersonaOpcion } from './opciones';
import { PersonaFila } from './persona-fila';

/** One of many people, found by name or document number. */
@Component({
  selector: 'mv-persona-field',
  imports: [FormsModule, PersonaFila, Select],
  template: `
    <p-select
      optionLabel="nombre_completo"
      optionValue="_id"
      filterBy="nombre_completo,cedula"
      scrollHeight="260px"
      [options]="$any(options())"
      [filter]="true"
      [virtualScroll]="true"
      [virtualScrollItemSize]="52"
      [placeholder]="placeholder()"
      [emptyMessage]="emptyMessage()"
      [fluid]="true"
      [(ngModel)]="persona"
    >
      <ng-template #selectedItem><mv-persona-fila [persona]="$any(elegida())" /></ng-template>
      <ng-template #item let-opcion><mv-persona-fila class="h-9" [persona]="opcion" /></ng-template>
    </p-select>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaField {
  readonly options = input.required<readonly PersonaOpcion[]>();
  readonly placeholder = input('Selecciona empleado…');
  readonly emptyMessage = input('');
  readonly persona = model<string | null>(null);

  protected readonly elegida = computed(() => this.options().find(({ _id }) => _id === this.persona()));
}

/** Several of many people; each one that was chosen stays in sight. */
@Component({
  selector: 'mv-personas-field',
  imports: [FormsModule, MultiSelect, PersonaFila],
  template: `
    <p-multiselect
      optionLabel="nombre_completo"
      optionValue="_id"
      filterBy="nombre_completo,cedula"
      display="chip"
      scrollHeight="260px"
      [options]="$any(options())"
      [filter]="filter()"
      [showToggleAll]="false"
      [maxSelectedLabels]="ALL"
      [virtualScroll]="true"
      [virtualScrollItemSize]="52"
      [placeholder]="placeholder()"
      [emptyMessage]="emptyMessage()"
      [fluid]="true"
      [ngModel]="$any(personas())"
      (ngModelChange)="personas.set($event ?? [])"
    >
      <ng-template #item let-opcion><mv-persona-fila class="h-9" [persona]="opcion" /></ng-template>
    </p-multiselect>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasField {
  readonly options = input.required<readonly PersonaOpcion[]>();
  readonly placeholder = input('');
  readonly emptyMessage = input('');
  readonly filter = input(true);
  readonly personas = model.required<readonly string[]>();

  /** The kit would sum them up as a number. */
  protected readonly ALL = Infinity;
}
