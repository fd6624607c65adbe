/*
 * Draws a code's text as squares once and uses those squares for the screen, the printed sheet and
 * the PNG. The picture is computed from them, and both public methods do nothing until they are
 * there, so a caller may offer its buttons at once.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { from } from 'rxjs';
import type { CodigoQr } from './codigo-qr';
import { qrModules, qrPicture } from './imagen-qr';
import { imprimirQr, nombreArchivoQr } from './imprimir-qr';

/** A code as guards scan it, on the screen, on paper and as a file. */
@Component({
  selector: 'mv-qr-figura',
  template: `
    @if (picture(); as address) {
      <img alt="QR" width="320" height="320" class="mx-auto rounded-lg border border-surface-200 dark:border-surface-700" [src]="address" />
    } @else if (modules.state() === 'failed') {
      <p role="alert" class="py-10 text-center">No fue posible dibujar el código.</p>
    } @else {
      <div class="mx-auto size-[320px] max-w-full animate-pulse rounded-lg bg-surface-100 dark:bg-surface-800"></div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrFigura {
  readonly codigo = input.required<CodigoQr>();

  private readonly messages = inject(Messages);
  /**
   * Follows cipher_text, so another code with another text is drawn anew. The promise becomes an
   * observable because load hands one over.
   */
  protected readonly modules = latest({ of: () => this.codigo().cipher_text, load: (text) => from(qrModules(text)) });
  /**
   * Being computed, the canvas is painted once for each set of squares, and the download reuses
   * the address shown on screen.
   */
  protected readonly picture = computed(() => {
    const modules = this.modules.value();
    return modules ? qrPicture(modules) : '';
  });

  imprimir(): void {
    const modules = this.modules.value();
    // The sheet is drawn from the squares and not from the picture. A false answer means that no
    // window opened, and the person is told.
    if (modules && !imprimirQr(this.codigo(), modules)) {
      this.messages.warn('Bloqueado', 'El navegador bloqueó la ventana de impresión.');
    }
  }

  descargar(): void {
    const address = this.picture();
    if (!address) return;
    // The link never enters the page; a click on it is enough to start the download under the name
    // it was given.
    const link = document.createElement('a');
    link.href = address;
    link.download = nombreArchivoQr(this.codigo());
    link.click();
  }
}
