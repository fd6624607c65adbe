/*
 * Carries an operator's choice to the live store, the route store and the map. The choice is
 * written into the two stores, while camera moves go out through `vuelos`, so this class needs no
 * hold on the map itself. The range has to be set before a route is loaded, because the route
 * store reads it at that moment. A link with a person and two times takes the same path at
 * creation.
 */
import { inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { Empleado } from '@company/empleado';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { instantOf } from '@core/days/days';
import { Position, positionOf } from '@core/maps/coordinates';
import { Messages } from '@core/messages/messages';
import { Subject } from 'rxjs';
import { AlertaOperacion } from './alerta-operacion';
import { placeOf, PosicionEnVivo } from './persona-en-vivo';
import { Presencia } from './presencia';
import { CUSTOM_RANGE } from './recorrido';
import { RecorridoStore } from './recorrido-store';
import { TrackingStore } from './tracking-store';

/** Where the map is to go. */
export interface Vuelo {
  center: Position;
  zoom: number;
  duration?: number;
}

/** What follows when an operator picks somebody: the others go, the map comes, and the way is loaded. */
@Injectable()
export class Seguimiento {
  private readonly store = inject(TrackingStore);
  private readonly recorrido = inject(RecorridoStore);
  private readonly messages = inject(Messages);
  private readonly api = inject(ApiService);

  /** Null: to everybody who shows. */
  readonly vuelos = new Subject<Vuelo | null>();
  /** A past shift is looked at, from a link. */
  readonly modoHistorico = signal(false);
  /** On a phone the panel is a sheet that gives way to the map. */
  readonly panelOpen = signal(true);

  constructor() {
    const { queryParamMap } = inject(ActivatedRoute).snapshot;
    const [id, from, to] = [queryParamMap.get('employee_id'), instantOf(queryParamMap.get('from')), instantOf(queryParamMap.get('to'))];
    // All three values are needed, and the start must lie before the end; otherwise the page opens
    // without anybody chosen.
    if (id && from && to && from < to) this.aplicarEnlaceDirecto(id, from, to);
  }

  isolate(person: PosicionEnVivo): void {
    this.modoHistorico.set(false);
    // Picking the same person again only moves the map and keeps the route that is drawn.
    if (person.employee_id !== this.store.isolatedId()) {
      this.store.isolate(person);
      // Needed although `loadRoute` clears too: with no range chosen it returns before that, and
      // the previous person's route would stay.
      this.recorrido.clearRoute();
      this.recorrido.loadRoute(person.employee_id);
    }
    const center = placeOf(person);
    if (center) this.vuelos.next({ center, zoom: 15.5, duration: 900 });
    if (window.innerWidth <= 860) this.panelOpen.set(false);
  }

  verTodos(): void {
    this.modoHistorico.set(false);
    this.store.isolate(null);
    this.recorrido.leave();
    // Comes last, because subscribers run at once and the page then fits the map to whoever is
    // visible; the isolation has to be lifted by then.
    this.vuelos.next(null);
  }

  isolateFromPresencia({ employee_id }: Presencia): void {
    const person = this.store.person(employee_id);
    if (person) this.isolate(person);
    else {
      const detail = 'Esta persona tiene presencia abierta pero no está reportando ubicación en este momento.';
      this.messages.info('Sin GPS reciente', detail);
    }
  }

  /**
   * Somebody still known is isolated like any other person. Otherwise the map goes to the last
   * coordinates of the alert, and without those only a message appears.
   */
  irAAlerta({ employee_id, ultima_lat, ultima_lng }: AlertaOperacion): void {
    const person = this.store.person(employee_id);
    const center = positionOf({ lat: ultima_lat, lng: ultima_lng });
    if (person) this.isolate(person);
    else if (center) {
      this.vuelos.next({ center, zoom: 16 });
      this.messages.info('Última posición conocida', 'La persona ya no reporta; el mapa está en el punto donde se perdió la señal.');
    } else {
      this.messages.info('Sin última posición', 'No hay coordenadas del último reporte.');
    }
  }

  onRangeChange(minutes: number | null): void {
    if (minutes !== CUSTOM_RANGE) this.modoHistorico.set(false);
    this.recorrido.rangeMin.set(minutes);
    // Also wipes the route when the choice is empty or waits for dates, where no load follows to
    // do it.
    this.recorrido.clearRoute();
    // Two dates wait for their button.
    if (minutes !== CUSTOM_RANGE) this.recorrido.loadRoute(this.store.isolatedId());
  }

  verRangoAMedida(): void {
    this.recorrido.loadRoute(this.store.isolatedId());
  }

  private aplicarEnlaceDirecto(employee_id: string, from: Date, to: Date): void {
    this.modoHistorico.set(true);
    // Only the id and the end of the range are known yet; the name follows with the answer below.
    this.store.isolate({ employee_id, ts: to.toISOString() });
    this.recorrido.rangeMin.set(CUSTOM_RANGE);
    this.recorrido.rangoFechas.set([from, to]);
    this.recorrido.loadRoute(employee_id);
    this.api.list<Partial<ListAnswer<Partial<Empleado>>>>('/employees/by-ids', { ids: employee_id }).subscribe({
      next: ({ items: [found] = [] }) => {
        // `describe` checks the id, so a late answer can't rename somebody picked in the meantime.
        if (found) this.store.describe(employee_id, { nombre: found.nombres, apellidos: found.apellidos, avatar_url: found.foto_url });
      },
      // The name is an extra: if it can't be had, the route still loads. Without a handler RxJS
      // would report the error as unhandled.
      error: () => undefined,
    });
  }
}
