import { computed, inject, Injectable, signal } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { LoadState } from '@core/lists/latest';
import { Turns } from '@core/lists/turns';
import { reloadOn } from '@core/live/reload-on';
import { instantOf } from '@core/days/days';
import { Position } from '@core/maps/coordinates';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { firstValueFrom } from 'rxjs';
import { placeOf, PosicionEnVivo } from './persona-en-vivo';
import { CUSTOM_RANGE, haversineKm, PresenciaHistorica, UnidadVisitada, unidadesVisitadas } from './recorrido';

const MAX_PUNTOS_RECORRIDO = 25_000;
const PAGE_SIZE = 5000;
/** Metres: a worse fix is no place on a way. */
const MAX_ACCURACY = 75;

interface Rango {
  from: Date;
  to: Date;
}

/** Whose way was asked for, and of what time. */
interface Pregunta {
  employee_id: string;
  from: string;
  to: string;
}

/** The way of the isolated person over some time. A newer question drops whatever is still on its way. */
@Injectable()
export class RecorridoStore {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly turns = new Turns();

  /** Minutes back from now, two dates, or nothing. */
  readonly rangeMin = signal<number | null>(null);
  /** What the date picker holds. */
  readonly rangoFechas = signal<readonly (Date | null)[] | null>(null);
  readonly rangoAMedidaListo = computed(() => {
    const [from, to] = this.rangoFechas() ?? [];
    return !!from && !!to && from < to;
  });

  readonly routeCoords = signal<readonly Position[]>([]);
  readonly state = signal<LoadState>('idle');
  readonly rutaUnidades = signal<readonly UnidadVisitada[]>([]);
  readonly unidadesState = signal<LoadState>('idle');
  readonly kilometros = computed(() => {
    const points = this.routeCoords();
    return points.reduce((sum, point, index) => sum + haversineKm(points[index - 1] ?? point, point), 0);
  });
  private asked: Pregunta | null = null;
  /** Points are missing at its end: where the person is now doesn't follow on the last one shown. */
  private cut = false;
  /** Counts the loads that are there: the view moves once for each, not for every report. */
  readonly shown = signal(0);

  constructor() {
    reloadOn([], () => {
      this.readAgain();
    });
  }

  /** Nothing chosen, nothing drawn. */
  leave(): void {
    this.rangeMin.set(null);
    this.clearRoute();
  }

  clearRoute(): void {
    this.turns.next();
    this.asked = null;
    this.cut = false;
    this.routeCoords.set([]);
    this.rutaUnidades.set([]);
    this.state.set('idle');
    this.unidadesState.set('idle');
  }

  loadRoute(employee_id: string | null): void {
    const rango = this.rango();
    if (!employee_id || !rango) return;
    if (rango.from >= rango.to) {
      this.messages.warn('Revisa las fechas', 'La fecha y hora de inicio tiene que ser anterior a la del final.');
      return;
    }
    this.clearRoute();
    this.read({ employee_id, from: rango.from.toISOString(), to: rango.to.toISOString() });
  }

  private read(query: Pregunta): void {
    this.asked = query;
    const mine = this.turns.next();
    void this.cargarUnidadesVisitadas(query, mine, this.cargarPaginasRecorrido(query, mine));
  }

  /** After a gap in the connection a way that ends now lacks what was reported meanwhile; its start and the view stay. */
  private readAgain(): void {
    const isOver = this.rangeMin() === CUSTOM_RANGE;
    if (!this.asked || (isOver && this.state() === 'loaded')) return;
    this.read(isOver ? this.asked : { ...this.asked, to: new Date().toISOString() });
  }

  /** A live report makes a way that ends now longer. */
  extend(report: PosicionEnVivo): void {
    if (this.rangeMin() === null || this.rangeMin() === CUSTOM_RANGE || this.state() !== 'loaded' || this.cut) return;
    if (typeof report.accuracy === 'number' && report.accuracy > MAX_ACCURACY) return;
    const [place, last] = [placeOf(report), this.routeCoords().at(-1)];
    if (place && (place[0] !== last?.[0] || place[1] !== last[1])) this.routeCoords.update((points) => [...points, place]);
  }

  private rango(): Rango | null {
    const minutes = this.rangeMin();
    if (minutes === null) return null;
    if (minutes !== CUSTOM_RANGE) return { from: new Date(Date.now() - minutes * 60_000), to: new Date() };
    const [from, to] = this.rangoFechas() ?? [];
    return from && to ? { from, to } : null;
  }

  private async cargarPaginasRecorrido(query: Pregunta, mine: () => boolean): Promise<void> {
    const isShown = this.state() === 'loaded';
    if (!isShown) this.state.set('loading');
    const before = this.routeCoords().length;
    const points: PosicionEnVivo[] = [];
    try {
      for (let page = 1, more = true; more; page++) {
        const asked = { ...query, max_accuracy: MAX_ACCURACY, page, limit: PAGE_SIZE };
        const { items = [] } = await firstValueFrom(this.api.list<Partial<ListAnswer<PosicionEnVivo>>>('/gps/historic', asked));
        if (!mine()) return;
        points.push(...items);
        more = items.length >= PAGE_SIZE && points.length < MAX_PUNTOS_RECORRIDO;
      }
    } catch {
      if (!mine()) return;
      if (!isShown) this.state.set('failed');
      this.messages.error('Error', 'No fue posible cargar el recorrido. Intenta de nuevo.');
      return;
    }
    const timed = points.map((point) => ({ place: placeOf(point), time: instantOf(point.ts)?.getTime() ?? 0 }));
    const read = timed.sort((a, b) => a.time - b.time).flatMap(({ place }) => (place ? [place] : []));
    const isCut = points.length >= MAX_PUNTOS_RECORRIDO;
    // While it was read again, live reports went on.
    this.routeCoords.update((shown) => (isCut ? read : [...read, ...shown.slice(before)]));
    this.state.set('loaded');
    if (!isShown) this.shown.update((count) => count + 1);
    const isNews = isCut && !this.cut;
    this.cut = isCut;
    if (!isNews) return;
    const most = groupedNumber(MAX_PUNTOS_RECORRIDO);
    this.messages.warn('Recorrido muy largo', `Se muestran los primeros ${most} puntos. Acota el rango para verlo completo.`, {
      life: 9000,
    });
  }

  private async cargarUnidadesVisitadas(query: Pregunta, mine: () => boolean, route: Promise<void>): Promise<void> {
    if (this.unidadesState() !== 'loaded') this.unidadesState.set('loading');
    try {
      const answer = this.api.list<Partial<ListAnswer<PresenciaHistorica>>>('/presencias/historial', { ...query });
      const { items = [] } = await firstValueFrom(answer);
      if (!mine()) return;
      this.rutaUnidades.set(unidadesVisitadas(items));
      this.unidadesState.set('loaded');
    } catch {
      if (!mine()) return;
      this.unidadesState.set('failed');
      // The way is asked for at the same time, and may fail as well.
      await route;
      if (!mine()) return;
      const detail = 'No fue posible cargar las unidades por donde pasó.';
      this.messages.warn('Unidades visitadas', this.state() === 'loaded' ? `${detail} El recorrido sí se muestra.` : detail);
    }
  }
}
