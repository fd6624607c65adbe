/*
 * Turns picked files and recorded voice notes into uploaded attachments of one conversation's
 * draft. Both routes end in subir, which checks the file, sends it as base64 and appends the
 * returned reference with a local preview URL to the draft. The caller hands in the draft and it
 * is held through every await, so a result lands where it was begun even if another conversation
 * is open by then. One recorder serves all conversations, and grabandoEn remembers whose recording
 * it holds.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { NoMicrophone, voiceRecorder } from '@core/files/voice-recorder';
import { isSecondHalf } from '@core/forms/second-half';
import { Messages } from '@core/messages/messages';
import { firstValueFrom } from 'rxjs';
import { aBase64 } from '../a-base64';
import { AgenteBotApi } from '../agente-bot-api';
import { motivoDe } from '../fallo';
import { Adjunto, mimeDe, planPermite, reparoDe, tipoDeMedio, TOPE_ADJUNTOS } from './adjunto';
import { Borrador } from './borrador';
import { CatalogosChat } from './catalogos-chat';
import { HiloChat } from './hilo-chat';

/** In seconds: a longer note would be too large to be sent, and lost. */
const NOTA_MAS_LARGA = 14 * 60;

/** Uploads what a reply will carry: files, and voice notes that are recorded here. Each waits where it was begun. */
@Injectable()
export class AdjuntosChat {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly catalogos = inject(CatalogosChat);
  private readonly activaId = inject(HiloChat).activaId;

  readonly voz = voiceRecorder({ bits: 32_000, longest: NOTA_MAS_LARGA });
  private readonly grabandoEn = signal<string | null>(null);
  /**
   * False while the recorder runs for a conversation other than the one on the screen.
   */
  readonly grabando = computed(() => this.voz.recording() && this.grabandoEn() === this.activaId());

  permite(tipo: string): boolean {
    return planPermite(this.catalogos.tiposPermitidos(), tipo);
  }

  adjuntar(borrador: Borrador, archivos: readonly File[], como?: 'documento'): void {
    if (!archivos.length) return;
    // With two places left and five files picked, caben is 2: a warning appears and the first two
    // files go up.
    const caben = TOPE_ADJUNTOS - borrador.adjuntos().length;
    if (caben <= 0) {
      this.messages.warn(`Ya tienes ${TOPE_ADJUNTOS}`, 'Manda estos y sigues con los demás.');
      return;
    }
    if (archivos.length > caben) {
      this.messages.warn(`Se pueden mandar ${TOPE_ADJUNTOS} a la vez`, `Se adjuntan ${caben} y el resto queda fuera.`);
    }
    // Uploads run side by side, so attachments line up in the order in which they finish. Nobody
    // awaits them, which is why subir reports its own read and upload failures.
    for (const archivo of archivos.slice(0, caben)) void this.subir(borrador, archivo, como ?? tipoDeMedio(archivo));
  }

  /**
   * The draft only drops the entry; the object URL made in subir has to be released here, or the
   * browser keeps the file in memory.
   */
  quitar(borrador: Borrador, adjuntos: readonly Adjunto[]): void {
    for (const { id, urlLocal } of adjuntos) {
      borrador.quitarAdjunto(id);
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
    // A counter and not a flag, since several files may be under way: with three begun and one
    // finished it stands at 2, and the draft is still busy. The refusal above returns before this
    // step, so it needs no decrement.
    borrador.subiendoCuantos.update((cuantos) => cuantos + 1);
    try {
      const contenidoBase64 = await aBase64(archivo, 'No se pudo leer el archivo.');
      const mimetype = mimeDe(archivo) || 'application/octet-stream';
      const subido = await firstValueFrom(this.api.subirMedia({ contenidoBase64, filename: archivo.name, mimetype, tipo }));
      // This reference becomes the attachment's id. Borrador.reconocer later removes attachments
      // by a message's mediaRef, so the two must be the same value.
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

  async grabar(borrador: Borrador): Promise<void> {
    // "Enviar" stood where the microphone is now.
    if (borrador.ocupado || this.voz.recording() || isSecondHalf()) return;
    if (!('mediaDevices' in navigator) || typeof MediaRecorder === 'undefined') {
      this.messages.warn('No se puede grabar aquí', 'Este navegador no permite grabar audio.');
      return;
    }
    // Set before the await, because alAbrir may run while record() is still pending and has to
    // know whose recording that is.
    this.grabandoEn.set(borrador.id);
    try {
      const grabacion = await this.voz.record();
      // No recording, or one of zero bytes, ends here without an upload or a message.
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

  /** Another conversation comes to the screen: a recording ends with what was said so far, and waits where it began. */
  alAbrir(id: string): void {
    // Opening the same conversation again leaves its recording running.
    if (id === this.grabandoEn()) return;
    // Stopping lets the pending record() in grabar deliver its sound, which then goes to the draft
    // that grabar was given.
    if (this.voz.recording()) this.voz.stop();
    else this.voz.cancel();
  }
}
