/*
 * Lets someone choose weapons and state how many rounds go with each one. Both fields work with
 * weapon ids and look up the labels in the options, so a parent can hand the ids chosen in the
 * first to the second. The first writes its choice back through a model. The second keeps nothing
 * itself: it reports each edit, and the parent has to store it and pass the new counts down again.
 */
import { ChangeDetectionStrategy, Component, computed, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { StateTag } from '@shared/page/state-tag';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { ArmaOpcion, Municion } from './opciones';

/** Several weapons, each with what there is to know about its permit. */
@Component({
  selector: 'mv-armas-field',
  imports: [FormsModule, MultiSelectField, StateTag],
  template: `
    <mv-multi-select-field
      optionLabel="display"
      optionValue="_id"
      searchAlso="buscar,serie"
      [options]="$any(options())"
      [itemSize]="44"
      [placeholder]="placeholder()"
      [emptyMessage]="emptyMessage()"
      [ngModel]="$any(armas())"
      (ngModelChange)="armas.set($event ?? [])"
    >
      <ng-template #item let-arma>
        <span class="flex h-7 min-w-0 items-center gap-2">
          <b>{{ arma.serie || arma.display }}</b>
          @if (arma.serie) {
            <span class="truncate">{{ arma.resto }}</span>
          }
          @if (arma.aviso; as aviso) {
            <mv-state-tag [estado]="aviso.estado === 'crit' ? rojo : ambar">{{ aviso.texto }}</mv-state-tag>
          }
        </span>
      </ng-template>
    </mv-multi-select-field>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArmasField {
  readonly options = input.required<readonly ArmaOpcion[]>();
  readonly placeholder = input('');
  readonly emptyMessage = input('');
  /**
   * Ids, not options. When the select reports null or undefined, the template stores an empty list
   * instead, so readers can count on an array.
   */
  readonly armas = model.required<readonly string[]>();

  /**
   * The labels are empty because the notice's own text is projected into the tag; only a notice
   * with 'crit' gets the red one.
   */
  protected readonly rojo = { label: '', severity: 'danger' } as const;
  protected readonly ambar = { label: '', severity: 'warn' } as const;
}

/** The rounds that change hands with each chosen weapon. */
@Component({
  selector: 'mv-municion-field',
  imports: [FormsModule, NUMBER_FIELD],
  template: `
    <ul class="space-y-2">
      @for (arma of filas(); track arma.id) {
        <li class="flex items-center gap-3">
          <i class="pi pi-bolt text-xs text-amber-500" aria-hidden="true"></i>
          <span class="min-w-0 flex-1 truncate text-sm">{{ arma.display }}</span>
          <p-inputnumber
            placeholder="0"
            size="small"
            inputStyleClass="w-24 text-right"
            [ariaLabel]="'Munición de ' + arma.display"
            [min]="0"
            [ngModel]="municion()[arma.id]"
            (ngModelChange)="cambia.emit({ id: arma.id, cantidad: $event })"
          />
        </li>
      }
    </ul>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MunicionField {
  readonly armas = input.required<readonly string[]>();
  readonly options = input.required<readonly ArmaOpcion[]>();
  readonly municion = input.required<Municion>();
  /**
   * A cleared number arrives as null, which differs from a typed 0; the parent decides what to
   * make of it.
   */
  readonly cambia = output<{ id: string; cantidad: number | null }>();

  /**
   * Rows follow the order of the ids, not that of the options. An id without an option still gets
   * its row, under '—'.
   */
  protected readonly filas = computed(() => {
    const names = new Map(this.options().map(({ _id, display }) => [_id, display]));
    return this.armas().map((id) => ({ id, display: names.get(id) ?? '—' }));
  });
}
