import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { completedBy } from '@core/api/completed-by';
import { mayBeStored } from '@core/forms/lost-answers';
import { Messages } from '@core/messages/messages';
import { firstValueFrom, Observable } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { esNota, MensajeConversacion } from '../mensaje';
import { Adjunto } from './adjunto';
import { AdjuntosChat } from './adjuntos-chat';
import { Borrador, Borradores, Envio, sinPrincipio } from './borrador';
import { HiloChat } from './hilo-chat';
import { ListaChat } from './lista-chat';
import { MediosChat } from './medios-chat';
import { VentanaChat } from './ventana-chat';

/** What the answer leaves out of a message is known here. */
const comoSalio = ({ texto, mediaRef = '', tipo = 'texto', nota }: Envio, respuesta: unknown): MensajeConversacion =>
  completedBy<MensajeConversacion>({
    id: '',
    direccion: 'out',
    contentType: tipo,
    texto,
    mediaRef,
    createdAt: new Date().toISOString(),
    ...(nota ? { senderType: 'internal_note' } : {}),
  })(respuesta);

/** One press of the button, for the conversation in which it was pressed. */
interface Pulsacion {
  borrador: Borrador;
  /** The conversation as it was read before anything went out: should an answer get lost, it tells what has arrived. */
  antes: readonly MensajeConversacion[];
}

