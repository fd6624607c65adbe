/*
 * Draws a list of lines, each with an icon for its tone and, where it has them, its details as
 * pills in a box that scrolls. The count of further details stands inside that box, so it shows
 * only when there are details.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Linea } from './resultado';

/**
 * Keyed by the tones of Linea, so a new tone without an icon doesn't compile.
 */
const ICONOS: Readonly<Record<Linea['tono'], string>> = {
  hecho: 'pi-check-circle text-green-600 dark:text-green-400',
  nota: 'pi-info-circle text-surface-500 dark:text-surface-400',
  aviso: 'pi-exclamation-triangle text-amber-600 dark:text-amber-400',
  problema: 'pi-times-circle text-red-600 dark:text-red-400',
};

/** What a load did, or will do. */
@Component({
  selector: 'mv-lineas-carga',
  template: `
    <ul class="space-y-2">
      @for (linea of lineas(); track linea.texto) {
        <li class="flex gap-2.5">
          <i class="pi mt-1 {{ iconos[linea.tono] }}" aria-hidden="true"></i>
          <div class="min-w-0">
            {{ linea.texto }}
            @if (linea.detalles?.length) {
              <div class="mt-1 flex max-h-40 flex-wrap gap-1 overflow-y-auto" tabindex="0" role="group" [attr.aria-label]="linea.texto">
                @for (detalle of linea.detalles; track $index) {
                  <span class="pill">{{ detalle }}</span>
                }
                @if (linea.mas) {
                  <span class="text-xs text-surface-500 dark:text-surface-400">y {{ linea.mas }} más</span>
                }
              </div>
            }
          </div>
        </li>
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineasCarga {
  /**
   * Lines are tracked by their texto, so a text should occur once in a list; details go by
   * position and may repeat.
   */
  readonly lineas = input.required<readonly Linea[]>();
  protected readonly iconos = ICONOS;
}
