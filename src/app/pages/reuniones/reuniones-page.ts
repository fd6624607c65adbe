/*
 * Shows the meetings of a month, week or day, and lets users plan, change, cancel or delete them
 * as far as their permissions go. The view and its day share one signal: navigation writes it, and
 * each write reads the list anew for the days shown. The answer then runs through the cost centre
 * filter and is grouped by day. Creating and editing are handed to the form dialog, while status
 * changes and deletions run here, close the detail and reload the list.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { operations } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { addDays, citasPorDia, diasDe, moverA, periodLabel, startOfDay, Vista } from './calendario';
import { DetalleReunionDialog } from './detalle-reunion-dialog';
import { HorarioReuniones } from './horario-reuniones';
import { MesReuniones } from './mes-reuniones';
import { EstadoReunion, Reunion } from './reunion';
import { ReunionFormDialog } from './reunion-form-dialog';
import { ReunionesService } from './reuniones-service';

const VISTAS: readonly { value: Vista; label: string }[] = [
  { value: 'month', label: 'Mes' },
  { value: 'week', label: 'Semana' },
  { value: 'day', label: 'Día' },
];

/** The calendar of internal meetings, which those who are called see in the employees' portal. */
@Component({
  selector: 'mv-reuniones',
  imports: [
    Button,
    DetalleReunionDialog,
    FailedPanel,
    FormsModule,
    HorarioReuniones,
    MesReuniones,
    PageHeader,
    ReunionFormDialog,
    SelectField,
  ],
  templateUrl: './reuniones-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReunionesPage {
  private readonly reuniones = inject(ReunionesService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  /**
   * Reading a required child before the view exists throws, so it is read in the handlers and not
   * in the constructor.
   */
  private readonly formulario = viewChild.required(ReunionFormDialog);

  protected readonly canCreate = this.auth.hasPermission('reuniones.create');
  protected readonly canUpdate = this.auth.hasPermission('reuniones.update');
  protected readonly canDelete = this.auth.hasPermission('reuniones.delete');

  protected readonly vistas = VISTAS;
  /** What is shown: each change of it asks anew. */
  protected readonly lugar = signal<{ vista: Vista; ref: Date }>({ vista: 'month', ref: startOfDay(new Date()) });
  protected readonly periodo = computed(() => periodLabel(this.lugar().vista, this.lugar().ref));
  protected readonly eventos = latest({
    of: this.lugar,
    // The end is the day after the last one shown, so that the last day counts in full: for days 3
    // to 9 it asks from the 3rd up to the start of the 10th. Without any days it would ask for
    // `ref` alone.
    load: ({ vista, ref }) => {
      const dias = diasDe(vista, ref);
      return this.reuniones.list(dias[0] ?? ref, addDays(dias.at(-1) ?? ref, 1));
    },
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar las reuniones.');
    },
  });

  protected readonly centros = catalogue<CentroCosto>('/centros-costo', { limit: 200, sort: 'label', order: 'asc' });
  protected readonly ccFilter = signal<string | null>(null);
  /**
   * A centre without `activo` counts as active; only an explicit false hides it. The null of the
   * first option switches the filter off.
   */
  protected readonly ccFilterOptions = computed(() => [
    { label: 'Todos los centros de costo', value: null },
    ...this.centros
      .items()
      .filter(({ activo }) => activo !== false)
      .map(({ _id, label }) => ({ label, value: _id })),
  ]);
  /**
   * Filters what has been read, without a new request. With a centre chosen, meetings of the whole
   * company disappear, as their `centro_costo_id` is null. Before an answer the list is empty too,
   * so an empty result alone does not mean a free period.
   */
  protected readonly citas = computed(() => {
    const centro = this.ccFilter();
    return citasPorDia((this.eventos.value()?.items ?? []).filter(({ centro_costo_id }) => !centro || centro_costo_id === centro));
  });

  protected readonly detalle = signal<Reunion | null>(null);
  /**
   * Runs are kept by meeting id, so the state of one meeting's request is not mixed up with
   * another's.
   */
  protected readonly cambiando = operations();

  constructor() {
    this.centros.load();
  }

  protected go(step: 1 | -1): void {
    this.lugar.update(({ vista, ref }) => ({ vista, ref: moverA(vista, ref, step) }));
  }

  protected today(): void {
    // The object is new each time, so asking for today while it is already shown still reads the
    // list again.
    this.lugar.update(({ vista }) => ({ vista, ref: startOfDay(new Date()) }));
  }

  protected setView(vista: Vista): void {
    this.lugar.update(({ ref }) => ({ vista, ref }));
  }

  protected drillDay(ref: Date): void {
    // Sets view and day in one write; two writes would pass through a period that nobody asked
    // for.
    this.lugar.set({ vista: 'day', ref });
  }

  /**
   * Without an hour, as when only a day is known, the meeting is proposed for 8.
   */
  protected create(dia: Date, hora = 8): void {
    this.formulario().create(dia, hora);
  }

  protected openEdit(reunion: Reunion): void {
    // Closes the detail first, so that it does not stay open behind the form with values about to
    // change.
    this.detalle.set(null);
    this.formulario().edit(reunion);
  }

  protected setEstado({ _id }: Reunion, estado: EstadoReunion): void {
    // Sends the status alone: this copy of the meeting may be old, and its other fields should not
    // go back with it.
    this.cambiando.of(_id).run(this.reuniones.update(_id, { estado }), {
      done: () => {
        this.messages.success(estado === 'cancelada' ? 'Reunión cancelada' : 'Reunión reactivada');
        this.close(_id);
      },
      // The detail stays open for another attempt, while the reload brings the status that is
      // really stored.
      failed: () => {
        this.messages.error('Error', 'No fue posible actualizar el estado.');
        this.eventos.reload();
      },
    });
  }

  protected async confirmDel({ _id, titulo }: Reunion): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar reunión',
      message: `¿Eliminar "${titulo}"? Dejará de verse para los convocados en el portal.`,
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // Nothing has been sent up to here, so declining leaves everything as it was.
    if (!sure) return;
    this.cambiando.of(_id).run(this.reuniones.remove(_id), {
      done: () => {
        this.messages.success('Eliminada');
        this.close(_id);
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible eliminar.');
        // Only the answer may have been lost.
        this.eventos.reload();
      },
    });
  }

  /** Another one may have been opened meanwhile. */
  private close(id: string): void {
    if (this.detalle()?._id === id) this.detalle.set(null);
    // Reloads even if another detail is open by now, because the calendar behind it has changed in
    // any case.
    this.eventos.reload();
  }
}
