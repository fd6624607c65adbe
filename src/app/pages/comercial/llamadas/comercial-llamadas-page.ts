/*
 * Lists the prospects to be called, with filters by view, base and owner, and opens the dialog
 * that records a call. The paged list turns filters, search and page into requests; its last good
 * answer also supplies the names of states and results, which label the rows and fill the dialog's
 * choices. The bases for the filter are loaded apart, so losing them leaves the list working.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { pagedList } from '@core/lists/paged-list';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Estado, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { onePage, PageSteps } from '@shared/page/page-steps';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Select } from 'primeng/select';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { nombreEn, opcionesEn } from '../mapa';
import { Prospecto, sePuedeLlamar, SEVERIDAD_ESTADO_PROSPECTO, Vista, VISTAS } from '../prospecto';
import { ListaLlamadas, ProspectosService } from '../prospectos-service';
import { LlamadaDialog } from './llamada-dialog';

/** The backend's own: it takes no other. */
const POR_PAGINA = 50;

/** Whom the salespeople call, and what came of it. */
@Component({
  selector: 'mv-comercial-llamadas',
  imports: [LIST_PAGE, DiaPipe, FormsModule, LlamadaDialog, PageSteps, Select, SelectField, ToggleSwitch],
  templateUrl: './comercial-llamadas-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComercialLlamadasPage {
  private readonly api = inject(ProspectosService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');
  private readonly llamada = viewChild.required(LlamadaDialog);

  protected readonly vistas = opcionesDe(VISTAS);
  private readonly bases = latest({
    load: this.api.bases,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de bases');
    },
  });
  /**
   * Only active bases are offered. Until they have loaded, or if that fails, the choice is empty.
   */
  protected readonly opcionesBase = computed(() =>
    (this.bases.value()?.items ?? []).filter(({ activa }) => activa).map(({ _id, nombre }) => ({ value: _id, label: nombre })),
  );

  protected readonly lista = pagedList<ListaLlamadas, { estado: Vista; base_id: string | null; mias: boolean }>({
    filters: { estado: 'trabajar', base_id: null, mias: false },
    size: POR_PAGINA,
    firstPage: 0,
    searchAs: 'q',
    searchOn: 'enter',
    // With the switch off mias is null rather than 'false', and filters that are null don't appear
    // in the query.
    query: ({ estado, base_id, mias }) => ({ estado, base_id, mias: mias ? 'true' : null }),
    // The page size is taken out because the backend's is fixed, and page is renamed to the pagina
    // it expects.
    load: ({ page, limit: _, ...query }) => this.api.lista({ pagina: page, ...query }),
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista');
    },
  });
  /** Words and figures of the last answer stay when the next one is lost. */
  protected readonly conocida = linkedSignal<ListaLlamadas | undefined, ListaLlamadas>({
    source: this.lista.answer,
    // A lost answer is undefined, so the value before it is kept; before the first answer there is
    // an empty object, which lets readers go without a check for undefined.
    computation: (answer, before) => answer ?? before?.value ?? {},
  });
  protected readonly resultados = computed(() => opcionesEn(this.conocida().resultados));

  protected readonly tabla = onePage(this.lista);
  protected readonly sePuedeLlamar = sePuedeLlamar;

  protected estado({ estado }: Prospecto): Estado {
    // Widened to plain string keys, because a state comes from the backend and may be one this
    // table lacks. Such a state is shown in the secondary colour, under its own key if it has no
    // name either.
    const severities: Readonly<Record<string, Estado['severity']>> = SEVERIDAD_ESTADO_PROSPECTO;
    return { label: nombreEn(this.conocida().estados, estado), severity: severities[estado] ?? 'secondary' };
  }

  protected abrir(prospecto: Prospecto): void {
    this.llamada().abrir(prospecto);
  }
}
