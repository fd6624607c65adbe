import { booleanAttribute, ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { FilteredList } from '@core/lists/list-view';
import { Opcion } from '@core/names/words';
import { SelectField } from '@shared/fields/select-field';

/** What the backend takes for "those that have none". */
const NINGUNO = '__none__';

/**
 * One filter of a list, in its filter bar:
 *
 *   <mv-filter-select [list]="lista" by="cargo_id" label="Cargo" none="Sin cargo" [options]="cargos.items()" />
 */
@Component({
  selector: 'mv-filter-select',
  imports: [FormsModule, SelectField],
  template: `
    <mv-select-field
      showClear
      [ariaLabel]="label()"
      [placeholder]="label()"
      [options]="choices()"
      [ngModel]="list().filters()[by()]"
      (ngModelChange)="choose($event)"
    />
  `,
  host: { class: 'min-w-(--room) flex-1 sm:max-w-62', '[style.--room]': 'room()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterSelect<Filters extends object> {
  readonly list = input.required<FilteredList<unknown, Filters>>();
  /** Name of the filter. */
  readonly by = input.required<keyof Filters & string>();
  readonly label = input.required<string>();
  readonly options = input.required<readonly Opcion[]>();
  /** The first choice leads back to all, under the filter's name or one of its own: "Todos los cargos". */
  readonly all = input<string>();
  /** The choice of those that have none, where there is one. */
  readonly none = input('');
  /** Stays on the page shown; otherwise a choice leads to page 1. */
  readonly keepPage = input(false, { transform: booleanAttribute });

  /** A filter whose name doesn't fit beside the others goes to the next line. */
  protected readonly room = computed(() => {
    const longest = Math.max(this.label().length, this.all()?.length ?? 0);
    return `min(100%, max(9rem, ${(4 + longest * 0.52).toFixed(1)}rem))`;
  });
  protected readonly choices = computed(() => [
    ...(this.all() === undefined ? [] : [{ label: this.all() || this.label(), value: null }]),
    ...(this.none() ? [{ label: this.none(), value: NINGUNO }] : []),
    ...this.options(),
  ]);

  protected choose(value: string | null): void {
    this.list().filter({ [this.by()]: value } as Partial<Filters>, { keepPage: this.keepPage() });
  }
}
