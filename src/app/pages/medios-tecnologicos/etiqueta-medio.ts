/*
 * Draws a small pill around the content it is given, coloured by a single class. Each colour rule
 * sets only three custom properties, which the base rule and the dark theme then use; a class
 * without a rule keeps the grey ones.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ClaseEstado, Semaforo } from './medio-tecnologico';

/** A state of this register, or the days until a maintenance, in the colour that tells how it stands. */
@Component({
  selector: 'mv-etiqueta-medio',
  template: `<span class="{{ clase().startsWith('est-') ? '' : 'venc-chip ' }}{{ clase() }}"><ng-content /></span>`,
  styles: `
    span {
      --tinta: #475569;
      --clara: #cbd5e1;
      --fondo: #94a3b8;
      display: inline-block;
      border-radius: 9999px;
      padding: 0.15rem 0.6rem;
      background: color-mix(in srgb, var(--fondo), transparent 86%);
      color: var(--tinta);
      font-size: 0.7rem;
      font-weight: 600;
      white-space: nowrap;

      @media (width < 40rem) {
        white-space: normal;
      }
    }

    [class^='est-'] {
      letter-spacing: 0.02em;
      text-transform: uppercase;
    }

    .est-ok,
    .venc-chip.ok {
      --tinta: #047857;
      --clara: #6ee7b7;
      --fondo: #10b981;
    }

    .est-warn,
    .venc-chip.warn {
      --tinta: #b45309;
      --clara: #fcd34d;
      --fondo: #f59e0b;
    }

    .est-bad,
    .venc-chip.crit {
      --tinta: #b71c2a;
      --clara: #fca5a5;
      --fondo: #e63946;
    }

    .est-info {
      --tinta: #4338ca;
      --clara: #a5b4fc;
      --fondo: #6366f1;
    }

    :host-context(.app-dark) span {
      color: var(--clara);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EtiquetaMedio {
  /**
   * A state such as 'est-ok' becomes the whole class, because the selector for capitals needs the
   * attribute to begin with 'est-'. A level such as 'ok' becomes "venc-chip ok".
   */
  readonly clase = input.required<ClaseEstado | Semaforo>();
}
