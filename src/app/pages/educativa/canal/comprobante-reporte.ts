/*
 * Shows the code and key that come back once a report is taken, and lets the person copy them. The
 * receipt arrives as an input; hayDatos decides whether the template offers the two values with
 * the copy button, or just says that the report was registered. The heading takes the focus after
 * the first render, and the outcome of copying is told through Messages.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, ElementRef, inject, input, viewChild } from '@angular/core';
import { copyText } from '@core/files/copy-text';
import { Messages } from '@core/messages/messages';
import type { Comprobante } from './canal-publico';

/** What whoever reported takes along: shown this once, and asked for nowhere else. */
@Component({
  selector: 'mv-comprobante-reporte',
  template: `
    <section class="card grid justify-items-center gap-4 p-6 text-center">
      <i class="pi pi-check-circle text-4xl text-green-600 dark:text-green-400" aria-hidden="true"></i>
      <div>
        <h2 #titulo tabindex="-1" class="text-lg font-semibold outline-none">Recibimos tu reporte</h2>
        @if (hayDatos()) {
          <p class="mt-1 text-surface-600 dark:text-surface-300">
            Guarda estos dos datos. Son la única forma de consultar en qué va tu reporte, y no se pueden recuperar después.
          </p>
        } @else {
          <p class="mt-1 text-surface-600 dark:text-surface-300">
            Ya quedó registrado: no hace falta que lo envíes otra vez. Los datos para consultarlo no llegaron hasta aquí.
          </p>
        }
      </div>
      @if (hayDatos()) {
        <dl class="grid w-full gap-3 rounded-xl bg-[#0f2a5c] px-5 py-4 text-white">
          <div>
            <dt class="text-sm text-white/80">Código</dt>
            <dd class="font-mono text-2xl font-semibold tracking-wider">{{ comprobante().codigo }}</dd>
          </div>
          <div>
            <dt class="text-sm text-white/80">Clave</dt>
            <dd class="font-mono text-2xl font-semibold tracking-wider">{{ comprobante().clave }}</dd>
          </div>
        </dl>
        <button
          type="button"
          class="h-11 w-full cursor-pointer rounded-lg border border-surface-300 font-semibold hover:border-surface-400 dark:border-surface-600"
          (click)="copiar()"
        >
          <i class="pi pi-copy mr-2 text-sm" aria-hidden="true"></i>Copiar código y clave
        </button>
      }
      <p class="text-sm text-surface-600 dark:text-surface-300">
        Si el hecho está ocurriendo ahora y hay riesgo para alguien, no esperes la respuesta de este canal: llama al 123.
      </p>
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComprobanteReporte {
  /**
   * CanalPublicoService turns absent values into empty strings, so either may be empty here but
   * not undefined.
   */
  readonly comprobante = input.required<Comprobante>();
  /** There is something to take along. */
  protected readonly hayDatos = computed(() => !!this.comprobante().codigo || !!this.comprobante().clave);

  private readonly messages = inject(Messages);
  private readonly titulo = viewChild.required<ElementRef<HTMLElement>>('titulo');

  constructor() {
    // In the constructor the heading isn't drawn yet, and reading the required query would throw.
    // Its tabindex of -1 lets code focus it without adding a stop for the Tab key.
    afterNextRender(() => {
      this.titulo().nativeElement.focus();
    });
  }

  /**
   * Puts both on one line, such as 'Código: RC-AB · Clave: XYZ'. When copyText reports no success
   * the person is asked to write them down, which works because the values stay on the screen.
   */
  protected async copiar(): Promise<void> {
    const { codigo, clave } = this.comprobante();
    if (await copyText(`Código: ${codigo} · Clave: ${clave}`)) this.messages.success('Copiado', 'Guárdalo en un lugar seguro.');
    else this.messages.warn('No se pudo copiar', 'Anota el código y la clave.');
  }
}
