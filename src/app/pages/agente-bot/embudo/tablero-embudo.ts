/*
 * Holds the board's state as signals: the funnels, the chosen one, the content as last confirmed
 * and the moves still pending. What is shown is computed by replaying the pending moves over the
 * confirmed content, so a drop appears at once and a failed one disappears by leaving the list.
 * Loads and changes of funnel take a number from one counter, and an answer whose number is no
 * longer the latest is dropped. Moves of one conversation go out one after another, while those of
 * different conversations may overlap.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { mayBeStored } from '@core/forms/lost-answers';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { sumOf } from '@core/names/words';
import { catchError, firstValueFrom, forkJoin, map, Observable, of } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { Conversacion, nombreDe, normalizar } from '../conversacion';
import { Embudo, embudoPrincipal, EtapaEmbudo } from '../embudo';
import { motivoDe } from '../fallo';
import { Contenido, cuentaDe, mover, Movimiento } from './movimientos';

/**
 * Asked for per column. The number at its head comes from the stats, so it may say 30 over 8
 * cards.
 */
const TOPE_TARJETAS = 8;
const VACIO: Contenido = { stats: [], porEtapa: {} };

export const motivoEmbudo = (error: unknown): string => motivoDe(error, 'Intenta de nuevo.');

/** One funnel with its conversations, and the moves that are under way. */
@Injectable()
export class TableroEmbudo {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  readonly cargando = signal(true);
  readonly error = signal<unknown>(null);
  readonly fallido = computed(() => !!this.error());
  /**
   * An arrow function, so it keeps its `this` when handed over as a callback. cargar reports its
   * own failures, so the promise can be dropped.
   */
  readonly retry = (): void => void this.cargar();
  readonly embudos = signal<readonly Embudo[]>([]);
  readonly embudoId = signal<string | null>(null);
  /** Stages whose cards could not be read. */
  readonly fallidas = signal<readonly string[]>([]);

  /** As the backend told it, and with the moves that it hasn't answered yet. */
  private readonly guardado = signal(VACIO);
  private readonly movimientos = signal<readonly Movimiento[]>([]);
  /**
   * With 5 in A and 2 in B, a pending move from A to B shows 4 and 3. Once it is taken out of the
   * list, the same reduction gives 5 and 2 again, with nothing to undo by hand.
   */
  private readonly contenido = computed(() =>
    this.movimientos().reduce((antes, uno) => mover(antes, uno, this.embudoActual()?.nombre), this.guardado()),
  );
  /** The last move of each conversation: the next one goes out after it. */
  private readonly enFila = new Map<string, Promise<void>>();
  /**
   * Number of the latest load or change of funnel. Whoever awaits something compares its own
   * number with this one before writing.
   */
  private lectura = 0;

  readonly embudoActual = computed(() => this.embudos().find(({ id }) => id === this.embudoId()));
  readonly opcionesEmbudo = computed(() => this.embudos().map(({ id, nombre }) => ({ label: nombre, value: id })));
  /**
   * Copied before sorting, because sort works in place and would reorder the array inside the
   * signal. A stage without `orden` counts as 0, and without a chosen funnel the first one serves.
   */
  readonly etapas = computed(() =>
    [...((this.embudoActual() ?? this.embudos()[0])?.estados ?? [])].sort((a, b) => (a.orden ?? 0) - (b.orden ?? 0)),
  );
  readonly totalConversaciones = computed(() => sumOf(this.etapas().map((etapa) => this.cuentaDe(etapa))));
  /**
   * Counts among the cards that were read, not by the stats, so it goes no further than the cards
   * each column holds.
   */
  readonly enEspera = computed(
    () =>
      this.etapas()
        .filter(({ reglas }) => reglas?.disparaAsignacion)
        .flatMap((etapa) => this.chatsDe(etapa))
        .filter(({ asignadoA }) => !asignadoA).length,
  );

  cuentaDe({ _id }: EtapaEmbudo): number {
    // Reads the content with pending moves, so the number changes together with the cards.
    return cuentaDe(this.contenido(), _id);
  }

  chatsDe({ _id = '' }: EtapaEmbudo): readonly Conversacion[] {
    return this.contenido().porEtapa[_id] ?? [];
  }

  async cargar(): Promise<void> {
    // Taking a number here makes any earlier load still under way give up at its next check.
    const lectura = ++this.lectura;
    this.cargando.set(true);
    try {
      const [embudos, stats] = await firstValueFrom(forkJoin([this.api.embudos(), this.api.statsEmbudo()]));
      if (lectura !== this.lectura) return;
      this.embudos.set(itemsDe(embudos));
      // A funnel that is still in the list stays chosen after a reload. The main one is taken just
      // when there is no choice or the chosen one is gone.
      if (!this.embudoActual()) this.embudoId.set(embudoPrincipal(this.embudos())?.id ?? null);
      await this.cargarConversaciones(lectura, itemsDe(stats));
      if (lectura === this.lectura) this.error.set(null);
    } catch (error) {
      // A load that was overtaken stays silent: its failure says nothing about what the board
      // shows now.
      if (lectura !== this.lectura) return;
      this.error.set(error);
      this.messages.error('No se pudo cargar el embudo', motivoEmbudo(error));
    } finally {
      // The newer load is still running in the other case, and it ends the loading state itself.
      if (lectura === this.lectura) this.cargando.set(false);
    }
  }

