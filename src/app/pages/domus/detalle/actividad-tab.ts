/*
 * Lists one kind of activity of an organisation, without any way to change it. The inputs `id` and
 * `tab` are joined into one question, which a single list loads through `DomusService`. Five typed
 * views of that list let the template read the rows as visits, packages, bookings, circulars or
 * emergencies. Choosing a circular stores it in a signal and opens its dialog, while photos go to
 * the viewer that the parent hands in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { ListView } from '@core/lists/list-view';
import { wholeList } from '@core/lists/whole-list';
import { fullNameOf, labelOf } from '@core/names/references';
import { Estado } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import {
  destinatarioDe,
  DomusCircular,
  DomusEmergencia,
  DomusPaquete,
  DomusReserva,
  DomusVisita,
  estadoEmergencia,
  estadoReserva,
  estadoSimple,
  fotosDe,
  personaDe,
  unidadDe,
  visitPhotos,
} from '../actividad';
import { DomusService, TabActividad } from '../domus-service';
import { CircularDialog } from './circular-dialog';

/** What people recorded in the app, to be read only. */
@Component({
  selector: 'mv-domus-actividad',
  imports: [Button, CapitalizePipe, CircularDialog, FechaPipe, LIST_PAGE],
  templateUrl: './actividad-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActividadTab {
  readonly id = input.required<string>();
  readonly tab = input.required<TabActividad>();
  /** Shows the photos. */
  readonly visor = input.required<Visor>();

  private readonly domus = inject(DomusService);
  /**
   * One object for both inputs, so a change of either one is a new question for the list.
   */
  private readonly pregunta = computed(() => ({ id: this.id(), tab: this.tab() }));
  private readonly lista = wholeList({
    of: () => this.pregunta(),
    // The shape of the rows depends on `tab`, so all that is promised here is an `_id`.
    load: ({ id, tab }) => this.domus.actividad<{ _id: string }>(id, tab),
    size: 10,
  });
  /** The rows are those of the tab that was asked for. */
  private readonly filas = <Row>(): ListView<Row> => this.lista as unknown as ListView<Row>;
  /**
   * These five are one and the same list under different types. The compiler can't tell which tab
   * is loaded, so a view may be read only while `tab` is its own kind; otherwise its fields are
   * those of other rows.
   */
  protected readonly visitas = this.filas<DomusVisita>();
  protected readonly paquetes = this.filas<DomusPaquete>();
  protected readonly reservas = this.filas<DomusReserva>();
  protected readonly circulares = this.filas<DomusCircular>();
  protected readonly emergencias = this.filas<DomusEmergencia>();

  protected readonly circular = signal<DomusCircular | null>(null);
  protected readonly circularVisible = signal(false);

  protected readonly visitPhotos = visitPhotos;
  protected readonly fotosDe = fotosDe;
  protected readonly unidadDe = unidadDe;
  protected readonly personaDe = personaDe;
  protected readonly nombreDe = labelOf;
  /** As it was stored. */
  protected readonly solicitanteDe = (persona: unknown): string => fullNameOf(persona, '');
  protected readonly destinatarioDe = destinatarioDe;
  protected readonly estadoSimple = estadoSimple;
  protected readonly estadoReserva = estadoReserva;
  protected readonly estadoEmergencia = estadoEmergencia;
  /**
   * Only a stored `false` means inactive; a circular without the field counts as active.
   */
  protected readonly estadoCircular = ({ activo }: DomusCircular): Estado =>
    activo === false ? { label: 'Inactiva', severity: 'secondary' } : { label: 'Activa', severity: 'success' };
  /**
   * " ana " gives "A". A missing or blank name gives an empty text or undefined, and `||` turns
   * both into "?", where `??` would let the empty text through.
   */
  protected readonly inicial = (nombre: string | null | undefined): string => nombre?.trim().charAt(0).toUpperCase() || '?';

  protected openCircular(circular: DomusCircular): void {
    this.circular.set(circular);
    this.circularVisible.set(true);
  }
}
