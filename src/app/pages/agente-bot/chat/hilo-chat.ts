import { computed, DestroyRef, DOCUMENT, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { defer, firstValueFrom, map, Observable, Subscription, tap } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { Conversacion, normalizar, sinNumero, soloIdentificador } from '../conversacion';
import { diFallo } from '../fallo';
import { AcuseEntrega, MensajeConversacion, MensajeEntrante } from '../mensaje';
import { agregar, conAcuse, entrantes, fundir, Hilo, mensajesDe, provisional, vistosTras } from './hilo';
import { ListaChat } from './lista-chat';
import { trasMensaje } from './ventana';

const MENSAJES_AL_DIA = 30;
const OTRO_INTENTO_MS = 5_000;

type Campos = Partial<Conversacion>;

/** A conversation as an answer tells it. */
export interface Leida {
  conversacion: Conversacion;
  recibidos: readonly MensajeConversacion[];
  /** When its request left. */
  salida: number;
}

/**
 * The open conversation. Whatever is asked, sent or answered belongs to the conversation for which it was begun, also
 * when another one is on the screen by then.
 */
@Injectable()
export class HiloChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly lista = inject(ListaChat);

  readonly activa = signal<Conversacion | null>(null);
  readonly activaId = computed(() => this.activa()?.id ?? null);
  private readonly hilo = signal<Hilo>([]);
  readonly mensajes = this.hilo.asReadonly();
  readonly cargandoHilo = signal(false);
  readonly fallido = signal(false);
  /** What is shown is the whole conversation. */
  readonly leida = computed(() => !!this.activa() && !this.cargandoHilo() && !this.fallido());

  /** The end of the thread is within the window, by `HiloPanel`. */
  readonly enPantalla = signal(false);
  /** A tab behind another one shows nothing. */
  private readonly delante = signal(true);
  /** Only what was there to be seen counts as read, and for the whole team. */
  private readonly aLaVista = computed(() => this.enPantalla() && this.delante());
  /** Messages that this person has had on the screen; nothing is known before the first reading. */
  private readonly vistos = signal<ReadonlySet<string> | null>(null);
  /** What the contact has written and this person has not seen, whatever colleagues have read meanwhile. */
  readonly sinVer = computed(() => entrantes(this.hilo()).filter(({ id }) => !this.vistos()?.has(id)).length);
  /** Counts what was sent from here. */
  readonly enviados = signal(0);

  /** Of a conversation known by its identifier alone nothing can be said yet. */
  private readonly seConoce = computed(() => !!this.activa()?.contacto || this.leida());
  readonly sinNumero = computed(() => this.seConoce() && sinNumero(this.activa() ?? {}));
  readonly soloIdentificador = computed(() => soloIdentificador(this.activa() ?? {}));

  private abiertaEn = 0;
  /** When the answer left that tells how it stands: an older one that comes later tells nothing. */
  private leidaEn = 0;
  /** What was changed since the opening, for answers that left before it. */
  private parches: { en: number; campos: Campos }[] = [];
  /** Readings of the open conversation; another opening ends them. */
  private lecturas = new Subscription();
  private intento: ReturnType<typeof setTimeout> | undefined;
  private reconciliando = false;
  private reconcilePendiente = false;

  constructor() {
    effect(() => {
      const id = this.activaId();
      const paraTodos = !!this.activa()?.noLeidos;
      if (!id || !(paraTodos || this.sinVer()) || !this.aLaVista() || !this.leida()) return;
      untracked(() => {
        this.vistos.set(new Set(this.hilo().map((mensaje) => mensaje.id)));
        if (!paraTodos) return;
        this.parchar(id, { noLeidos: 0 });
        this.lista.marcarLeida(id);
      });
    });
    const documento = inject(DOCUMENT);
    const alCambiar = (): void => {
      this.delante.set(!documento.hidden);
    };
    alCambiar();
    documento.addEventListener('visibilitychange', alCambiar);
    inject(DestroyRef).onDestroy(() => {
      documento.removeEventListener('visibilitychange', alCambiar);
      clearTimeout(this.intento);
      this.lecturas.unsubscribe();
    });
  }

  /** Shows a conversation: a row of the list, or just its identifier. */
  abrir(dada: Conversacion): void {
    this.abiertaEn = this.momento();
    this.parches = [];
    this.reconciliando = this.reconcilePendiente = false;
    clearTimeout(this.intento);
    this.lecturas.unsubscribe();
    this.lecturas = new Subscription();
    this.activa.set(dada);
    this.hilo.set([]);
    this.vistos.set(null);
    this.leer(dada);
  }

  /** "Reintentar" after the conversation could not be read. */
  reintentar(): void {
    const activa = this.activa();
    if (activa) this.leer(activa);
  }

  /** Reads the open conversation once more, with what is shown staying in its place. */
  releer({ callada = false } = {}): void {
    const activa = this.activa();
    if (!activa) return;
    if (this.fallido()) {
      this.leer(activa);
      return;
    }
    const fin = (fallo: boolean): void => {
      if (fallo) this.otraVez();
    };
    this.preguntar(activa, fin, callada);
  }

  /** Messages that nobody sees are worse than another question: it is asked until it is answered. */
  private otraVez(): void {
    clearTimeout(this.intento);
    this.intento = setTimeout(() => {
      this.releer({ callada: true });
    }, OTRO_INTENTO_MS);
  }

  private leer(dada: Conversacion): void {
    this.cargandoHilo.set(true);
    this.fallido.set(false);
    this.preguntar(dada, (fallo) => {
      this.cargandoHilo.set(false);
      this.fallido.set(fallo);
    });
  }

  private preguntar(dada: Conversacion, fin: (fallo: boolean) => void, callada = false): void {
    const lectura = this.lee(dada).subscribe({
      next: () => {
        this.fallido.set(false);
        fin(false);
      },
      error: (error: unknown) => {
        if (!callada) diFallo(this.messages, error);
        fin(true);
      },
    });
    this.lecturas.add(lectura);
  }

  /** Reads how a conversation stands, and shows it: in its row, and here should it still be the open one. */
  lee(dada: Conversacion): Observable<Leida> {
    return defer(() => {
      const salida = this.momento();
      return this.api.conversacion(dada.id).pipe(
        map(({ conversation, messages }) => {
          const conversacion = normalizar({ ...(conversation ?? dada), id: dada.id });
          return {
            conversacion: { ...conversacion, contacto: conversacion.contacto ?? dada.contacto },
            recibidos: mensajesDe(messages),
            salida,
          };
        }),
        tap((leida) => {
          this.lista.leyo(leida.conversacion, salida);
          if (dada.id === this.activaId()) this.muestra(leida);
        }),
      );
    });
  }

  private muestra({ conversacion, recibidos, salida }: Leida): void {
    if (salida > this.leidaEn) {
      const despues = this.parches.filter(({ en }) => en > salida).map(({ campos }) => campos);
      this.activa.set(Object.assign({}, conversacion, ...despues) as Conversacion);
      this.leidaEn = salida;
    }
    // Where the team has read to, one begins.
    if (!this.vistos()) {
      const suyos = entrantes(recibidos).map(({ id }) => id);
      this.vistos.set(new Set(suyos.slice(0, Math.max(0, suyos.length - conversacion.noLeidos))));
    }
    this.funde(recibidos, salida);
  }

  private funde(recibidos: readonly MensajeConversacion[], salida: number): void {
    const antes = this.hilo();
    this.hilo.set(antes.length ? fundir(antes, recibidos, salida) : recibidos.map((uno) => ({ ...uno, visto: salida })));
    this.vistos.update((vistos) => vistos && vistosTras(vistos, antes, this.hilo()));
  }

  /* What happens live */

  /** A contact has written. */
  entra(evento: MensajeEntrante): void {
    const activa = this.activa();
    if (!activa || evento.conversationId !== activa.id) return;
    this.hilo.update((hilo) => agregar(hilo, provisional(hilo, evento), this.momento()));
    this.parchar(activa.id, { noLeidos: activa.noLeidos + 1, ventana: trasMensaje(activa.ventana, evento.message?.at) });
    this.reconciliar();
  }

  /** A receipt has come; answers whether it was for a message here. */
  acusa(acuse: AcuseEntrega): boolean {
    if (!acuse.conversationId || acuse.conversationId !== this.activaId()) return false;
    const hilo = conAcuse(this.hilo(), acuse, this.momento());
    // One that nobody knows here: a colleague or the assistant has answered.
    if (hilo) this.hilo.set(hilo);
    else this.reconciliar();
    return true;
  }

  /**
   * Merges the newest messages in, then reads how the conversation stands: whoever asked for a person is no longer
   * served by the assistant, and a colleague may have taken over. Any number of wishes for it while one runs make
   * one more.
   */
  private reconciliar(): void {
    const id = this.activaId();
    if (!id) return;
    if (this.reconciliando) {
      this.reconcilePendiente = true;
      return;
    }
    this.reconciliando = true;
    const { abiertaEn } = this;
    const salida = this.momento();
    const fin = (fallo: boolean): void => {
      if (abiertaEn !== this.abiertaEn) return;
      if (fallo) this.otraVez();
      this.reconciliando = false;
      if (!this.reconcilePendiente) return;
      this.reconcilePendiente = false;
      this.reconciliar();
    };
    const lectura = this.api.mensajes(id, { limit: MENSAJES_AL_DIA }).subscribe({
      next: (lista) => {
        this.funde(mensajesDe(lista), salida);
        const activa = this.activa();
        if (activa) this.preguntar(activa, fin, true);
      },
      error: () => {
        fin(true);
      },
    });
    this.lecturas.add(lectura);
  }

  /* What is sent */

  /** The newest messages of a conversation, before something goes out there. What is on the screen will do, but for `deNuevo`. */
  async ultimos(id: string, { deNuevo = false } = {}): Promise<readonly MensajeConversacion[]> {
    if (!deNuevo && id === this.activaId() && this.leida()) return this.mensajes();
    return mensajesDe(await firstValueFrom(this.api.mensajes(id, { limit: MENSAJES_AL_DIA })));
  }

  /**
   * A message that the backend has taken, for the conversation in which it was written. Then that is read: a colleague
   * may have taken it over, or closed it.
   */
  agregar(id: string, mensaje: Partial<MensajeConversacion> | null, salida: number): void {
    if (id !== this.activaId()) return;
    this.enviados.update((cuantos) => cuantos + 1);
    if (mensaje?.id) this.hilo.update((hilo) => agregar(hilo, mensaje as MensajeConversacion, salida));
    this.reconciliar();
  }

  /** By the page's clock: when a request leaves, or something happens. */
  momento(): number {
    return this.lista.momento();
  }

  /** Shows what was changed, should that conversation still be the open one. */
  parchar(id: string, campos: Campos): void {
    if (id !== this.activaId()) return;
    this.parches.push({ en: this.momento(), campos });
    this.activa.update((activa) => activa && { ...activa, ...campos });
  }
}
