/*
 * Takes one upload from the choice of a file to a preview of its effect. A chosen file goes up
 * through `abrirArchivo` of the load, and what was read and compared comes back down as `filas`
 * and `lineas`. Rows without lines mean that the comparison has not ended, so the waiting text
 * shows. Once there are lines, they appear above the first rows of the file. If reading the stored
 * data failed, a panel takes the place of the waiting text.
 */
import { ChangeDetectionStrategy, Component, computed, input, Signal } from '@angular/core';
import type { Latest } from '@core/lists/latest';
import { FileZone } from '@shared/fields/file-zone';
import { FailedPanel } from '@shared/page/failed-panel';
import { LineasCarga } from './lineas';
import { Linea } from './resultado';

/**
 * Keeps a big file from filling the page: of 120 rows, 50 are listed and a last item says "… y 70
 * más".
 */
const SHOWN_ROWS = 50;

/** What it needs of a load. */
interface CargaAbierta {
  readonly fileName: Signal<string>;
  readonly actual: Pick<Latest<unknown, unknown>, 'state' | 'error' | 'retry'>;
  readonly abrirArchivo: (files: readonly File[]) => Promise<void>;
}

/** The file of a load, what will become of it, and the first of its rows. */
@Component({
  selector: 'mv-vista-carga',
  imports: [FailedPanel, FileZone, LineasCarga],
  template: `
    <mv-file-zone icon="pi-file-excel" accept=".xlsx,.xls,.csv" [title]="titulo()" (chosen)="carga().abrirArchivo($event)" />
    @if (carga().actual.state() === 'failed') {
      <mv-failed-panel text="No fue posible leer lo que ya está cargado." [of]="carga().actual" />
    } @else if (filas().length && !lineas().length) {
      <p role="status"><i class="pi pi-spinner pi-spin mr-2" aria-hidden="true"></i>Comparando con lo que ya hay…</p>
    }
    @if (lineas().length) {
      <section class="tile block!">
        <h3 class="mb-2 font-semibold">Esto es lo que va a pasar</h3>
        <mv-lineas-carga [lineas]="lineas()" />
      </section>
      <ul class="max-h-48 overflow-y-auto text-sm" tabindex="0" aria-label="Leídas del archivo">
        @for (fila of primeras(); track $index) {
          <li>{{ fila }}</li>
        }
        @if (filas().length > primeras().length) {
          <li class="text-surface-500 dark:text-surface-400">… y {{ filas().length - primeras().length }} más</li>
        }
      </ul>
    }
  `,
  host: { class: 'block space-y-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VistaCarga {
  readonly carga = input.required<CargaAbierta>();
  /** What was read, a text for each row. */
  readonly filas = input.required<readonly string[]>();
  /** What will happen, once it is known what is there. */
  readonly lineas = input.required<readonly Linea[]>();
  readonly una = input.required<string>();
  readonly varias = input.required<string>();

  protected readonly primeras = computed(() => this.filas().slice(0, SHOWN_ROWS));
  /**
   * Serves as prompt and as summary. With no rows it asks for a file, even if one was opened that
   * held none; 1 row takes `una()` and 2 or more take `varias()`.
   */
  protected readonly titulo = computed(() => {
    const cuantas = this.filas().length;
    if (!cuantas) return 'Toca para seleccionar el archivo (.xlsx, .xls, .csv)';
    return `${this.carga().fileName()} — ${cuantas} ${cuantas === 1 ? this.una() : this.varias()}. Toca para cambiar.`;
  });
}
