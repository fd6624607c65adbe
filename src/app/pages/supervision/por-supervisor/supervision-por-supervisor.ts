/*
 * Asks for the visits of one supervisor between two instants and sums them up. The filter is held
 * in three signals, which the shortcuts or the user fill; buscar checks them and turns them into a
 * Consulta, and that one object drives both the heading and the list. Figures and title are
 * computed from the loaded visits. The route is shown on another page, which gets the person and
 * the range in its query parameters.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { ApiService } from '@core/api/api-service';
import { instantOf } from '@core/days/days';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { unName } from '@pages/rondas/ronda';
import { sitioDe } from '@shared/casos/caso';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FigureCard } from '@shared/page/figure-card';
import { ListHead, ListRow, ListTable } from '@shared/page/list-table';
import { SiteLines } from '@shared/page/site-lines';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Supervision, supervisionTieneNovedad } from '../supervision';
import { Atajo, cifrasTurno, Rango, rangoTurno, rotuloRango, tituloTurno } from './turno-supervisor';

/**
 * A checked query: the supervisor is there, and both ends are dates with desde before hasta.
 */
interface Consulta extends Rango {
  supervisor: string;
}

/**
 * The key goes to rangoTurno, which works out the dates; the label has to agree with the hours
 * used there.
 */
const ATAJOS: readonly { key: Atajo; label: string }[] = [
  { key: 'hoy', label: 'Turno de hoy · 6 a.m. a 6 a.m.' },
  { key: 'ayer', label: 'Turno de ayer · 6 a.m. a 6 a.m.' },
  { key: '24h', label: 'Últimas 24 horas' },
];

/** What one supervisor did during one shift, and the way to the route that he or she took. */
@Component({
  selector: 'mv-supervision-por-supervisor',
  imports: [
    ...[Button, EmployeeSelect, EmptyPanel, FechaPipe, Field, FigureCard, FormsModule, InputText],
    ...[ListHead, ListRow, ListTable, MomentField, SiteLines, StateTag],
  ],
  templateUrl: './supervision-por-supervisor.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupervisionPorSupervisor {
  /** The visit whose detail is asked for. */
  readonly ver = output<Supervision>();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly router = inject(Router);

  protected readonly atajos = ATAJOS;
  protected readonly supervisorId = signal<string | null>(null);
  /**
   * Both ends are ISO texts, as fill writes them, and null stands for an empty field.
   */
  protected readonly desde = signal<string | null>(null);
  protected readonly hasta = signal<string | null>(null);

  /** What the results on the screen answer; the filter above may have moved on. */
  protected readonly consulta = signal<Consulta | null>(null);
  protected readonly lista = wholeList({
    wait: true,
    size: 25,
    // Receives the object given to ask, not the signals of the filter, so later changes there do
    // not alter a request. Visits are requested oldest first, 300 at most, so the list reads in
    // the order of the shift.
    load: ({ supervisor, desde, hasta }: Consulta) =>
      this.api.list<{ items?: Supervision[] }>('/supervisiones', {
        supervisor_employee_id: supervisor,
        fecha_from: desde.toISOString(),
        fecha_to: hasta.toISOString(),
        limit: 300,
        sort: 'fecha',
        order: 'asc',
      }),
    onError: () => {
      this.messages.error('No se pudo consultar', 'Vuelve a intentarlo en un momento.');
    },
  });

  protected readonly cifras = computed(() => cifrasTurno(this.lista.all()));
  protected readonly titulo = computed(() => tituloTurno(this.lista.all()));
  protected readonly rotuloRango = rotuloRango;
  protected readonly unName = unName;
  protected readonly sitio = sitioDe;
  /**
   * "as const" keeps the severities as the literals 'danger' and 'success'; otherwise they would
   * widen to string.
   */
  protected readonly novedad = (visita: Supervision) =>
    supervisionTieneNovedad(visita) ? ({ label: 'Sí', severity: 'danger' } as const) : ({ label: 'No', severity: 'success' } as const);

  constructor() {
    // Fills in today's shift without searching, since no supervisor has been chosen yet.
    this.fill(rangoTurno('hoy'));
  }

  /**
   * The dates have to be set before buscar, which reads them from the signals. Without a
   * supervisor just the dates change, so that a shortcut does not bring up a warning.
   */
  protected turno(atajo: Atajo): void {
    this.fill(rangoTurno(atajo));
    if (this.supervisorId()) this.buscar();
  }

  /**
   * The checks go from the person to the dates and stop at the first that fails, so one message
   * appears at a time and the earlier results stay on the screen.
   */
  protected buscar(): void {
    const [supervisor, desde, hasta] = [this.supervisorId(), instantOf(this.desde()), instantOf(this.hasta())];
    if (!supervisor) {
      this.messages.warn('Falta el supervisor', 'Elige primero a la persona que quieres revisar.');
    } else if (!desde || !hasta) {
      // instantOf gives nothing usable for an empty field, and this has to be caught before the
      // two ends are compared.
      this.messages.warn('Falta el rango', 'Marca el día y la hora de inicio y de fin del turno.');
    } else if (desde >= hasta) {
      // Dates are compared by their time, and equal ones are refused too: from 6:00 to 6:00 of the
      // same day is no shift.
      this.messages.warn('Revisa las fechas', 'El inicio del turno tiene que ser anterior al fin.');
    } else {
      // One object for both, so that the heading and the rows answer the same question.
      const consulta = { supervisor, desde, hasta };
      this.consulta.set(consulta);
      this.lista.ask(consulta);
    }
  }

  /**
   * Works from the query it is given, so the route can cover the shift on the screen even after
   * the filter has changed.
   */
  protected verRecorrido({ supervisor, desde, hasta }: Consulta): void {
    const queryParams = { employee_id: supervisor, from: desde.toISOString(), to: hasta.toISOString() };
    void this.router.navigate(['/tracking-gps'], { queryParams });
  }

  /**
   * ISO texts are in UTC: 6 a.m. at five hours behind it is stored as 11:00Z, and instantOf later
   * reads the same instant back.
   */
  private fill({ desde, hasta }: Rango): void {
    this.desde.set(desde.toISOString());
    this.hasta.set(hasta.toISOString());
  }
}
