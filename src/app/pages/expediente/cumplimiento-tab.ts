/*
 * Lists workers by the state of their file, in pages, with filters for state and post and a text
 * search. The list depends on the `visita` input, so a new number there starts it over. Load
 * errors are told through the shared `comun`, which also supplies the posts for the filter.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { pagedList } from '@core/lists/paged-list';
import { LIST_PAGE } from '@shared/page/list-page';
import { onePage, PageSteps } from '@shared/page/page-steps';
import { Select } from 'primeng/select';
import { luzDe } from './expediente';
import { ExpedienteAbierto } from './empleado/expediente-abierto';
import { ExpedienteComun } from './expediente-comun';
import { ExpedienteService } from './expediente-service';

/** The backend's own: it isn't asked for another size. */
const POR_PAGINA = 50;

/** Who lacks what. */
@Component({
  selector: 'mv-cumplimiento-tab',
  imports: [LIST_PAGE, FormsModule, PageSteps, Select],
  templateUrl: './cumplimiento-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CumplimientoTab {
  readonly visita = input.required<number>();

  private readonly service = inject(ExpedienteService);
  protected readonly comun = inject(ExpedienteComun);
  protected readonly abierto = inject(ExpedienteAbierto);

  /**
   * The empty value stands for no choice of state; the list itself starts on 'incompletos'.
   */
  protected readonly vistaOpts = [
    { value: 'incompletos', label: 'Incompletos' },
    { value: 'completos', label: 'Completos' },
    { value: '', label: 'Todos' },
  ];
  /**
   * Without loaded profiles this is an empty list.
   */
  protected readonly cargoOpts = computed(() =>
    (this.comun.perfiles.value()?.cargos ?? []).map(({ _id, nombre }) => ({ value: _id, label: nombre })),
  );

  /**
   * Pages count from 0: with 50 rows each, page 1 holds rows 51 to 100. The text search waits for
   * Enter instead of asking at each keystroke.
   */
  protected readonly lista = pagedList({
    // Each visit begins on the first page.
    of: () => ({ visita: this.visita() }),
    keep: true,
    filters: { estado: 'incompletos', cargo_id: null as string | null },
    searchAs: 'q',
    searchOn: 'enter',
    firstPage: 0,
    size: POR_PAGINA,
    load: this.service.cumplimiento,
    onError: (error) => {
      this.comun.err(error, 'No se pudo cargar el cumplimiento');
    },
  });
  protected readonly tabla = onePage(this.lista);
  protected readonly luz = luzDe;
}
