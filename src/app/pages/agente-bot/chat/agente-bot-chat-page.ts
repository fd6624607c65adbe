/*
 * Puts the chat together: the list and the open conversation share the services provided by this
 * component, and the page passes live events and clicks on to them. At the start it connects,
 * turns the address into filters, loads the list and may open one conversation by itself.
 * Afterwards incoming messages go to both the thread and the list, while a return of the
 * connection, or a poll as long as there is none, reads again what events could not bring. On
 * narrow screens it also uses the browser history to move between list and conversation.
 */
import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, effect, ElementRef, inject, untracked, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { PageHeader } from '@shared/page/page-header';
import { AgenteBotLive } from '../agente-bot-live';
import { Conversacion, normalizar } from '../conversacion';
import { AccionesChat } from './acciones-chat';
import { AdjuntosChat } from './adjuntos-chat';
import { CatalogosChat } from './catalogos-chat';
import { Compositor } from './compositor';
import { CompositorChat } from './compositor-chat';
import { HiloChat } from './hilo-chat';
import { HiloPanel } from './hilo-panel';
import { ListaChat } from './lista-chat';
import { ListaPanel } from './lista-panel';
import { MediosChat } from './medios-chat';
import { VentanaChat } from './ventana-chat';

/** Without the live channel new messages are looked for every so many seconds. */
const SIN_CANAL_S = 20;

/** From this width down, the conversation lies below the list. */
const UNA_COLUMNA = '(width <= 1100px)';

