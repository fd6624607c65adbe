/*
 * Scrolls through a long list while only a window of its rows is in the page. The host is the
 * element that scrolls, so the caller has to limit its height. Its scroll events go to `ventana`,
 * which answers with the rows to draw and the heights of the two spacers that stand for the rest.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, contentChild, input, TemplateRef } from '@angular/core';
import { rowWindow } from '@core/lists/row-window';
import { Convocado } from './reunion';

/** Pixels; every row has them. */
const ALTO = 54;

/**
 * People of whom there may be thousands, with photos: only those in view are drawn.
 *
 *   <mv-personas-lista [personas]="convocados" label="Convocados" class="max-h-[220px]">
 *     <ng-template let-persona>…</ng-template>
 *   </mv-personas-lista>
 */
@Component({
  selector: 'mv-personas-lista',
  imports: [NgTemplateOutlet],
  template: `
    <div aria-hidden="true" [style.height.px]="ventana.above()"></div>
    <ul>
      @for (persona of ventana.rows(); track persona.employee_id) {
        <li class="flex items-center overflow-hidden px-3" [style.height.px]="alto">
          <ng-container [ngTemplateOutlet]="fila()" [ngTemplateOutletContext]="{ $implicit: persona }" />
        </li>
      }
    </ul>
    <div aria-hidden="true" [style.height.px]="ventana.below()"></div>
  `,
  host: {
    class: 'block overflow-y-auto rounded-lg border border-surface-200 dark:border-surface-700',
    tabindex: '0',
    role: 'region',
    '[attr.aria-label]': 'label()',
    '(scroll)': 'ventana.follow($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasLista {
  /**
   * Rows are tracked by `employee_id`, so nobody may appear twice.
   */
  readonly personas = input.required<readonly Convocado[]>();
  readonly label = input.required<string>();

  /**
   * Required: without an `ng-template` inside the element, reading it throws.
   */
  protected readonly fila = contentChild.required<TemplateRef<{ $implicit: Convocado }>>(TemplateRef);
  protected readonly alto = ALTO;
  /**
   * Takes the input signal itself, as a required input has no value yet while fields are
   * initialised. The height must be that of the drawn rows, hence `ALTO` for both.
   */
  protected readonly ventana = rowWindow(this.personas, { height: ALTO, drawn: 24 });
}
