import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Messages } from '@core/messages/messages';
import { forkJoin } from 'rxjs';
import { AgenteBotApi, FiltrosConversaciones, itemsDe } from '../agente-bot-api';
import { Conversacion, estadoDe, normalizar } from '../conversacion';
import { diFallo } from '../fallo';
import { MensajeEntrante } from '../mensaje';
import { trasMensaje } from './ventana';

const POR_PAGINA = 20;
const ESPERA_BUSQUEDA_MS = 350;
const ENTRE_REFRESCOS_MS = 3_000;
const OTRO_INTENTO_MS = 5_000;

interface FiltrosChat {
  fEstado: 'abierta' | 'cerrada' | null;
  fModo: 'ia' | 'humano' | null;
  fSinAsignar: boolean;
  fEtapa: string | null;
  fContacto: string | null;
}

/** Something that happened to a row. An answer that left before it gets it laid over once more. */
interface Cambio {
  id: string;
  /** By the page's clock. */
  en: number;
  /** @param respuesta the row as an answer brought it, which may know of this already */
  aplica: (fila: Conversacion, respuesta?: Conversacion) => Conversacion;
  /** The contact has written: the row goes to the top, and one more is unread. */
  entrante?: boolean;
}

/** The conversations at the left of the chat: filtered by the backend, kept up to date by live events. */
@Injectable()
export class ListaChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);

  readonly conversaciones = signal<readonly Conversacion[]>([]);
  private readonly total = signal(0);
  private pagina = 1;
  /** The rows are an answer. */
  readonly leida = signal(false);
  readonly cargandoLista = signal(false);
  readonly cargandoMas = signal(false);
  /** The last reading failed: what is shown may be old. */
  readonly error = signal<unknown>(null);
  readonly fallida = computed(() => !!this.error());
  readonly retry = (): void => {
    this.recargar();
  };
  readonly busqueda = signal('');
  readonly filtros = signal<FiltrosChat>({ fEstado: 'abierta', fModo: null, fSinAsignar: false, fEtapa: null, fContacto: null });

  readonly hayMas = computed(() => this.conversaciones().length < this.total());
  readonly hayFiltros = computed(() => {
    const { fEstado, fModo, fSinAsignar, fEtapa, fContacto } = this.filtros();
    return !!this.busqueda().trim() || !!fModo || fSinAsignar || !!fEtapa || !!fContacto || fEstado !== 'abierta';
  });

  private reloj = 0;
  private cambios: Cambio[] = [];
  /** The newest reading of page 1: what was asked before it no longer counts. */
  private lectura = 0;
  private readonly ultimoRefresco = new Map<string, number>();
  private readonly refrescosPendientes = new Map<string, ReturnType<typeof setTimeout>>();
  private espera: ReturnType<typeof setTimeout> | undefined;

  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.destroyRef.onDestroy(() => {
      clearTimeout(this.espera);
      for (const espera of this.refrescosPendientes.values()) clearTimeout(espera);
    });
  }

  /** By the page's clock: when a request leaves, or something happens. */
  momento(): number {
    return ++this.reloj;
  }

  filtrar(cambio: Partial<FiltrosChat>): void {
    this.filtros.update((filtros) => ({ ...filtros, ...cambio }));
    this.recargar();
  }

  escribir(texto: string): void {
    this.busqueda.set(texto);
    clearTimeout(this.espera);
    this.espera = setTimeout(() => {
      this.recargar();
    }, ESPERA_BUSQUEDA_MS);
  }

  limpiarBusqueda(): void {
    this.busqueda.set('');
    this.recargar();
  }

  /** Reads page 1, or all that is shown (`todas`); quietly, the rows stay in sight meanwhile. */
  recargar({ callada = false, todas = false } = {}): void {
    clearTimeout(this.espera);
    const lectura = ++this.lectura;
    const salida = this.momento();
    if (!callada) this.cargandoLista.set(true);
    // Whoever has just asked for more gets it with this answer.
    const hasta = todas ? this.pagina + Number(this.cargandoMas()) : 1;
    if (!todas) this.cargandoMas.set(false);
    forkJoin(Array.from({ length: hasta }, (_, antes) => this.api.conversaciones(this.pregunta(antes + 1))))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (paginas) => {
          if (lectura !== this.lectura) return;
          const filas = paginas.flatMap(itemsDe).map(normalizar);
          const despues = this.cambios.filter(({ en }) => en > salida);
          // Somebody may have written between two pages, and moved a row from one to the next.
          this.conversaciones.set(alDia([...new Map(filas.map((fila) => [fila.id, fila])).values()], despues));
          this.total.set(paginas.at(-1)?.total ?? 0);
          this.pagina = hasta;
          this.error.set(null);
          this.leida.set(true);
          this.cargandoLista.set(false);
          this.cargandoMas.set(false);
          // Somebody who isn't in this answer has written since it was asked for.
          if (despues.some(({ entrante, id }) => entrante && !filas.some((fila) => fila.id === id))) this.recargar({ callada: true });
        },
        error: (error: unknown) => {
          if (lectura !== this.lectura) return;
          if (!this.fallida()) diFallo(this.messages, error);
          this.error.set(error);
          this.cargandoLista.set(false);
          // Whoever has written meanwhile isn't in sight yet.
          if (callada) {
            this.espera = setTimeout(() => {
              this.recargar({ callada, todas });
            }, OTRO_INTENTO_MS);
          }
        },
      });
  }

  verMas(): void {
    if (this.cargandoMas() || !this.hayMas()) return;
    const { lectura, pagina } = this;
    const antes = this.total();
    this.cargandoMas.set(true);
    this.leerPagina(pagina + 1, lectura, (total) => {
      this.pagina = pagina + 1;
      this.cargandoMas.set(false);
      // Rows have left the list, and others have moved up to a page that was read before.
      if (total < antes) this.leerPagina(pagina, lectura);
    });
  }

  private leerPagina(pagina: number, lectura: number, leida?: (total: number) => void): void {
    const salida = this.momento();
    this.api.conversaciones(this.pregunta(pagina)).subscribe({
      next: ({ items, total = 0 }) => {
        if (lectura !== this.lectura) return;
        const nuevas = itemsDe({ items })
          .map(normalizar)
          .filter(({ id }) => !this.conversaciones().some((fila) => fila.id === id));
        const despues = this.cambios.filter(({ en }) => en > salida);
        this.conversaciones.update((filas) => [...filas, ...alDia(nuevas, despues)]);
        this.total.set(total);
        leida?.(total);
      },
      error: (error: unknown) => {
        if (lectura !== this.lectura) return;
        this.cargandoMas.set(false);
        diFallo(this.messages, error);
      },
    });
  }

  private pregunta(page: number): FiltrosConversaciones {
    const { fEstado, fModo, fSinAsignar, fEtapa, fContacto } = this.filtros();
    return {
      status: fEstado,
      modo: fModo,
      estadoId: fEtapa,
      scope: fSinAsignar ? 'sin_asignar' : null,
      contactId: fContacto,
      search: this.busqueda().trim(),
      expand: 'contacto,ultimoMensaje',
      page,
      limit: POR_PAGINA,
    };
  }

  /** Lays what an action has changed over the row, where it stands. */
  parchar(id: string, campos: Partial<Conversacion>): void {
    this.cambiar({ id, aplica: (fila) => ({ ...fila, ...campos }) });
  }

  /** A conversation was read by a request that left at `salida`: its row stands so, but for what has happened since. */
  leyo(leida: Conversacion, salida: number): void {
    const despues = this.cambios.filter(({ id, en }) => id === leida.id && en > salida);
    const campos = { ...estadoDe(leida), noLeidos: leida.noLeidos };
    this.cambiar({ id: leida.id, aplica: (fila) => despues.reduce((una, { aplica }) => aplica(una, leida), { ...fila, ...campos }) });
  }

  /** A contact has written. */
  entra(evento: MensajeEntrante): void {
    const { conversationId: id, message = {} } = evento;
    if (!id) return;
    const { texto, contentType, at } = message;
    const ultimoMensajeEn = new Date().toISOString();
    this.cambiar({
      id,
      entrante: true,
      aplica: (fila, respuesta) => {
        const yaEsta = at ? Date.parse(respuesta?.ultimoMensajeEn ?? '') >= Date.parse(at) : respuesta?.ultimoMensaje?.texto === texto;
        if (respuesta && yaEsta) return fila;
        const ventana = trasMensaje(fila.ventana, at);
        return { ...fila, noLeidos: fila.noLeidos + 1, ultimoMensajeEn, ultimoMensaje: { texto, contentType }, ventana };
      },
    });
    const fila = this.conversaciones().find((una) => una.id === id);
    if (!fila) this.recargar({ callada: true });
    // Whoever writes opens it again.
    else if (fila.status === 'cerrada') this.refrescar(id);
  }

  /** Tells the backend that the staff has read the conversation. What comes in after that stays unread. */
  marcarLeida(id: string): void {
    const salida = this.momento();
    const leida = (): void => {
      const noLeidos = this.cambios.filter((cambio) => cambio.id === id && cambio.entrante && cambio.en > salida).length;
      this.parchar(id, { noLeidos });
    };
    leida();
    this.api.marcarLeida(id).subscribe({ next: leida, error: () => undefined });
  }

  /** Reads one conversation: its row shows what was said last, and who answers now. */
  refrescar(id: string | undefined): void {
    if (!id || !this.conversaciones().some((fila) => fila.id === id) || this.refrescosPendientes.has(id)) return;
    const falta = (this.ultimoRefresco.get(id) ?? -Infinity) + ENTRE_REFRESCOS_MS - Date.now();
    if (falta > 0) {
      const luego = (): void => {
        this.refrescosPendientes.delete(id);
        this.refrescar(id);
      };
      this.refrescosPendientes.set(id, setTimeout(luego, falta));
      return;
    }
    this.ultimoRefresco.set(id, Date.now());
    const salida = this.momento();
    this.api.conversacion(id).subscribe({
      next: ({ conversation, messages }) => {
        if (conversation) this.parchar(id, estadoDe(normalizar(conversation)));
        const ultimo = itemsDe(messages).findLast(({ senderType }) => senderType !== 'internal_note');
        const haEscrito = this.cambios.some((cambio) => cambio.id === id && cambio.entrante && cambio.en > salida);
        if (!ultimo || haEscrito) return;
        const { texto, contentType, createdAt } = ultimo;
        this.cambiar({ id, aplica: (fila) => ({ ...fila, ultimoMensajeEn: createdAt, ultimoMensaje: { texto, contentType } }) }, true);
      },
      error: () => undefined,
    });
  }

  private cambiar(cambio: Omit<Cambio, 'en'>, arriba = cambio.entrante): void {
    const anotado = { ...cambio, en: this.momento() };
    this.cambios = [...this.cambios.slice(-500), anotado];
    this.conversaciones.update((filas) => conCambio(filas, anotado, arriba));
  }
}

function conCambio(
  filas: readonly Conversacion[],
  { id, aplica }: Cambio,
  arriba = false,
  respuesta?: Conversacion,
): readonly Conversacion[] {
  const antes = filas.find((fila) => fila.id === id);
  if (!antes) return filas;
  const fila = aplica(antes, respuesta);
  if (fila === antes) return filas;
  return arriba ? [fila, ...filas.filter((otra) => otra !== antes)] : filas.map((otra) => (otra === antes ? fila : otra));
}

/** An answer, with what has happened since it was asked for. */
const alDia = (respuesta: readonly Conversacion[], despues: readonly Cambio[]): readonly Conversacion[] =>
  despues.reduce(
    (filas, cambio) =>
      conCambio(
        filas,
        cambio,
        cambio.entrante,
        respuesta.find(({ id }) => id === cambio.id),
      ),
    respuesta,
  );