/** The company's WhatsApp line, live: who writes at the left, the open conversation at the right. */
@Component({
  selector: 'mv-agente-bot-chat',
  imports: [Compositor, HiloPanel, ListaPanel, PageHeader],
  providers: [CatalogosChat, ListaChat, HiloChat, AccionesChat, VentanaChat, MediosChat, AdjuntosChat, CompositorChat],
  template: `
    <mv-page-header title="Agente bot · Chat" help="Las conversaciones de WhatsApp que atiende el asistente de Marovia.">
      @if (catalogos.linea(); as linea) {
        <span class="pill tabular"><i class="pi pi-whatsapp mr-1 text-xs" aria-hidden="true"></i>{{ linea }}</span>
      }
      <span
        role="status"
        class="rounded-full px-2.5 py-0.5 text-xs font-semibold {{
          live.conectado()
            ? 'bg-green-100 text-green-800 dark:bg-green-400/15 dark:text-green-300'
            : 'bg-amber-100 text-amber-900 dark:bg-amber-400/15 dark:text-amber-200'
        }}"
      >
        <i class="pi {{ live.conectado() ? 'pi-bolt' : 'pi-exclamation-triangle' }} mr-1 text-xs" aria-hidden="true"></i
        >{{ live.conectado() ? 'En vivo' : 'Sin canal en vivo' }}
      </span>
    </mv-page-header>

    <div
      class="grid grid-cols-[minmax(0,1fr)] gap-4 min-[1101px]:h-[calc(100dvh-11.5rem)] min-[1101px]:min-h-[34rem] min-[1101px]:grid-cols-[22rem_minmax(0,1fr)]"
    >
      <mv-lista-panel class="card flex min-h-0 flex-col max-[1100px]:max-h-[80dvh]" (elegida)="abrir($event)" />
      <section
        #conversacion
        class="card flex min-h-0 min-w-0 scroll-mt-20 flex-col {{
          hilo.activa() ? 'max-[1100px]:h-[calc(100dvh-6rem)] max-[1100px]:min-h-[30rem]' : ''
        }}"
        aria-label="Conversación"
      >
        @if (hilo.activa()) {
          <mv-hilo-panel class="flex min-h-0 flex-1 flex-col" />
          <mv-compositor />
        } @else {
          <div class="m-auto max-w-md px-6 py-8 text-center min-[1101px]:py-16">
            <i class="pi pi-comments mb-3 text-3xl text-surface-400 dark:text-surface-500" aria-hidden="true"></i>
            <p class="font-medium text-surface-700 dark:text-surface-200">Elige una conversación</p>
            <p class="text-sm text-surface-500 dark:text-surface-400">
              Aquí se abre el hilo completo, con lo que respondió la IA y lo que escribió el equipo.
            </p>
          </div>
        }
      </section>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgenteBotChatPage {
  protected readonly live = inject(AgenteBotLive);
  protected readonly catalogos = inject(CatalogosChat);
  protected readonly hilo = inject(HiloChat);
  private readonly location = inject(Location);
  private readonly lista = inject(ListaChat);
  private readonly compositor = inject(CompositorChat);
  private readonly columna = viewChild.required<ElementRef<HTMLElement>>('conversacion');

  constructor() {
    this.live.conectar();
    const finEntrantes = this.live.alEntrar((evento) => {
      this.hilo.entra(evento);
      this.lista.entra(evento);
    });
    const finAcuses = this.live.alAcuse((acuse) => {
      // When the thread does not take the acknowledgement, the list refreshes that conversation
      // instead, so its row still gets up to date.
      if (!this.hilo.acusa(acuse)) this.lista.refrescar(acuse.conversationId);
    });
    // The subscriptions belong to the live service, which is not provided by this page; they have
    // to be ended when the page goes.
    inject(DestroyRef).onDestroy(() => {
      finEntrantes();
      finAcuses();
    });
    const historia = this.location.subscribe(({ state }) => {
      // Going back to a history entry without the mark set in abrir means returning to the list,
      // which lies at the top. Going forward to a marked entry does not scroll.
      if (!(state as { hilo?: boolean } | null)?.hilo) window.scrollTo({ top: 0, behavior: 'smooth' });
    });
    inject(DestroyRef).onDestroy(() => {
      historia.unsubscribe();
    });
    this.leerAlVolver();
    const { queryParamMap } = inject(ActivatedRoute).snapshot;
    this.empezar((nombre) => queryParamMap.get(nombre));
  }

  /** Of what was written while the connection was gone there is no event: it is read, once the room is joined again. */
  private leerAlVolver(): void {
    // Taken before the effect first runs. If the channel is already up, that run sees true and
    // true and reads nothing twice; if it comes up later, false to true counts as a return.
    let estaba = this.live.conectado();
    effect(() => {
      const esta = this.live.conectado();
      // Keeps signals read inside these calls from becoming dependencies, so that only a change of
      // the connection runs the effect again.
      untracked(() => {
        if (esta && !estaba) {
          this.lista.recargar({ callada: true, todas: true });
          this.hilo.releer();
          this.catalogos.releer();
        }
        // Stored on losing the connection too, otherwise the next return would not be noticed.
        estaba = esta;
      });
    });
    // Some networks let every request through but the live connection.
    const releer = (): void => {
      this.lista.recargar({ callada: true, todas: true });
      this.hilo.releer({ callada: true });
    };
    // Polls only while the channel is down and the browser reports a network.
    pollWhileShown(SIN_CANAL_S, releer, () => !this.live.conectado() && navigator.onLine);
  }

  /** What the address asks for: a contact's conversations, a stage's, the queue, or one conversation. */
  private empezar(parametro: (nombre: string) => string | null): void {
    const [contacto, etapa, conversacion] = ['contacto', 'etapa', 'conversacion'].map(parametro);
    // With none of the four parameters the filters keep their initial values. Given a contact,
    // stage or conversation, fEstado becomes null so that closed conversations are found too;
    // ?cola=1 alone leaves it as it was.
    if (contacto || etapa || conversacion || parametro('cola')) {
      this.lista.filtros.update((filtros) => ({
        ...filtros,
        fEstado: contacto || etapa || conversacion ? null : filtros.fEstado,
        fContacto: contacto || null,
        fEtapa: etapa || null,
        fSinAsignar: !!parametro('cola'),
      }));
    }
    // Comes after the filters, so that the first request already carries them.
    this.lista.recargar();
    // A stage or the queue only narrows the list and opens nothing.
    if (contacto || conversacion) this.abrirPedida(conversacion);
  }

  /** Once the list is there: the conversation that was asked for, or the contact's only one. Whoever was quicker has chosen for himself. */
  private abrirPedida(pedida: string | null | undefined): void {
    // The effect runs again whenever the list or the active conversation changes; this flag lets
    // it decide just once.
    let falta = true;
    effect(() => {
      // A failed list is enough only when an id was given, as that can be opened without its row.
      // For a contact the wait goes on until a later reading succeeds.
      const seSabe = this.lista.leida() || (!!pedida && this.lista.fallida()) || !!this.hilo.activa();
      if (!falta || !seSabe) return;
      falta = false;
      untracked(() => {
        const filas = this.lista.conversaciones();
        // The filter is looked at again because the operator may have changed it meanwhile: a
        // single row under some other filter is not what the address asked for.
        const unica = filas.length === 1 && this.lista.filtros().fContacto ? filas[0] : undefined;
        // An id missing from the loaded rows still opens, through a conversation built from the id
        // alone.
        const una = pedida ? (filas.find(({ id }) => id === pedida) ?? normalizar({ id: pedida })) : unica;
        if (una && !this.hilo.activa()) this.abrir(una);
      });
    });
  }

  protected abrir(conversacion: Conversacion): void {
    // Runs while the previous conversation is still the active one, before hilo.abrir replaces it.
    this.compositor.alAbrir(conversacion.id);
    this.hilo.abrir(conversacion);
    // In two columns the conversation is in view already, so neither scrolling nor a history entry
    // is needed. In one column, going from one conversation to another adds no second entry, and a
    // single "back" still reaches the list.
    if (window.matchMedia(UNA_COLUMNA).matches) {
      // "Back" leads from the conversation to the list.
      if (!(this.location.getState() as { hilo?: boolean } | null)?.hilo) this.location.go(this.location.path(), '', { hilo: true });
      // Waits for the next task, so that the section has been drawn with its conversation and its
      // full height before it is scrolled to.
      setTimeout(() => {
        this.columna().nativeElement.scrollIntoView({ behavior: 'smooth', block: 'start' });
      });
    }
  }
}
