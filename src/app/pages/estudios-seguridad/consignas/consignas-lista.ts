/*
 * Shows standing orders as rows and leaves the work to the parent: the buttons only emit the order
 * of their row. They appear only if puedeEditar of the store allows it, and the store's catalogue
 * also turns the key of a kind into its label. Rows are tracked by _id, so a list that is read
 * again keeps the elements of the orders that remain.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { RowAction } from '@shared/page/row-action';
import { etiquetaDe } from '../estudio-seguridad';
import { EstudiosStore } from '../estudios-store';
import type { Consigna } from './consigna';

/** Standing orders one under the other, each behind its kind. */
@Component({
  selector: 'mv-consignas-lista',
  imports: [RowAction],
  template: `
    <ul class="divide-y divide-surface-200 dark:divide-surface-800">
      @for (consigna of consignas(); track consigna._id) {
        <li class="flex items-start gap-3 py-2">
          <div class="min-w-0 flex-1 items-baseline sm:flex">
            <span class="block shrink-0 sm:w-40"
              ><span class="pill">{{ etiquetaDe(store.catalogo.value()?.consignas, consigna.categoria) }}</span></span
            >
            <p class="whitespace-pre-line">
              {{ consigna.texto }}
              @if (horario() && consigna.horario) {
                <span class="text-surface-500 dark:text-surface-400">({{ consigna.horario }})</span>
              }
            </p>
          </div>
          @if (store.puedeEditar) {
            <div class="-my-1 flex shrink-0">
              <button
                mvRowAction="pi-pencil"
                title="Editar"
                [ariaLabel]="'Editar: ' + consigna.texto"
                (click)="editar.emit(consigna)"
              ></button>
              <button
                mvRowAction="pi-times"
                title="Retirar"
                danger
                [ariaLabel]="'Retirar: ' + consigna.texto"
                (click)="retirar.emit(consigna)"
              ></button>
            </div>
          }
        </li>
      } @empty {
        <li class="text-surface-500 dark:text-surface-400">{{ ninguna() }}</li>
      }
    </ul>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsignasLista {
  /**
   * Left unset it is an empty list, which shows the text of ninguna.
   */
  readonly consignas = input<readonly Consigna[]>([]);
  /**
   * Text of the single row that stands in for an empty list.
   */
  readonly ninguna = input.required<string>();
  /** Also says when each one holds. */
  readonly horario = input(false, { transform: booleanAttribute });
  readonly editar = output<Consigna>();
  /**
   * Nothing has been confirmed or stored when this emits; the row stays until the parent passes a
   * list without it.
   */
  readonly retirar = output<Consigna>();

  protected readonly store = inject(EstudiosStore);
  /**
   * Until the catalogue has loaded, or for a kind that it doesn't know, the pill shows the raw
   * key: 'otras' stays 'otras'.
   */
  protected readonly etiquetaDe = etiquetaDe;
}
