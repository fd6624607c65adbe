/*
 * Puts PrimeNG's multi-select behind a form control whose choices, search and value handling are
 * inherited from `ChoiceField`. The template maps the prepared choices onto the kit's option
 * fields, so the kit searches `search` but shows `text`. What is typed into the filter goes to
 * `highlight`, opening the panel hands its filter input to `show`, and closing it clears `typed`.
 * Long lists are drawn virtually only while they have no groups.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  contentChild,
  forwardRef,
  input,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MultiSelect } from 'primeng/multiselect';
import { ChoiceField } from './choice-field';

/**
 * Several out of a list, as `mv-select-field` offers one:
 *
 *   <mv-multi-select-field optionLabel="nombre" optionValue="_id" [options]="puestos()" [(ngModel)]="form.un_ids" />
 */
@Component({
  selector: 'mv-multi-select-field',
  imports: [MultiSelect, NgTemplateOutlet],
  template: `
    <p-multiselect
      display="chip"
      optionLabel="text"
      optionValue="value"
      optionDisabled="disabled"
      optionGroupLabel="text"
      optionGroupChildren="lines"
      filterBy="search"
      [options]="$any(choices())"
      [group]="group()"
      [filter]="isSearched()"
      [resetFilterOnHide]="true"
      [virtualScroll]="isLong() && !group()"
      [virtualScrollItemSize]="itemSize()"
      [placeholder]="placeholder()"
      [emptyMessage]="whyEmpty()"
      [showToggleAll]="all()"
      [maxSelectedLabels]="limit()"
      [selectedItemsLabel]="countLabel()"
      [inputId]="inputId()"
      [ariaLabel]="ariaLabel()"
      [ariaLabelledBy]="ariaLabelledBy()"
      [invalid]="invalid()"
      [loading]="loading()"
      [size]="size()"
      [fluid]="true"
      (onFilter)="highlight($event.filter)"
      (onPanelShow)="show(list().filterInputChild)"
      (onPanelHide)="typed = ''"
    >
      <ng-template #item let-choice>
        @if (line(); as template) {
          <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="{ $implicit: choice.of }" />
        } @else {
          <span class="min-w-0 overflow-hidden text-ellipsis">{{ choice.text }}</span>
        }
      </ng-template>
    </p-multiselect>
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => MultiSelectField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiSelectField extends ChoiceField {
  /** A box that chooses all. */
  readonly all = input(false, { transform: booleanAttribute });
  /** So many chosen ones are named; more are counted, "{0} fuentes". */
  readonly max = input<number>();
  readonly countLabel = input('');

  /**
   * Reading a required query before the view exists throws; the template reads this one only when
   * the panel opens.
   */
  protected readonly list = viewChild.required(MultiSelect);
  /**
   * A template marked `#item` between the tags draws each line and gets `choice.of` as its
   * implicit value; without one, the plain text is shown.
   */
  protected readonly line = contentChild<TemplateRef<unknown>>('item');

  /** The kit counts from its limit on, not beyond it. */
  protected limit(): number | null {
    // With a `max` of 2 the kit gets 3: two chosen ones are still named, the third turns them into
    // a count. Only an unset `max` gives null; 0 becomes 1.
    const max = this.max();
    return max === undefined ? null : max + 1;
  }
}