/** Writes and sends, each for the conversation where it was begun. */
@Injectable()
export class CompositorChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly lista = inject(ListaChat);
  private readonly hilo = inject(HiloChat);
  private readonly ventana = inject(VentanaChat);
  private readonly medios = inject(MediosChat);
  private readonly adjuntos = inject(AdjuntosChat);

  private readonly borradores = inject(Borradores);
  /** Of the open conversation. */
  readonly borrador = computed(() => {
    const id = this.hilo.activaId();
    return id ? this.borradores.de(id) : null;
  });

  readonly nota = computed(() => !!this.borrador()?.modoNota());
  readonly ocupado = computed(() => !!this.borrador()?.ocupado || this.adjuntos.grabando());
  readonly puedeEnviar = computed(() => !!this.borrador()?.texto().trim() || !!this.borrador()?.adjuntos().length);
  /** The window has closed: nothing that is written by hand arrives. */
  readonly bloqueado = computed(() => this.ventana.cerrada() && !this.nota());
  /** There is nowhere to send it to, or WhatsApp would not deliver it. */
  readonly cerrado = computed(() => (this.hilo.sinNumero() && !this.nota()) || this.bloqueado());

  constructor() {
    // Whatever the conversation shows has left the box, also when its answer got lost.
    effect(() => {
      const [borrador, mensajes] = [this.borrador(), this.hilo.mensajes()];
      if (!borrador || borrador.enviando()) return;
      untracked(() => {
        // It was told as failed.
        if (borrador.reconocer(mensajes).length) this.avisar(borrador);
      });
    });
  }

  /** Another conversation comes to the screen: what was begun there stays as it was left. */
  alAbrir(id: string): void {
    this.adjuntos.alAbrir(id);
    const borrador = this.borradores.de(id);
    if (borrador.vacio) borrador.modoNota.set(false);
  }

  /** Sends what is there at the press, whatever is written or chosen while the conversation has to be read first. */
  async enviar(): Promise<void> {
    const borrador = this.borrador();
    if (!borrador || borrador.enviando()) return;
    const [escrito, adjuntos, nota] = [borrador.texto().trim(), borrador.adjuntos(), borrador.modoNota()];
    if (!escrito && (nota || !adjuntos.length)) return;
    borrador.enviando.set(true);
    try {
      const salida = this.hilo.momento();
      const antes = await this.hilo.ultimos(borrador.id, { deNuevo: borrador.enDuda });
      const llegados = this.aclarar(borrador, antes, salida);
      // What had arrived, or was taken out meanwhile, doesn't go out.
      const resto = llegados.reduce((texto, llegado) => sinPrincipio(texto, llegado.texto ?? ''), escrito);
      const texto = borrador.texto().trim() && resto;
      const pulsacion = { borrador, antes };
      if (llegados.length && texto) this.avisar(borrador);
      else if (nota) await this.guardarNota(pulsacion, texto);
      else if (!(await this.enviarAdjuntos(pulsacion, texto, adjuntos))) await this.enviarTexto(pulsacion, texto);
    } catch (error) {
      diFallo(this.messages, error);
    } finally {
      borrador.enviando.set(false);
    }
  }

  private avisar(borrador: Borrador): void {
    // What still stands in the box may be the same, corrected.
    const queda = borrador.texto().trim() ? 'Revisa lo que queda escrito antes de enviarlo.' : '';
    this.messages.info('Lo anterior sí había llegado', queda);
  }

  /** Tries whose answers got lost: what did arrive leaves the box before anything else goes out. Nobody gets the same twice. */
  private aclarar(borrador: Borrador, mensajes: readonly MensajeConversacion[], salida: number): readonly MensajeConversacion[] {
    const llegados = borrador.reconocer(mensajes);
    borrador.salirDeDudas();
    for (const uno of llegados) this.hilo.agregar(borrador.id, uno, salida);
    const ultimo = llegados.findLast((uno) => !esNota(uno));
    if (ultimo) this.enviadoPorUltimo(borrador.id, ultimo);
    return llegados;
  }

  /** Sends it. Should the answer get lost, what was there before tells whether it has arrived. */
  private async unaVez(
    { borrador, antes }: Pulsacion,
    envio: Envio,
    peticion: Observable<Partial<MensajeConversacion>>,
  ): Promise<MensajeConversacion> {
    const salida = this.hilo.momento();
    try {
      const enviado = comoSalio(envio, await firstValueFrom(peticion));
      this.hilo.agregar(borrador.id, enviado, salida);
      if (envio.texto) borrador.quitarTexto(envio.texto);
      return enviado;
    } catch (error) {
      if (mayBeStored(error)) borrador.dudar(envio, antes);
      // A refusal, too, says that something here isn't as it looks: the window has closed, or the contact is gone.
      if (this.hilo.activaId() === borrador.id) this.hilo.releer({ callada: true });
      throw error;
    }
  }

  private async guardarNota(pulsacion: Pulsacion, texto: string): Promise<void> {
    if (!texto) return;
    await this.unaVez(pulsacion, { texto, nota: true }, this.api.nota(pulsacion.borrador.id, texto));
    this.messages.success('Nota guardada', 'El contacto no la ve.');
  }

  private async enviarTexto(pulsacion: Pulsacion, texto: string): Promise<void> {
    if (!texto) return;
    const { id } = pulsacion.borrador;
    this.enviadoPorUltimo(id, await this.unaVez(pulsacion, { texto }, this.api.enviar(id, { texto })));
  }

  /**
   * One message for each file, in order; the first one carries the text. What fails stays, with the text that it
   * carried. Answers whether there was any file left to send.
   */
  private async enviarAdjuntos(pulsacion: Pulsacion, texto: string, adjuntos: readonly Adjunto[]): Promise<boolean> {
    const { borrador } = pulsacion;
    const fallidos: string[] = [];
    let [alguno, ultimo]: [boolean, MensajeConversacion | null] = [false, null];
    for (const { id: mediaRef, tipo, nombre, urlLocal } of adjuntos) {
      const sigue = (): boolean => borrador.adjuntos().some(({ id }) => id === mediaRef);
      // Taken out before its turn.
      if (!sigue()) continue;
      const lleva = alguno ? '' : texto;
      alguno = true;
      const cuerpo = { contentType: tipo, mediaRef, ...(lleva ? { texto: lleva } : {}) };
      try {
        ultimo = await this.unaVez(pulsacion, { texto: lleva, mediaRef, tipo }, this.api.enviar(borrador.id, cuerpo));
        if (sigue()) this.medios.guardar(mediaRef, urlLocal);
        borrador.quitarAdjunto(mediaRef);
      } catch {
        fallidos.push(nombre);
      }
    }
    if (ultimo) this.enviadoPorUltimo(borrador.id, ultimo);
    if (fallidos.length) {
      const resumen = fallidos.length === 1 ? 'Un archivo no se envió' : `${fallidos.length} archivos no se enviaron`;
      this.messages.error(resumen, fallidos.join(', '), { life: 9000 });
    }
    return alguno;
  }

  private enviadoPorUltimo(id: string, ultimoMensaje: MensajeConversacion): void {
    this.lista.parchar(id, { ultimoMensaje, ultimoMensajeEn: new Date().toISOString() });
  }
}
