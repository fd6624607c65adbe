/*
 * Connects the text box, the file chooser and the emoji picker with the draft of the open
 * conversation. Text, mode and files live in that draft, so another conversation brings its own;
 * only the kind of file asked for is kept here. Enter ends in CompositorChat.enviar(), which does
 * the sending.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { Popover } from 'primeng/popover';
import { durationLabel } from '@shared/viewers/video-thumb';
import { TOPE_ADJUNTOS, topeLegible } from './adjunto';
import { AdjuntosChat } from './adjuntos-chat';
import { AdjuntosListos } from './adjuntos-listos';
import { CompositorChat } from './compositor-chat';
import { EMOJIS } from './emojis';
import { HiloChat } from './hilo-chat';
import { VentanaCerrada } from './ventana-cerrada';
import { VentanaChat } from './ventana-chat';

/** Where replies and notes are written. */
@Component({
  selector: 'mv-compositor',
  imports: [AdjuntosListos, FormsModule, Popover, VentanaCerrada],
  templateUrl: './compositor.html',
  styleUrl: './compositor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Compositor {
  protected readonly chat = inject(CompositorChat);
  protected readonly hilo = inject(HiloChat);
  protected readonly adjuntos = inject(AdjuntosChat);
  protected readonly ventana = inject(VentanaChat);
  /**
   * A required query throws when it is read before the view exists, so only event handlers read
   * it.
   */
  private readonly caja = viewChild.required<ElementRef<HTMLTextAreaElement>>('caja');

  protected readonly emojis = EMOJIS;
  protected readonly pie = `Hasta ${TOPE_ADJUNTOS} archivos, ${topeLegible} cada uno.`;
  /** Which kind of file the chooser was opened for. */
  protected readonly documento = signal(false);

  protected readonly duracionGrab = computed(() => durationLabel(this.adjuntos.voz.seconds()) || '0:00');
  /**
   * Note mode lifts cerrado(), but not a send or a recording under way.
   */
  protected readonly quieto = computed(() => this.chat.ocupado() || this.chat.cerrado());
  /**
   * The order decides: a note is possible even without a number or after the window has closed, so
   * it comes first. If both obstacles hold, the missing number is the one told.
   */
  protected readonly guia = computed(() => {
    if (this.chat.nota()) return 'Una nota para el equipo. El contacto NO la ve.';
    if (this.hilo.sinNumero()) return 'No hay a dónde enviarlo. Puedes dejar una nota interna.';
    if (this.chat.bloqueado()) return 'Se cerró la ventana de 24 horas. Puedes dejar una nota interna.';
    return 'Escribe tu respuesta…';
  });

  protected elegidos(evento: Event): void {
    const borrador = this.chat.borrador();
    if (borrador) this.adjuntos.adjuntar(borrador, chosenFiles(evento), this.documento() ? 'documento' : undefined);
    this.caja().nativeElement.focus();
  }

  /** Enter sends where the button would; together with another key it stays the field's own. */
  protected alEnter(evento: Event): void {
    // While an input method is composing, Enter confirms the word and must not send.
    const { shiftKey, ctrlKey, altKey, metaKey, isComposing } = evento as KeyboardEvent;
    if (shiftKey || ctrlKey || altKey || metaKey || isComposing) return;
    // Also when nothing can be sent, so Enter alone never adds a line.
    evento.preventDefault();
    if (this.chat.puedeEnviar() && !this.quieto()) void this.chat.enviar();
  }

  /** At the cursor, in place of what is selected. */
  protected ponerEmoji(emoji: string): void {
    const caja = this.caja().nativeElement;
    const texto = this.chat.borrador()?.texto;
    if (!texto) return;
    // Read before the update, because a new value can move the cursor.
    const [desde, hasta] = [caja.selectionStart, caja.selectionEnd];
    texto.update((antes) => antes.slice(0, desde) + emoji + antes.slice(hasta));
    // Once the field shows the new text.
    setTimeout(() => {
      caja.focus();
      // Both count UTF-16 units: 😀 has 2, so put in at 5 it leaves the cursor at 7.
      caja.setSelectionRange(desde + emoji.length, desde + emoji.length);
    });
  }
}
