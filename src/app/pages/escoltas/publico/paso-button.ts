/*
 * Paints a native button in one of five colour schemes. The tone given to the attribute picks a
 * string of classes, which the host binding appends to the size and shape that all tones share.
 */
import { Directive, input } from '@angular/core';

const TONES = {
  verde: 'bg-green-700 text-white hover:bg-green-800',
  ambar: 'bg-amber-400 text-amber-950 hover:bg-amber-500',
  rojo: 'bg-red-600 text-white hover:bg-red-700',
  azul: 'bg-marca text-white hover:opacity-90 dark:bg-primary-700',
  gris: 'bg-surface-200 text-surface-900 hover:bg-surface-300 dark:bg-surface-700 dark:text-surface-0 dark:hover:bg-surface-600',
} as const;

/** A large button for thumbs, which loads without the kit: `<button mvPaso="verde">Iniciar servicio</button>` */
@Directive({
  selector: 'button[mvPaso]',
  host: {
    type: 'button',
    '[class]':
      "'min-h-13 cursor-pointer rounded-xl px-4 py-3 text-base font-semibold disabled:cursor-default disabled:opacity-60 ' + tone()",
  },
})
export class PasoButton {
  readonly mvPaso = input.required<keyof typeof TONES>();
  /**
   * Reads the input at the moment the host binding calls it, so a changed tone repaints the
   * button.
   */
  protected readonly tone = (): string => TONES[this.mvPaso()];
}
