/*
 * Lists the escorts hired for single services and opens the dialog in which one is created or
 * changed. The list loads for each new `visita` and for the text in the filter bar, and the
 * dialog's `guardado` event makes it load again, so a saved change shows up as the server returns
 * it. New escorts are offered only to those who may edit, while a name in a row opens the dialog
 * for that escort.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { wholeList } from '@core/lists/whole-list';
import { pesos } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { Button } from 'primeng/button';
import { CentralEscoltas } from '../central-escoltas';
import { EscoltasService } from '../escoltas-service';
import { ExternoDialog } from './externo-dialog';

/** People who are hired for single services. */
@Component({
  selector: 'mv-escoltas-externos',
  imports: [LIST_PAGE, Button, ExternoDialog],
  template: `
    <section class="card">
      <mv-filter-bar [list]="lista" search="Nombre, cédula o placa">
        @if (central.puedeEditar) {
          <p-button label="Nuevo escolta por ocasión" icon="pi pi-plus" (onClick)="ficha.abrirExterno(null)" />
        }
      </mv-filter-bar>
      <mv-results-bar [list]="lista" one="escolta" many="escoltas" />
      <mv-list-table
        label="Escoltas por ocasión"
        minWidth="52rem"
        icon="pi-users"
        empty="Sin escoltas por ocasión."
        failed="No fue posible cargar los escoltas."
      >
        <tr *mvHead>
          <th>Escolta</th>
          <th>Vehículo</th>
          <th>Requisitos</th>
          <th class="text-right">Tarifa</th>
          <th>Calificación</th>
        </tr>
        <tr *mvRow="let escolta of lista">
          <td>
            <button type="button" class="row-link" (click)="ficha.abrirExterno(escolta)">
              {{ escolta.nombre }}
            </button>
            <div class="tabular text-xs text-surface-500 dark:text-surface-400">C.C. {{ escolta.cedula }} · {{ escolta.celular }}</div>
          </td>
          <td>{{ escolta.vehiculo?.tipo }} {{ escolta.vehiculo?.placa }}</td>
          <td>
            @if (escolta.requisitos?.ok) {
              <mv-state-tag [estado]="AL_DIA" />
            } @else {
              <span class="text-xs text-red-700 dark:text-red-300">{{ escolta.requisitos?.falta?.join(' · ') }}</span>
            }
            @if (escolta.requisitos?.pronto?.length) {
              <div class="text-xs text-surface-500 dark:text-surface-400">{{ escolta.requisitos?.pronto?.join(' · ') }}</div>
            }
          </td>
          <td class="tabular text-right whitespace-nowrap">{{ pesos(escolta.tarifa_servicio || null) }}</td>
          <td class="tabular">{{ escolta.calificacion ? '★ ' + escolta.calificacion : '—' }}</td>
        </tr>
      </mv-list-table>
    </section>

    <mv-externo-dialog #ficha (guardado)="lista.reload()" />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExternosTab {
  /** Each visit reads the list anew. */
  readonly visita = input.required<number>();

  private readonly escoltas = inject(EscoltasService);
  protected readonly central = inject(CentralEscoltas);

  /**
   * The search is left to the server: `load` gets the text and sends it as `q`, so the rows that
   * come back are already the matches.
   */
  protected readonly lista = wholeList({
    of: this.visita,
    search: 'backend',
    keep: false,
    // The first argument is the visit number. It only triggers the read and isn't sent.
    load: (_, { search }) => this.escoltas.externos(search),
    onError: (error) => {
      this.central.err(error);
    },
    size: 30,
  });

  /**
   * Shown where `requisitos.ok` is true; otherwise the row names what is lacking. Being one
   * constant object, it doesn't change the tag's input from one check to the next.
   */
  protected readonly AL_DIA = { label: 'Al día', severity: 'success' } as const;
  /**
   * A field, because the template can only call what the class exposes. The template turns a rate
   * of 0 into null before the call, so zero and a missing rate look alike.
   */
  protected readonly pesos = pesos;
}
