/*
 * Carries out the operator's actions on the open conversation. All of them end in `actuar`, which
 * lets one run at a time per conversation and patches the thread and the list once the answer is
 * in. Assigning and closing pass through `siSigue` on the way: it reads the conversation again and
 * drops the action if things have moved on. Closing and asking for the number put a question first
 * and then check that the same conversation is still open.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { isSecondHalf } from '@core/forms/second-half';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { concatMap, EMPTY, finalize, Observable } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { Conversacion, ModoConversacion, nombreDe } from '../conversacion';
import { diFallo } from '../fallo';
import { CatalogosChat } from './catalogos-chat';
import { entrantes, vistosTras } from './hilo';
import { HiloChat, Leida } from './hilo-chat';
import { ListaChat } from './lista-chat';

/** What an operator does with the open conversation: who answers it, where it stands, whether it is closed. */
@Injectable()
export class AccionesChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly lista = inject(ListaChat);
  private readonly hilo = inject(HiloChat);
  private readonly catalogos = inject(CatalogosChat);

  /** Conversations with an action under way: one at a time for each. */
  private readonly ocupadas = signal<readonly string[]>([]);
  /**
   * Looks at the open conversation alone: an action still running in another one doesn't block the
   * buttons here.
   */
  readonly guardando = computed(() => this.ocupadas().some((id) => id === this.hilo.activaId()));

  cambiarModo(modo: ModoConversacion): void {
    // Choosing the mode that is already set sends nothing and shows no message.
    if (modo === this.hilo.activa()?.modo) return;
    this.actuar(
      (id) => this.api.modo(id, modo),
      { modo },
      () => {
        if (modo === 'ia') this.messages.success('La IA vuelve a contestar', 'El asistente retoma esta conversación.');
        else this.messages.success('La atiende una persona', 'El asistente ya no responde aquí.');
      },
    );
  }

  moverEtapa(estadoId: string | null): void {
    // A cleared select gives null, and there is no request for taking a stage away, so that ends
    // here too.
    if (!estadoId || estadoId === this.hilo.activa()?.estadoId) return;
    this.actuar(
      (id) => this.api.moverEtapa(id, estadoId),
      { estadoId, etapaMovidaPor: 'humano' },
      () => {
        this.messages.success('Etapa movida', `La conversación quedó en ${this.catalogos.etapa(estadoId)?.nombre ?? 'la etapa'}.`);
      },
    );
  }

  /** Without an agent, the conversation goes back to the queue. Nobody is told live who has it: that is read first. */
  asignar(userId: string | null): void {
    // The holder on screen at the moment of the click. It has to be kept now, because the fresh
    // read also updates what the thread shows, and comparing afterwards would find no difference.
    const [activa, antes] = [this.hilo.activa(), this.hilo.activa()?.asignadoA];
    if (!activa) return;
    const nombre = (id: string): string => this.catalogos.opcionesAgente().find(({ value }) => value === id)?.label ?? 'otra persona';
    // Goes on unasked if the read finds no holder, the one already on screen, or the one being
    // chosen. Shown free, read as u1 and wanted for u2, it asks; shown as u1 and read as u1, it
    // doesn't, since the operator knew whom it was taken from.
    const seguro = async ({ conversacion: { asignadoA } }: Leida): Promise<boolean> =>
      !asignadoA ||
      [antes, userId].includes(asignadoA) ||
      this.questions.ask({
        header: 'Ya la atiende otra persona',
        message: [
          'La conversación con ',
          { bold: nombreDe(activa) },
          ' la tomó hace poco ',
          { bold: nombre(asignadoA) },
          userId ? `. ¿Asignársela de todos modos a ${nombre(userId)}?` : '. ¿Devolverla de todos modos a la cola?',
        ],
        accept: userId ? 'Sí, asignarla' : 'Sí, liberarla',
        reject: 'Cancelar',
      });
    this.actuar(
      (id) => this.siSigue(activa, seguro, userId ? this.api.asignar(id, userId) : this.api.liberar(id)),
      { asignadoA: userId },
      () => {
        // The name is looked up after the answer; `||` also replaces an empty name, not just a
        // missing one.
        const agente = this.catalogos.agentes().find((uno) => uno.userId === userId);
        if (userId) this.messages.success('Asignada', `Ahora la atiende ${agente?.nombre || 'el agente'}.`);
        else this.messages.success('Liberada', 'La conversación vuelve a la cola.');
      },
    );
  }

  async cerrar(): Promise<void> {
    // Both are taken before the question. Messages that arrive while it is open must count as new,
    // so reading them afterwards would defeat the check below.
    const [activa, antes] = [this.hilo.activa(), this.hilo.mensajes()];
    const seguro = await this.questions.ask({
      header: 'Cerrar la conversación',
      message: 'Se marca como cerrada y el embudo la mueve a su etapa de cierre. Se puede reabrir cuando quieras.',
      accept: 'Sí, cerrar',
      reject: 'Cancelar',
      danger: true,
    });
    // The operator may have moved to another conversation meanwhile, and `actuar` works on
    // whichever is open, so without this test the wrong one would be closed.
    if (!activa || !seguro || activa.id !== this.hilo.activaId()) return;
    // What the contact has written behind the question would be closed away, read by nobody.
    const nadaNuevo = ({ recibidos }: Leida): boolean => {
      const conocidos = vistosTras(new Set(antes.map(({ id }) => id)), antes, recibidos);
      // Just the messages picked by `entrantes` have to be known. With m1 on screen and a read
      // that brings m1 and m2 from the contact, m2 is unknown: the operator is warned and nothing
      // is closed.
      if (entrantes(recibidos).every(({ id }) => conocidos.has(id))) return true;
      this.messages.warn('No se cerró', `${nombreDe(activa)} acaba de escribir. Lee su mensaje antes de cerrar.`);
      return false;
    };
    this.actuar(
      (id) => this.siSigue(activa, nadaNuevo, this.api.cerrar(id)),
      { status: 'cerrada' },
      () => {
        this.messages.success('Conversación cerrada');
      },
    );
  }

  reabrir(): void {
    this.actuar(
      (id) => this.api.reabrir(id),
      { status: 'abierta' },
      () => {
        this.messages.success('Conversación reabierta');
      },
    );
  }

  async pedirNumero(): Promise<void> {
    // Kept to be compared after the question, so that a yes meant for one contact isn't applied to
    // another.
    const id = this.hilo.activaId();
    const seguro = await this.questions.ask({
      header: 'Pedirle su número',
      message:
        'Le llega un mensaje con el botón de WhatsApp «Compartir info. de contacto». Si toca ahí, su número queda guardado en la ficha. Si no lo toca no llega ningún aviso, así que no te quedes esperando respuesta.',
      accept: 'Pedírselo',
      reject: 'Cancelar',
    });
    if (!seguro || id !== this.hilo.activaId()) return;
    // Taken before the request leaves, and handed to `agregar` along with the answer, which
    // arrives later.
    const salida = this.hilo.momento();
    this.actuar(
      (una) => this.api.pedirNumero(una),
      {},
      (mensaje, una) => {
        // Uses the id that `actuar` passes in, not the open one: the operator may have switched
        // before the answer came.
        this.hilo.agregar(una, mensaje, salida);
        this.messages.success('Se lo pedimos', 'Si acepta, su número aparece en la ficha.');
      },
    );
  }

  /** Reads how the conversation stands by now, and goes on only where that is still what the action was meant for. */
  private siSigue<Respuesta>(
    activa: Conversacion,
    sigue: (leida: Leida) => boolean | Promise<boolean>,
    accion: Observable<Respuesta>,
  ): Observable<Respuesta> {
    // The check may answer at once or through a promise, such as a question; the async function
    // covers both. A no ends in `EMPTY`, which completes without a value: `actuar` then patches
    // nothing and reports no success, but still releases the conversation. Callers build `accion`
    // beforehand, so it has to be an Observable that sends nothing until it is subscribed to here.
    return this.hilo.lee(activa).pipe(
      concatMap(async (leida) => sigue(leida)),
      concatMap((si) => (si ? accion : EMPTY)),
    );
  }

  /** One action for the open conversation: what it changes shows after the answer, here and in the list. */
  private actuar<Respuesta>(
    peticion: (id: string) => Observable<Respuesta>,
    cambia: Partial<Conversacion>,
    hecho: (respuesta: Respuesta, id: string) => void,
  ): void {
    // Fixed for the whole action, so a late answer patches the conversation it was meant for even
    // if another is open by then.
    const id = this.hilo.activaId();
    // By then the same button says the opposite.
    if (!id || this.guardando() || isSecondHalf()) return;
    const libera = (): void => {
      this.ocupadas.update((ids) => ids.filter((otra) => otra !== id));
    };
    // Marked before the request starts and released by `finalize`, which runs after an answer, an
    // error or an empty end alike. Without that release the conversation would refuse further
    // actions.
    this.ocupadas.update((ids) => [...ids, id]);
    peticion(id)
      .pipe(finalize(libera))
      .subscribe({
        next: (respuesta) => {
          // Both copies are patched before `hecho` runs, so its message describes what is already
          // on screen.
          this.hilo.parchar(id, cambia);
          this.lista.parchar(id, cambia);
          hecho(respuesta, id);
        },
        error: (error: unknown) => {
          diFallo(this.messages, error);
          // It may have been done all the same, or else something here isn't as it looks.
          if (id === this.hilo.activaId()) this.hilo.releer({ callada: true });
        },
      });
  }
}
