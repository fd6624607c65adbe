/*
 * Lists the numbered cases under filters and a search, and exports what the filters leave. The
 * list loads for each visit and turns the filters into the backend's parameters. It also loads
 * again whenever the board announces a changed case, whichever it is, since a change may move a
 * case into or out of the current filter. The export works on the cases already found and sends no
 * request for them.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { isCounted } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { CheckField } from '@shared/fields/check-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Select } from 'primeng/select';
import { estadoCaso, FILTRO_ESTADOS, ORIGENES, origenLabel, severidadCaso, SEVERIDADES } from '../caso-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';
import { exportarCasos } from './exportar-casos';

/** The numbered cases, by default those that aren't closed. */
@Component({
  selector: 'mv-casos-tab',
  imports: [LIST_PAGE, CheckField, FechaPipe, FormsModule, Select],
  templateUrl: './casos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosTab {
  /** Each visit reads the list anew. */
  readonly visita = input.required<number>();

  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  /**
   * A copy, as the shared constant is readonly.
   */
  protected readonly estados = [...FILTRO_ESTADOS];
  protected readonly severidades = SEVERIDADES;
  protected readonly origenes = ORIGENES;
  protected readonly VACIO =
    'No hay casos con ese filtro. Los casos se abren solos con cada novedad grave e incidencia del cliente, o con «Nuevo caso».';

  /**
   * It starts with the cases still to be worked on; null in a filter means no restriction, and
   * both checkboxes start off.
   */
  protected readonly lista = wholeList({
    of: this.visita,
    filters: { estado: 'activos', severidad: null as string | null, origen: null as string | null, mios: false, vencidos: false },
    search: 'backend',
    // Rows of another filter would be worked on by mistake.
    keep: false,
    // The two checkboxes are taken out because the backend wants them in other words; state,
    // severity and origin go under their own names. With only "mios" ticked the request has estado
    // "activos", responsable "yo" and null for the rest besides the search. The first argument,
    // the visit, only triggers the load and isn't sent.
    load: (_, { search, filters: { mios, vencidos, ...filters } }) =>
      this.operacion.casos({ texto: search, ...filters, responsable: mios ? 'yo' : null, vencidos: vencidos ? '1' : null }),
    onError: (error) => {
      this.tablero.err(error);
    },
    size: 30,
  });

  protected readonly origenLabel = origenLabel;
  protected readonly estadoCaso = estadoCaso;
  protected readonly severidadCaso = severidadCaso;

  /**
   * Its own operation, so that an export has its own progress, apart from the loading of the list.
   */
  protected readonly exportando = operation();
  /** Before an answer a file would say that there is nothing. */
  protected readonly isCounted = isCounted;

  constructor() {
    // The reload is passed as a bare function and is called with the id of the case, so it must
    // work without its object.
    this.tablero.cambios.pipe(takeUntilDestroyed()).subscribe(this.lista.reload);
  }

  /** The cases that the filters leave, on all pages. */
  protected excelCasos(): void {
    // Wrapped in a function, so the cases are taken when the export runs and a failure in building
    // the sheet ends in the handler below.
    this.exportando.run(() => exportarCasos(this.lista.found()), {
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
