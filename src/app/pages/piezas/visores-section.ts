/*
 * Holds the state behind the picture viewer, the video viewer and the dialog that closes a case.
 * The three follow one pattern: a method first stores what to show and then sets the signal that
 * makes it visible. Sending the dialog is simulated with a timer and ends by turns in an error and
 * in a success.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { Messages } from '@core/messages/messages';
import { CerrarCasoDialog } from '@shared/casos/cerrar-caso-dialog';
import { ImageViewer } from '@shared/viewers/image-viewer';
import { PdfFrame } from '@shared/viewers/pdf-frame';
import { VideoThumb } from '@shared/viewers/video-thumb';
import { VideoViewer } from '@shared/viewers/video-viewer';
import { Button } from 'primeng/button';
import { foto, VIDEO } from './muestras/muestras';

/** Pictures, videos and the closing of a case, also when a file is missing or a request fails. */
@Component({
  selector: 'mv-visores-section',
  imports: [Button, CerrarCasoDialog, ImageViewer, PdfFrame, VideoThumb, VideoViewer],
  templateUrl: './visores-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VisoresSection {
  private readonly messages = inject(Messages);

  protected readonly fotos = [
    foto(1600, 1200, 'Entrada', 205),
    foto(900, 1600, 'Pasillo', 150),
    foto(2400, 800, 'Perímetro', 25),
    '/assets/no-existe.jpg',
  ];
  /**
   * Empty until verFotos fills it with the list its caller passes, which needn't be the whole of
   * fotos.
   */
  protected readonly fotosVistas = signal<readonly string[]>([]);
  protected readonly fotoInicial = signal(0);
  protected readonly marca = signal('');
  protected readonly viendoFotos = signal(false);

  /**
   * The added ?2 makes the second address differ from the first, so the list has no duplicate.
   */
  protected readonly videos = [VIDEO, `${VIDEO}?2`, '/assets/no-existe.mp4'];
  protected readonly videoInicial = signal(0);
  protected readonly viendoVideos = signal(false);

  protected readonly tipo = signal<'novedad' | 'incidencia'>('novedad');
  protected readonly cerrando = signal(false);
  protected readonly enviando = signal(false);
  /**
   * Counts over the life of the component and for both kinds of case together, so a novedad that
   * failed makes the next incidencia succeed.
   */
  private intentos = 0;

  /**
   * index and marca are written even when left out, so a mark or position from an earlier opening
   * doesn't linger.
   */
  protected verFotos(fotos: readonly string[], index = 0, marca = ''): void {
    this.fotosVistas.set(fotos);
    this.fotoInicial.set(index);
    this.marca.set(marca);
    this.viendoFotos.set(true);
  }

  protected verVideo(index: number): void {
    this.videoInicial.set(index);
    this.viendoVideos.set(true);
  }

  protected cerrarCaso(tipo: 'novedad' | 'incidencia'): void {
    this.tipo.set(tipo);
    this.cerrando.set(true);
  }

  /** Each first request fails: the dialog stays open with what was typed. */
  protected enviar(comentario: string): void {
    // Stays true for the 1200 ms of the pretended request and is cleared before the outcome is
    // decided, so failure and success both release it.
    this.enviando.set(true);
    setTimeout(() => {
      this.enviando.set(false);
      // The first try makes the counter 1, which is odd: an error is shown and cerrando stays
      // true. The second makes it 2, so the dialog closes and the comment is repeated in the
      // message.
      if (++this.intentos % 2) {
        this.messages.error('No se pudo cerrar', 'Intente de nuevo.');
        return;
      }
      this.cerrando.set(false);
      this.messages.success('Caso cerrado', comentario);
    }, 1200);
  }
}