  async elegirEmbudo(id: string): Promise<void> {
    const lectura = ++this.lectura;
    // Set before the columns are read, since their ids come from the stages of the chosen funnel.
    this.embudoId.set(id);
    this.cargando.set(true);
    // The stats of the last load are kept; a change of funnel reads cards alone.
    await this.cargarConversaciones(lectura, this.guardado().stats);
    if (lectura === this.lectura) this.cargando.set(false);
  }

  private async cargarConversaciones(lectura: number, stats: Contenido['stats']): Promise<void> {
    const ids = this.etapas().flatMap(({ _id }) => _id ?? []);
    // forkJoin of an empty list completes without a value, and firstValueFrom would reject, hence
    // the separate case for a funnel without stages.
    const columnas = ids.length ? await firstValueFrom(forkJoin(ids.map((id) => this.leerColumna(id)))) : [];
    if (lectura !== this.lectura) return;
    // A null column is one that failed, while an empty array is a stage without cards. Both show
    // no cards, so the failed ids are kept apart.
    this.fallidas.set(ids.filter((_, place) => !columnas[place]));
    this.guardado.set({ stats, porEtapa: Object.fromEntries(ids.map((id, place) => [id, columnas[place] ?? []])) });
  }

  /**
   * Turns a failure into null. Otherwise one failing column would make the forkJoin fail and take
   * the other columns with it.
   */
  private leerColumna(estadoId: string): Observable<Conversacion[] | null> {
    return this.api.conversaciones({ estadoId, expand: 'contacto,ultimoMensaje', limit: TOPE_TARJETAS }).pipe(
      map(({ items }) => itemsDe({ items }).map(normalizar)),
      catchError(() => of(null)),
    );
  }

  /** "Reintentar" in a column. */
  async releerColumna({ _id = '' }: EtapaEmbudo): Promise<void> {
    // Remembers the number without raising it: rereading one column doesn't cancel a load, but a
    // load that starts meanwhile makes this answer stale.
    const { lectura } = this;
    const tarjetas = await firstValueFrom(this.leerColumna(_id));
    if (!tarjetas || lectura !== this.lectura) return;
    this.fallidas.update((ids) => ids.filter((id) => id !== _id));
    this.guardado.update((antes) => ({ ...antes, porEtapa: { ...antes.porEtapa, [_id]: tarjetas } }));
  }

  /** A card was dropped on a column. A closing stage closes the conversation, so it asks first. */
  async soltar(tarjeta: Conversacion, origen: string, etapa: EtapaEmbudo): Promise<void> {
    // Dropping a card where it came from does nothing, and a stage without an id can't be a
    // destination.
    if (!etapa._id || etapa._id === origen) return;
    const cierra = etapa.tipo === 'cerrado';
    if (cierra) {
      const seguro = await this.questions.ask({
        header: 'Mover a una etapa de cierre',
        message: `«${etapa.nombre}» es una etapa de cierre: la conversación con ${nombreDe(tarjeta)} quedará CERRADA. Se puede reabrir desde el Chat.`,
        accept: 'Sí, cerrar',
        reject: 'Cancelar',
        danger: true,
      });
      if (!seguro) return;
    }
    const movimiento: Movimiento = { tarjeta, origen, destino: { ...etapa, _id: etapa._id }, cierra };
    this.movimientos.update((antes) => [...antes, movimiento]);
    // The move shows before its turn comes. Dragged to B and then to C, a card sends B first and C
    // when B has been settled, so the backend ends with the last drop. moverDeVerdad catches a
    // failed request, so the next in line still goes out.
    const turno = (this.enFila.get(tarjeta.id) ?? Promise.resolve()).then(() => this.moverDeVerdad(movimiento));
    this.enFila.set(tarjeta.id, turno);
    await turno;
    // A later drop may have put its own turn in the map; deleting that one would let a third move
    // overtake it.
    if (this.enFila.get(tarjeta.id) === turno) this.enFila.delete(tarjeta.id);
  }

  /** A conversation that is there has been moved, although the answer got lost. */
  private async enviar(id: string, estadoId: string): Promise<void> {
    try {
      await firstValueFrom(this.api.moverEtapa(id, estadoId));
    } catch (error) {
      const llego = this.api.conversacion(id).pipe(
        map(({ conversation }) => !!conversation && normalizar(conversation).estadoId === estadoId),
        catchError(() => of(false)),
      );
      // The conversation is looked up just when the request may have been stored. If it isn't in
      // the wanted stage, or the lookup fails too, the first error is the one thrown.
      if (!mayBeStored(error) || !(await firstValueFrom(llego))) throw error;
    }
  }

  private async moverDeVerdad(movimiento: Movimiento): Promise<void> {
    const { tarjeta, destino, cierra } = movimiento;
    const termina = (): void => {
      this.movimientos.update((antes) => antes.filter((otro) => otro !== movimiento));
    };
    try {
      await this.enviar(tarjeta.id, destino._id);
      // The move goes into the confirmed content before it leaves the pending ones. Replaying it
      // in between does no harm: mover finds the card already in its destination and leaves the
      // counts alone.
      this.guardado.update((antes) => mover(antes, movimiento, this.embudoActual()?.nombre));
      termina();
      const detalle = cierra ? 'La conversación quedó cerrada.' : `${nombreDe(tarjeta)} cambió de etapa.`;
      this.messages.success(`Movida a ${destino.nombre}`, detalle);
    } catch (error) {
      // Just this move is taken back: the card stands where it was, whatever else has moved.
      termina();
      this.messages.error('No se pudo mover', motivoEmbudo(error));
    }
  }
}
