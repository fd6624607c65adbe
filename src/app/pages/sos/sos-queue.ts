import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { errorStatus } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { fullNameOf, recordOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { defer, finalize, map, Observable, of, retry, throwError, timeout, timer } from 'rxjs';
import { AlertaSos, estaAbierta, Persona, PosicionSos, SosMensaje } from './alerta-sos';
import { Siren } from './siren';
import { SosPendingService } from './sos-pending-service';

/** Somebody took an alert in charge ("atendida"), closed it, or took it back. */
export interface SosCerrada {
  sos_id: string;
  accion?: string | null;
  por?: Persona;
  closed_by_self?: boolean;
}

const GAP_MS = 3000;
const PATIENCE_MS = 15_000;

/** An event came after the request had left: its answer says nothing any more. */
class Overtaken extends Error {}

/** The echo of a message may come twice. */
const withMessage = (alerta: AlertaSos, mensaje: SosMensaje): AlertaSos => {
  const mensajes = alerta.mensajes ?? [];
  const known = !!mensaje._id && mensajes.some(({ _id }) => _id === mensaje._id);
  return known ? alerta : { ...alerta, mensajes: [...mensajes, mensaje] };
};

const isOfSender = ({ from_rol }: SosMensaje): boolean => from_rol === 'emisor';

const timeOf = ({ fecha, created_at }: AlertaSos): number => Date.parse(fecha || created_at || '') || 0;

/**
 * The alerts that wait for an operator, the first one in front. Events, answers and the operator change them; no
 * answer undoes an event that came after its request had left.
 */
@Injectable()
export class SosQueue {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly socket = inject(SocketService);
  private readonly siren = inject(Siren);
  private readonly pending = inject(SosPendingService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly queue = signal<readonly AlertaSos[]>([]);
  readonly current = computed(() => this.queue().at(0) ?? null);
  /** Somebody still has to take one in charge. */
  readonly hasAbiertaInQueue = computed(() => this.queue().some(estaAbierta));
  /** Open ones that nobody sees while another alert is in front. */
  readonly waiting = computed(() => this.queue().slice(1).filter(estaAbierta).length);
  /** What was being written to the sender of each alert. */
  readonly drafts = new Map<string, string>();

  /** How much the sender of each alert in one's own charge had written when it was last seen here. */
  private readonly heard = new Map<string, number>();

  /** Counts the events. */
  private moment = 0;
  /** The last event of each alert, and the last that took it in charge or ended it. */
  private readonly touched = new Map<string, number>();
  private readonly settled = new Map<string, number>();
  /** The last connection: of what happened before it, events may be missing. */
  private connected = 0;
  /** Those that are being read until an answer is the last word. */
  private readonly reading = new Set<string>();

  private lastRehydrateAt = 0;
  private next: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    const handlers = {
      'sos:new': (alerta: AlertaSos) => {
        this.enqueue(alerta);
        this.siren.ring();
      },
      'sos:closed': (closed: SosCerrada) => {
        this.handleClosed(closed);
      },
      'sos:message': ({ sos_id, mensaje }: { sos_id: string; mensaje: SosMensaje }) => {
        const isBack = isOfSender(mensaje) && this.bringBack(sos_id);
        this.touch(sos_id);
        this.change(sos_id, (alerta) => withMessage(alerta, mensaje));
        if (isBack) this.readAnew(sos_id);
      },
      'sos:gps': ({ sos_id, gps }: { sos_id?: string; gps?: PosicionSos }) => {
        if (!sos_id || !gps) return;
        this.touch(sos_id);
        this.change(sos_id, (alerta) => ({ ...alerta, gps, gps_historico: [...(alerta.gps_historico ?? []), gps] }));
      },
      connect: () => {
        this.connected = ++this.moment;
        this.catchUp();
      },
    };
    this.socket.connect();
    for (const [event, handler] of Object.entries(handlers)) this.socket.on(event, handler);
    this.destroyRef.onDestroy(() => {
      clearTimeout(this.next);
      for (const [event, handler] of Object.entries(handlers)) this.socket.off(event, handler);
    });
    // Signed out in another tab: nobody could stop the sound here.
    const { away } = inject(AuthService);
    effect(() => {
      const nobody = away();
      untracked(() => {
        if (nobody) this.siren.stop();
        else if (this.hasAbiertaInQueue()) this.siren.ring();
      });
    });
    // What was written without a connection.
    effect(() => {
      for (const alerta of this.pending.list()) if (this.hear(alerta)) untracked(() => this.bringBack(alerta._id));
    });
    this.rehydrateOpenAlerts();
    // A network that lets no live connection through hides no emergency.
    pollWhileShown(
      15,
      () => {
        this.catchUp();
      },
      () => !this.socket.connect().connected,
    );
  }

  has(id: string): boolean {
    return this.queue().some(({ _id }) => _id === id);
  }

  /** Shows an alert at somebody's wish, behind those that wait already. That needs no siren. */
  openExisting(id: string): void {
    if (!id || this.has(id)) return;
    const left = this.moment;
    this.read(id)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (alerta) => {
          if (!alerta?._id) return;
          if (this.overtaken(id, left)) this.openExisting(id);
          else this.enqueue(alerta);
        },
        error: (error: unknown) => {
          this.messages.error('No pudimos cargar la alerta', refusalText({ other: 'Verifica tu conexión e intenta de nuevo.' }, error));
        },
      });
  }

  /** The operator puts the front alert away; it can be opened again. */
  putAway(): void {
    const front = this.current();
    if (front) this.hear(front);
    this.queue.update((queue) => queue.slice(1));
    this.hush();
  }

  /** Its sender writes to somebody who has it in charge and had put it away: it is shown again. That needs no siren. */
  private bringBack(id: string): boolean {
    const alerta = this.pending.list().find(({ _id }) => _id === id);
    if (!alerta || this.has(id)) return false;
    this.enqueue(alerta);
    return true;
  }

  /** Whether the sender has written more than was known here. */
  private hear({ _id, mensajes }: AlertaSos): boolean {
    const [before, now] = [this.heard.get(_id), (mensajes ?? []).filter(isOfSender).length];
    this.heard.set(_id, Math.max(before ?? 0, now));
    return before !== undefined && now > before;
  }

  /** Asks until there is an answer that no event has overtaken: a closed alert must not stand over every screen. */
  readAnew(id: string): void {
    // Whatever is on its way knows less than the answer that is asked for now.
    this.touch(id);
    if (this.reading.has(id)) return;
    this.reading.add(id);
    defer(() => {
      const left = this.moment;
      return this.read(id).pipe(
        map((alerta) => {
          if (this.overtaken(id, left)) throw new Overtaken();
          return alerta;
        }),
      );
    })
      .pipe(
        retry({
          delay: (error) => {
            if (error instanceof Overtaken) return of(0);
            return errorStatus(error) === 404 ? throwError(() => error as Error) : timer(GAP_MS);
          },
        }),
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.reading.delete(id)),
      )
      .subscribe({
        next: (alerta) => {
          if (alerta?._id && this.has(id)) this.take(alerta);
        },
        // There is no such alert any more.
        error: () => {
          this.remove(id);
        },
      });
  }

  /** Something was done here for an alert. Its event says so, unless no live connection gets through. */
  acted(id: string): void {
    if (this.socket.connect().connected) return;
    this.readAnew(id);
    this.pending.refresh();
  }

  /** What happened without a connection was missed. */
  private catchUp(): void {
    this.rehydrateOpenAlerts();
    for (const { _id } of this.queue()) this.readAnew(_id);
  }

  /** All open alerts, at most every 3 s, and until there is an answer. */
  private rehydrateOpenAlerts(): void {
    clearTimeout(this.next);
    const again = (wait: number): void => {
      this.next = setTimeout(() => {
        this.rehydrateOpenAlerts();
      }, wait);
    };
    // The computer's clock may have been set back.
    const wait = Math.min(GAP_MS, this.lastRehydrateAt + GAP_MS - Date.now());
    if (wait > 0) {
      again(wait);
      return;
    }
    this.lastRehydrateAt = Date.now();
    const left = this.moment;
    this.api
      .list<Partial<ListAnswer<AlertaSos>> | null>('/sos', { estado: 'abierta', limit: 50 })
      .pipe(timeout(PATIENCE_MS), takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (answer) => {
          this.takeOpen(answer?.items ?? [], left);
        },
        error: () => {
          // A new connection needn't wait.
          this.lastRehydrateAt = 0;
          clearTimeout(this.next);
          again(GAP_MS);
        },
      });
  }

  private takeOpen(items: readonly AlertaSos[], left: number): void {
    const missed = items.filter(({ _id }) => !this.has(_id) && (this.settled.get(_id) ?? 0) <= left);
    if (!missed.length) return;
    for (const alerta of missed.toSorted((a, b) => timeOf(a) - timeOf(b))) {
      this.enqueue(alerta);
      if (this.overtaken(alerta._id, left)) this.readAnew(alerta._id);
    }
    this.siren.ring();
    const summary = missed.length === 1 ? '1 alerta SOS sin atender' : `${missed.length} alertas SOS sin atender`;
    this.messages.warn(summary, 'Se cargaron alertas que estaban abiertas al reconectarse.', { life: 6000 });
  }

  /** A queued alert as the backend has it now. What changed meanwhile is told as its event would have told it. */
  private take(alerta: AlertaSos): void {
    const before = this.queue().find(({ _id }) => _id === alerta._id);
    const { _id: sos_id, estado, closed_by_self } = alerta;
    if (estado === 'cerrada' && before?.estado !== 'cerrada') {
      this.handleClosed({ sos_id, accion: 'cerrada', por: alerta.cerrada_por_employee_id, closed_by_self });
      return;
    }
    if (estado === 'atendiendo' && before && estaAbierta(before)) {
      this.handleClosed({ sos_id, accion: 'atendida', por: alerta.atendida_por_employee_id });
    }
    this.change(sos_id, () => alerta);
    // Whoever had it in charge has let it go: it waits for somebody once more.
    if (before && !estaAbierta(before) && estaAbierta(alerta)) this.siren.ring();
  }

  private handleClosed({ sos_id, accion, por, closed_by_self }: SosCerrada): void {
    const inFront = this.current()?._id === sos_id;
    this.touch(sos_id);
    this.settled.set(sos_id, this.moment);
    const attended = accion === 'atendida';
    if (attended) {
      const fecha_atencion = new Date().toISOString();
      this.change(sos_id, (alerta) => ({ ...alerta, estado: 'atendiendo', atendida_por_employee_id: por, fecha_atencion }));
    } else {
      this.remove(sos_id);
    }
    if (inFront) {
      const summary = closed_by_self ? 'Cancelada por el emisor' : attended ? 'SOS Atendida' : 'SOS Cerrada';
      this.messages.success(summary, `Por ${fullNameOf(por, recordOf(por)?.cedula || 'otro administrador')}`);
    }
    this.hush();
  }

  private enqueue(alerta: AlertaSos): void {
    if (!this.has(alerta._id)) this.queue.update((queue) => [...queue, alerta]);
  }

  private change(id: string, change: (alerta: AlertaSos) => AlertaSos): void {
    this.queue.update((queue) => queue.map((alerta) => (alerta._id === id ? change(alerta) : alerta)));
  }

  private remove(id: string): void {
    this.queue.update((queue) => queue.filter(({ _id }) => _id !== id));
    this.hush();
  }

  private hush(): void {
    if (!this.hasAbiertaInQueue()) this.siren.stop();
  }

  private touch(id: string): void {
    this.touched.set(id, ++this.moment);
  }

  /** Something happened to an alert since a request had left, or may have happened unheard. */
  private overtaken(id: string, left: number): boolean {
    return this.connected > left || (this.touched.get(id) ?? 0) > left;
  }

  private read(id: string): Observable<AlertaSos | null> {
    return this.api.get<{ item?: AlertaSos | null } | AlertaSos>(apiPath`/sos/${id}`).pipe(
      map((answer) => ('item' in answer ? answer.item : (answer as AlertaSos))),
      map((alerta) => (alerta?._id ? alerta : null)),
      timeout(PATIENCE_MS),
    );
  }
}
