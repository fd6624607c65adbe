/*
 * Derives the state of the service window from the open conversation and a clock signal, so that
 * closing needs no event of its own. Once a conversation has a window, an effect starts the clock,
 * and one marked as closed also has the recovery rules fetched. recuperar() sends the template
 * under a lock that lives in the conversation's draft, so it holds for that conversation even
 * after another is opened. If the send fails, the lock is kept while buscarPlantilla() looks
 * whether the template is in the thread after all.
 */
import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { isSecondHalf } from '@core/forms/second-half';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AgenteBotApi } from '../agente-bot-api';
import { nombreDe } from '../conversacion';
import { diFallo } from '../fallo';
import { MensajeConversacion } from '../mensaje';
import { Borrador, Borradores } from './borrador';
import { nuevosDesde } from './hilo';
import { HiloChat } from './hilo-chat';
import { puedeRecuperar, ReglasRecuperacion, restantesDe } from './recuperacion';
import { segundosRestantes, ventanaAbierta, ventanaAplica } from './ventana';

/** The service window of the open conversation, second by second, and how a closed one is opened again. */
@Injectable()
export class VentanaChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly borradores = inject(Borradores);
  private readonly hilo = inject(HiloChat);

  /** It ticks once a conversation with a window was opened. */
  private readonly ahora = signal(Date.now());
  private segundero: ReturnType<typeof setInterval> | undefined;
  readonly aplica = computed(() => ventanaAplica(this.hilo.activa()));
  /** Nothing that is written by hand arrives. */
  readonly cerrada = computed(() => this.aplica() && !ventanaAbierta(this.hilo.activa(), this.ahora()));
  /**
   * Zero both for an expired window and for one without an expiry, so cerrada, not this, tells
   * whether it is closed.
   */
  readonly segundos = computed(() => segundosRestantes(this.hilo.activa(), this.ahora()));

  readonly reglas = signal<ReglasRecuperacion | null>(null);
  readonly recuperable = computed(() => puedeRecuperar(this.reglas()));
  /** Only what is there before it goes out tells afterwards whether it did. */
  readonly leida = this.hilo.leida;
  /**
   * Without an open conversation there is no draft, and recuperar() then does nothing.
   */
  private readonly borrador = computed(() => {
    const id = this.hilo.activaId();
    return id ? this.borradores.de(id) : null;
  });
  readonly recuperando = computed(() => !!this.borrador()?.recuperando());
  private reglasPedidas = false;

  constructor() {
    effect(() => {
      if (!this.aplica()) return;
      // Read from the stored flag and not from cerrada, which would make the clock a dependency of
      // this effect.
      const cerrada = this.hilo.activa()?.ventana?.abierta === false;
      // What is called here writes signals and starts a request; the signals it reads must not
      // make the effect run again.
      untracked(() => {
        this.vigilar();
        if (cerrada) this.pedirReglas();
      });
    });
    // The interval would otherwise go on after the service is destroyed.
    inject(DestroyRef).onDestroy(() => {
      clearInterval(this.segundero);
    });
  }

  private vigilar(): void {
    // Set at once, since the value may date from the creation of the service and the first tick is
    // a second away.
    this.ahora.set(Date.now());
    // One interval serves all conversations: ??= leaves a running one alone.
    this.segundero ??= setInterval(() => {
      this.ahora.set(Date.now());
    }, 1000);
  }

  private pedirReglas(): void {
    if (this.reglasPedidas) return;
    // Set before the answer, so conversations opened meanwhile do not ask again. It also stays set
    // after a failure: reglas is then still null and no template is offered.
    this.reglasPedidas = true;
    this.api.recuperacion().subscribe({
      next: (reglas) => {
        this.reglas.set(reglas);
      },
      error: () => undefined,
    });
  }

  /** Sends the template that WhatsApp delivers all the same. It costs money: one press, one message. */
  async recuperar(): Promise<void> {
    const activa = this.hilo.activa();
    const borrador = this.borrador();
    if (!activa || !borrador || borrador.recuperando() || !this.recuperable() || !this.leida() || isSecondHalf()) return;
    // Taken before the question and the send, as the baseline against which a template found later
    // counts as new.
    const antes = this.hilo.mensajes();
    const seguro =
      !activa.contacto?.noInteresado ||
      (await this.questions.ask({
        header: 'Pidió que no le escribieran más',
        message: [{ bold: nombreDe(activa) }, ' queda fuera de los mensajes que empieza la empresa, y este es uno de ellos.'],
        accept: 'Enviárselo de todos modos',
        reject: 'Cancelar',
        danger: true,
      }));
    // While the question was open another conversation may have been chosen; the template must not
    // go out from there.
    if (!seguro || activa.id !== this.hilo.activaId()) return;
    borrador.recuperando.set(true);
    this.api.recuperarLead(borrador.id).subscribe({
      next: (respuesta) => {
        borrador.recuperando.set(false);
        if (respuesta.categoriaCambiada) {
          const detalle = 'Se envió igual, pero pasó a otra categoría: cuesta más y afecta la calidad de la línea.';
          this.messages.warn('WhatsApp reclasificó la plantilla', detalle, { life: 10_000 });
        }
        this.messages.success('Mensaje enviado', restantesDe(respuesta));
        // The answer may come after a change of conversation; only the one it belongs to is read
        // again.
        if (this.hilo.activaId() === borrador.id) this.hilo.releer();
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        // The lock is not released here: a second press before the search ends could pay twice.
        void this.buscarPlantilla(borrador, nuevosDesde(antes));
      },
    });
  }

  /** After a failure it may be there all the same, sent from here or by a colleague. Until that is known it stays locked. */
  private async buscarPlantilla(borrador: Borrador, esNuevo: (mensaje: MensajeConversacion) => boolean): Promise<void> {
    // The first read that succeeds ends the loop, whatever it finds. Each failed one waits three
    // seconds, so five failures take at least 15 seconds before the lock is released.
    for (let intento = 0; intento < 5; intento++) {
      try {
        const mensajes = await this.hilo.ultimos(borrador.id, { deNuevo: true });
        // Being a template is not enough: one from an earlier recovery may be among the latest
        // messages.
        const salio = mensajes.some((mensaje) => mensaje.contentType === 'plantilla' && esNuevo(mensaje));
        if (salio) this.messages.info('El mensaje ya está enviado', 'Ahora hay que esperar a que la persona conteste.');
        if (this.hilo.activaId() === borrador.id) this.hilo.releer({ callada: true });
        break;
      } catch {
        await new Promise((seguir) => setTimeout(seguir, 3_000));
      }
    }
    borrador.recuperando.set(false);
  }
}
