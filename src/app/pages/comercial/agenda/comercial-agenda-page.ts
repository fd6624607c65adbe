/*
 * Shows the activities of the commercial team and its key dates, read by two separate requests
 * that share one filter. `mias` feeds `filtro`, which both readers take as their input, so the two
 * parts speak of the same people. The activities are then split by `realizada` into pending and
 * done. Nothing is changed locally: marking an activity as done and the `comercial:changed` event
 * both end in `cargar`, which reads both parts again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { instantOf } from '@core/days/days';
import { fetchedPart } from '@core/fetched-part';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { nombreEn } from '../mapa';
import { Actividad, actividadHecha, FechaClave } from '../oportunidad';
import { OportunidadDialog } from '../oportunidad/oportunidad-dialog';
import { OportunidadesService } from '../oportunidades-service';

/** What the commercial team has to do, and the dates that nobody should miss. */
@Component({
  selector: 'mv-comercial-agenda',
  imports: [DiaPipe, FailedPanel, FechaPipe, FormsModule, OportunidadDialog, PageHeader, Placeholder, RowAction, ToggleSwitch],
  templateUrl: './comercial-agenda-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComercialAgendaPage {
  private readonly api = inject(OportunidadesService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');

  /** The opportunity in the dialog. */
  protected readonly verId = signal<string | null>(null);
  protected readonly mias = signal(true);
  /**
   * Switched off, the filter holds null and not the text 'false'.
   */
  private readonly filtro = computed(() => ({ mias: this.mias() ? 'true' : null }));

  protected readonly agenda = latest({
    of: this.filtro,
    keep: true,
    load: this.api.agenda,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la agenda');
    },
  });
  protected readonly s = latest({
    of: this.filtro,
    keep: true,
    load: this.api.seguimiento,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las fechas clave');
    },
  });

  private readonly items = computed(() => this.agenda.value()?.items ?? []);
  protected readonly pendientes = computed(() => this.items().filter(({ realizada }) => !realizada));
  /**
   * `reverse` turns an array round in place. Here it works on the copy that `filter` made, so the
   * array held by `agenda` keeps its order.
   */
  protected readonly hechas = computed(() =>
    this.items()
      .filter(({ realizada }) => realizada)
      .reverse(),
  );
  protected readonly marcando = operation();
  protected readonly pesos = pesos;

  protected readonly dialogo = fetchedPart({
    load: () => import('../oportunidad/oportunidad-dialog'),
    when: this.verId,
    // Back to null, so that choosing the same opportunity again is a change of the signal. Setting
    // a signal to the value it already holds notifies nobody.
    failed: () => {
      this.verId.set(null);
    },
    ahead: true,
  });

  constructor() {
    const cargar = (): void => {
      this.cargar();
    };
    reloadOn(['comercial:changed'], cargar, { after: 400 });
  }

  protected cargar(): void {
    this.agenda.reload();
    this.s.reload();
  }

  /**
   * The names of the types come with the agenda's own answer, so before the first one there is no
   * map to look in.
   */
  protected tipo({ tipo }: Actividad): string {
    return nombreEn(this.agenda.value()?.tipos, tipo);
  }

  /**
   * A finished activity is never overdue, and neither is one whose date gives no instant. The
   * clock is read on each call, so an activity turns overdue on the screen when the view is next
   * rendered, not at the very minute.
   */
  protected vencida({ realizada, fecha }: Actividad): boolean {
    const instante = instantOf(fecha);
    return !realizada && !!instante && instante.getTime() < Date.now();
  }

  /**
   * Days count down to the date and are negative once it has passed: -3 with `vencida` gives "hace
   * 3 d", 0 gives "hoy" and 5 gives "en 5 d". Zero is a real value, so absence is checked against
   * null and undefined and not by truthiness.
   */
  protected cuando({ vencida, dias }: FechaClave): string {
    if (dias === null || dias === undefined) return '—';
    if (vencida) return `hace ${-dias} d`;
    return dias === 0 ? 'hoy' : `en ${dias} d`;
  }

  /**
   * The order decides: a date that is both overdue and within its notice period is shown in red.
   */
  protected colorDe({ vencida, en_aviso }: FechaClave): string {
    if (vencida) return 'bg-red-100 text-red-800 dark:bg-red-400/15 dark:text-red-300';
    if (en_aviso) return 'bg-amber-100 text-amber-900 dark:bg-amber-400/15 dark:text-amber-200';
    return 'bg-surface-100 text-surface-600 dark:bg-surface-800 dark:text-surface-300';
  }

  /**
   * All activities share the one `marcando` operation. The activity moves from `pendientes` to
   * `hechas` when the reloaded agenda arrives, so a failure leaves it where it was.
   */
  protected hecha(actividad: Actividad): void {
    this.marcando.run(this.api.actividad(actividadHecha(actividad)), {
      done: () => {
        this.cargar();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo marcar la actividad como hecha');
      },
    });
  }
}
