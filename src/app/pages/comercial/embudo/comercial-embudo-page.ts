/*
 * Shows the funnel's columns and summary figures, both fetched from the server, and opens a dialog
 * for one opportunity. The filters live in signals, but changing one asks nothing by itself: a new
 * question with their current values goes out through one method, while live updates repeat the
 * previous question through another. The columns are derived from the latest funnel answer, and
 * the figures are kept separately so that they outlast a failed request.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Query } from '@core/api/api-service';
import { fetchedPart } from '@core/fetched-part';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { opcionesEn } from '../mapa';
import { columnasDe, ResumenEmbudo } from '../oportunidad';
import { OportunidadDialog } from '../oportunidad/oportunidad-dialog';
import { OportunidadesService } from '../oportunidades-service';
import { TarjetasEmbudo } from './tarjetas-embudo';

/** The sales funnel: a column for each stage, a card for each opportunity. */
@Component({
  selector: 'mv-comercial-embudo',
  imports: [
    ...[Button, FailedPanel, FigureCard, FormsModule, IconField, InputIcon, InputText, OportunidadDialog],
    ...[PageHeader, SelectField, TarjetasEmbudo, ToggleSwitch],
  ],
  templateUrl: './comercial-embudo-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComercialEmbudoPage {
  private readonly api = inject(OportunidadesService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');

  /** The opportunity in the dialog: "nueva", or its identifier. */
  protected readonly verId = signal<string | null>(null);

  protected readonly q = signal('');
  protected readonly canal = signal<string | null>(null);
  protected readonly mias = signal(false);
  protected readonly todas = signal(false);

  /**
   * The loader is passed as a bare function, detached from its service, so it must not depend on
   * how it is called to find its object.
   */
  protected readonly embudo = latest({
    wait: true,
    keep: true,
    load: this.api.embudo,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar el embudo');
    },
  });
  /**
   * Its callback writes to a signal declared further down. That works because it runs on an
   * answer, and the first question is asked in the constructor, after all fields exist.
   */
  private readonly r = latest({
    wait: true,
    load: this.api.resumen,
    onAnswer: (resumen) => {
      this.resumen.set(resumen);
    },
  });
  /** The last figures that came: an answer that is lost takes none away. */
  protected readonly resumen = signal<ResumenEmbudo | null>(null);

  /**
   * Before the first answer both arguments fall back to empty values, so the template can read the
   * columns at any time.
   */
  protected readonly columnas = computed(() => columnasDe(this.embudo.value()?.items ?? [], this.embudo.value()?.etapas ?? {}));
  protected readonly canales = computed(() => opcionesEn(this.embudo.value()?.canales));
  protected readonly pesos = pesos;

  protected readonly dialogo = fetchedPart({
    load: () => import('../oportunidad/oportunidad-dialog'),
    when: this.verId,
    // Goes back to null so that pressing the same card again changes the signal; setting an equal
    // value would notify nobody.
    failed: () => {
      this.verId.set(null);
    },
    ahead: true,
  });

  constructor() {
    const recargar = (): void => {
      this.recargar();
    };
    // Uses the repeating method, so a change made elsewhere does not submit a half-typed search.
    reloadOn(['comercial:changed'], recargar, { after: 400 });
    this.cargar();
  }

  /** With the filters as they stand now. */
  protected cargar(): void {
    const mias = this.mias() ? 'true' : null;
    // Switches that are off become null rather than "false", and such filters do not appear in the
    // query.
    this.embudo.ask({ q: this.q().trim(), canal: this.canal(), mias, todas: this.todas() ? 'true' : null } satisfies Query);
    // The figures follow only the "mias" switch; search text, channel and "todas" narrow the
    // columns but not these totals.
    this.r.ask({ mias });
  }

  /** The same question again: what is being typed in the search box waits for Enter. */
  protected recargar(): void {
    this.embudo.reload();
    this.r.reload();
  }
}
