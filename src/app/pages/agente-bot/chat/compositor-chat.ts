import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { completedBy } from '@core/api/completed-by';
import { NoMicrophone, voiceRecorder } from '@core/files/voice-recorder';
import { Messages } from '@core/messages/messages';
import { firstValueFrom, Observable } from 'rxjs';
import { aBase64 } from '../a-base64';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { diFallo, motivoDe, sinRespuesta } from '../fallo';
import { esNota, MensajeConversacion } from '../mensaje';
import { Adjunto, mimeDe, planPermite, reparoDe, tipoDeMedio, TOPE_ADJUNTOS } from './adjunto';
import { Borrador, Borradores, Envio } from './borrador';
import { CatalogosChat } from './catalogos-chat';
import { HiloChat } from './hilo-chat';
import { ListaChat } from './lista-chat';
import { MediosChat } from './medios-chat';
import { puedeRecuperar, restantesDe } from './recuperacion';
import { VentanaChat } from './ventana-chat';

/** In seconds: a longer note would be too large to be sent, and lost. */
const NOTA_MAS_LARGA = 14 * 60;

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

/** Writes, attaches, records and sends, each for the conversation where it was begun. */
@Injectable()
export class CompositorChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly lista = inject(ListaChat);
  private readonly hilo = inject(HiloChat);
  private readonly ventana = inject(VentanaChat);
  private readonly medios = inject(MediosChat);
  private readonly catalogos = inject(CatalogosChat);

  private readonly borradores = inject(Borradores);
  /** Of the open conversation. */
  readonly borrador = computed(() => {
    const id = this.hilo.activaId();
    return id ? this.borradores.de(id) : null;
  });

  readonly voz = voiceRecorder({ bits: 32_000, longest: NOTA_MAS_LARGA });
  private readonly grabandoEn = signal<string | null>(null);
  readonly grabando = computed(() => this.voz.recording() && this.grabandoEn() === this.hilo.activaId());

  readonly nota = computed(() => !!this.borrador()?.modoNota());
  readonly ocupado = computed(() => !!this.borrador()?.enviando() || !!this.borrador()?.subiendoCuantos() || this.grabando());
  readonly puedeEnviar = computed(() => !!this.borrador()?.texto().trim() || !!this.borrador()?.adjuntos().length);
  /** The window has closed: nothing that is written by hand arrives. */
  readonly ventanaCerrada = computed(() => this.ventana.aplica() && !this.ventana.abierta());
  readonly bloqueado = computed(() => this.ventanaCerrada() && !this.nota());
  /** There is nowhere to send it to, or WhatsApp would not deliver it. */
  readonly cerrado = computed(() => (this.hilo.sinNumero() && !this.nota()) || this.bloqueado());
  readonly recuperable = computed(() => puedeRecuperar(this.ventana.reglas()));

  constructor() {
    // Whatever the conversation shows has left the box, also when its answer got lost.
    effect(() => {
      const [borrador, mensajes] = [this.borrador(), this.hilo.mensajes()];
      if (borrador && !borrador.enviando()) untracked(() => borrador.reconocer(mensajes));
    });
  }

  permite(tipo: string): boolean {
    return planPermite(this.catalogos.tiposPermitidos(), tipo);
  }

  /** Another conversation comes to the screen: a recording ends with what was said so far, and waits where it began. */
  alAbrir(id: string): void {
    if (id !== this.grabandoEn()) {
      if (this.voz.recording()) this.voz.stop();
      else this.voz.cancel();
    }
    const borrador = this.borradores.de(id);
    if (borrador.vacio) borrador.modoNota.set(false);
  }

  /* Sending */

  async enviar(): Promise<void> {
    const borrador = this.borrador();
    if (!borrador || borrador.enviando()) return;
    borrador.enviando.set(true);
    try {
      const llego = borrador.enDuda && (await this.aclarar(borrador));
      const texto = borrador.texto().trim();
      const adjuntos = borrador.adjuntos();
      if (!texto && (!adjuntos.length || borrador.modoNota())) return;
      if (llego && texto) this.messages.info('Lo anterior sí había llegado', 'Revisa lo que queda escrito antes de enviarlo.');
      else if (borrador.modoNota()) await this.guardarNota(borrador, texto);
      else if (adjuntos.length) await this.enviarAdjuntos(borrador, texto, adjuntos);
      else await this.enviarTexto(borrador, texto);
    } catch (error) {
      diFallo(this.messages, error);
    } finally {
      borrador.enviando.set(false);
    }
  }

  /** Tries whose answers got lost: what did arrive leaves the box before anything else goes out. Nobody gets the same twice. */
  private async aclarar(borrador: Borrador): Promise<boolean> {
    const salida = this.hilo.salida();
    const llegados = borrador.reconocer(await this.leer(borrador.id));
    borrador.salirDeDudas();
    for (const uno of llegados) this.hilo.agregar(borrador.id, uno, salida);
    const ultimo = llegados.findLast((uno) => !esNota(uno));
    if (ultimo) this.enviadoPorUltimo(borrador.id, ultimo);
    return llegados.length > 0;
  }

  private async leer(id: string): Promise<readonly MensajeConversacion[]> {
    return itemsDe(await firstValueFrom(this.api.mensajes(id, { limit: 30 })));
  }

  /** Sends it. Should the answer get lost, what was there before tells whether it has arrived. */
  private async unaVez(
    borrador: Borrador,
    envio: Envio,
    peticion: () => Observable<Partial<MensajeConversacion>>,
  ): Promise<MensajeConversacion> {
    const aqui = this.hilo.activaId() === borrador.id && !this.hilo.cargandoHilo() && !this.hilo.fallido();
    const antes = aqui ? this.hilo.mensajes() : await this.leer(borrador.id);
    try {
      return comoSalio(envio, await firstValueFrom(peticion()));
    } catch (error) {
      if (sinRespuesta(error)) {
        borrador.dudar(envio, antes);
        if (this.hilo.activaId() === borrador.id) this.hilo.releer({ callada: true });
      }
      throw error;
    }
  }

  private async guardarNota(borrador: Borrador, texto: string): Promise<void> {
    const salida = this.hilo.salida();
    const nota = await this.unaVez(borrador, { texto, nota: true }, () => this.api.nota(borrador.id, texto));
    this.hilo.agregar(borrador.id, nota, salida);
    borrador.quitarTexto(texto);
    this.messages.success('Nota guardada', 'El contacto no la ve.');
  }

  private async enviarTexto(borrador: Borrador, texto: string): Promise<void> {
    const salida = this.hilo.salida();
    const enviado = await this.unaVez(borrador, { texto }, () => this.api.enviar(borrador.id, { texto }));
    this.hilo.agregar(borrador.id, enviado, salida);
    borrador.quitarTexto(texto);
    this.enviadoPorUltimo(borrador.id, enviado);
  }

  /** One message for each file, in order; the first one carries the text. What fails stays, with the text that it carried. */
  private async enviarAdjuntos(borrador: Borrador, texto: string, adjuntos: readonly Adjunto[]): Promise<void> {
    const { id } = borrador;
    const fallidos: string[] = [];
    let ultimo: MensajeConversacion | undefined;
    for (const [place, adjunto] of adjuntos.entries()) {
      const lleva = place === 0 ? texto : '';
      const salida = this.hilo.salida();
      try {
        const cuerpo = { contentType: adjunto.tipo, mediaRef: adjunto.id, ...(lleva ? { texto: lleva } : {}) };
        ultimo = await this.unaVez(borrador, { texto: lleva, mediaRef: adjunto.id, tipo: adjunto.tipo }, () => this.api.enviar(id, cuerpo));
        this.medios.guardar(adjunto.id, adjunto.urlLocal);
        this.hilo.agregar(id, ultimo, salida);
        borrador.quitarAdjunto(adjunto.id);
        if (lleva) borrador.quitarTexto(lleva);
      } catch {
        fallidos.push(adjunto.nombre);
      }
    }
    if (ultimo) this.enviadoPorUltimo(id, ultimo);
    if (fallidos.length) {
      const resumen = fallidos.length === 1 ? 'Un archivo no se envió' : `${fallidos.length} archivos no se enviaron`;
      this.messages.error(resumen, fallidos.join(', '), { life: 9000 });
    }
  }

  private enviadoPorUltimo(id: string, ultimoMensaje: MensajeConversacion): void {
    this.lista.parchar(id, { ultimoMensaje, ultimoMensajeEn: new Date().toISOString() });
  }

  /* Files */

  adjuntar(archivos: readonly File[], como?: 'documento'): void {
    const borrador = this.borrador();
    if (!borrador || !archivos.length) return;
    const caben = TOPE_ADJUNTOS - borrador.adjuntos().length;
    if (caben <= 0) {
      this.messages.warn(`Ya tienes ${TOPE_ADJUNTOS}`, 'Manda estos y sigues con los demás.');
      return;
    }
    if (archivos.length > caben) {
      this.messages.warn(`Se pueden mandar ${TOPE_ADJUNTOS} a la vez`, `Se adjuntan ${caben} y el resto queda fuera.`);
    }
    for (const archivo of archivos.slice(0, caben)) void this.subir(borrador, archivo, como ?? tipoDeMedio(archivo));
  }

  quitar(adjuntos: readonly Adjunto[]): void {
    for (const { id, urlLocal } of adjuntos) {
      this.borrador()?.quitarAdjunto(id);
      URL.revokeObjectURL(urlLocal);
    }
  }

  private async subir(borrador: Borrador, archivo: File, tipo: string): Promise<void> {
    const reparo = reparoDe(archivo, tipo, this.catalogos.tiposPermitidos());
    if (reparo) {
      const [resumen, detalle, life] = reparo;
      this.messages.warn(resumen, detalle, life ? { life } : {});
      return;
    }
    borrador.subiendoCuantos.update((cuantos) => cuantos + 1);
    try {
      const contenidoBase64 = await aBase64(archivo, 'No se pudo leer el archivo.');
      const mimetype = mimeDe(archivo) || 'application/octet-stream';
      const subido = await firstValueFrom(this.api.subirMedia({ contenidoBase64, filename: archivo.name, mimetype, tipo }));
      const id = subido.mediaRef || subido.id;
      if (!id) throw new Error('El archivo se subió pero no llegó su referencia.');
      const urlLocal = URL.createObjectURL(archivo);
      borrador.adjuntos.update((adjuntos) => [...adjuntos, { id, tipo, nombre: archivo.name, urlLocal }]);
    } catch (error) {
      const motivo = motivoDe(error, 'Revisa el tamaño o el formato.');
      this.messages.error(`No se pudo subir ${archivo.name || 'el archivo'}`, motivo, { life: 8000 });
    } finally {
      borrador.subiendoCuantos.update((cuantos) => Math.max(0, cuantos - 1));
    }
  }

  /* Voice notes */

  async grabar(): Promise<void> {
    const borrador = this.borrador();
    if (!borrador || this.ocupado() || this.voz.recording()) return;
    if (!('mediaDevices' in navigator) || typeof MediaRecorder === 'undefined') {
      this.messages.warn('No se puede grabar aquí', 'Este navegador no permite grabar audio.');
      return;
    }
    this.grabandoEn.set(borrador.id);
    try {
      const grabacion = await this.voz.record();
      if (!grabacion?.sound.size) return;
      const archivo = new File([grabacion.sound], `nota-de-voz-${Date.now()}.webm`, { type: grabacion.sound.type || 'audio/webm' });
      await this.subir(borrador, archivo, 'voz');
    } catch (error) {
      if (error instanceof NoMicrophone) {
        this.messages.warn('Falta el permiso del micrófono', 'Habilítalo en el navegador para grabar notas de voz.');
      } else {
        this.messages.warn('No se puede grabar aquí', 'Este navegador no permite grabar audio.');
      }
    }
  }

  /* A closed window */

  /** Sends the template that WhatsApp delivers all the same. It costs money: one press, one message. */
  recuperar(): void {
    const borrador = this.borrador();
    if (!borrador || borrador.recuperando() || !this.recuperable()) return;
    borrador.recuperando.set(true);
    const antes = this.hilo.mensajes();
    this.api.recuperarLead(borrador.id).subscribe({
      next: (respuesta) => {
        borrador.recuperando.set(false);
        if (respuesta.categoriaCambiada) {
          const detalle = 'Se envió igual, pero pasó a otra categoría: cuesta más y afecta la calidad de la línea.';
          this.messages.warn('WhatsApp reclasificó la plantilla', detalle, { life: 10_000 });
        }
        this.messages.success('Mensaje enviado', restantesDe(respuesta));
        if (this.hilo.activaId() === borrador.id) this.hilo.releer();
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        void this.buscarPlantilla(borrador, antes);
      },
    });
  }

  /** After a failure it may be there all the same, sent from here or by a colleague. Until that is known it stays locked. */
  private async buscarPlantilla(borrador: Borrador, antes: readonly MensajeConversacion[]): Promise<void> {
    for (let intento = 0; intento < 5; intento++) {
      try {
        const mensajes = await this.leer(borrador.id);
        const salio = mensajes.some(({ id, contentType }) => contentType === 'plantilla' && !antes.some((otro) => otro.id === id));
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
