/*
 * Wraps the PrimeNG select as a form control. `SelectField` adds the template, a clear button and
 * three queries, while the choices, grouping, search and messages that the template reads come
 * from `ChoiceField`. PrimeNG gets wrapped entries and reads their `text`, `value`, `disabled`,
 * `search` and, for groups, `lines`; a template of the page gets `choice.of` instead of the
 * wrapper. Filtering calls `highlight`, opening passes the filter's input to `show`, and hiding
 * empties `typed`.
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
import { Select } from 'primeng/select';
import { ChoiceField } from './choice-field';

/**
 * One out of a list, which has a search when it is long:
 *
 *   <mv-select-field [options]="cargos.items()" optionLabel="nombre" optionValue="_id" [(ngModel)]="form.cargo_id" />
 *
 * A line that says more than its text stands
 * inside, `<ng-template #item let-cargo>…</ng-template>`, and the chosen one likewise as `#selectedItem`.
 *
 * Where own texts are allowed, or people rather type than look: `mv-suggest-field`.
 */
@Component({
  selector: 'mv-select-field',
  imports: [NgTemplateOutlet, Select],
  template: `
    <p-select
      optionLabel="text"
      optionValue="value"
      optionDisabled="disabled"
      optionGroupLabel="text"
      optionGroupChildren="lines"
      filterBy="search"
      [options]="choices()"
      [group]="group()"
      [filter]="isSearched()"
      [resetFilterOnHide]="true"
      [virtualScroll]="isLong() && !group()"
      [virtualScrollItemSize]="itemSize()"
      [placeholder]="placeholder()"
      [emptyMessage]="whyEmpty()"
      [showClear]="showClear()"
      [inputId]="inputId()"
      [ariaLabel]="ariaLabel()"
      [ariaLabelledBy]="ariaLabelledBy()"
      [invalid]="invalid()"
      [loading]="loading()"
      [size]="size()"
      [fluid]="true"
      (onFilter)="highlight($event.filter)"
      (onShow)="show(list().filterViewChild)"
      (onHide)="typed = ''"
    >
      <ng-template #item let-choice>
        @if (line(); as template) {
          <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="{ $implicit: choice.of }" />
        } @else {
          <span class="min-w-0 overflow-hidden text-ellipsis">{{ choice.text }}</span>
        }
      </ng-template>
      @if (chosen(); as template) {
        <ng-template #selectedItem let-choice>
          <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="{ $implicit: choice.of }" />
        </ng-template>
      }
    </p-select>
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => SelectField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectField extends ChoiceField {
  /**
   * The bare attribute `showClear` counts as true, as `[showClear]="true"` does.
   */
  readonly showClear = input(false, { transform: booleanAttribute });

  /**
   * Being required, it throws when read before the view exists; the template reads it when the
   * panel opens.
   */
  protected readonly list = viewChild.required(Select);
  /**
   * Looks in what the page puts between the tags, so it never finds the `#item` of the template
   * above, which belongs to the view. Undefined without one, and then the plain text shows.
   */
  protected readonly line = contentChild<TemplateRef<unknown>>('item');
  /**
   * Without it no `#selectedItem` is handed on, and the select shows the chosen label itself.
   */
  protected readonly chosen = contentChild<TemplateRef<unknown>>('selectedItem');
}
