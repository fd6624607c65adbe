import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { pesos } from '@core/names/words';
import { StateTag } from '@shared/page/state-tag';

export interface LineaFicha {
  texto: string;
  /** Below it, smaller. */
  detalle?: string;
  /** Beside that, what one should know. */
  aviso?: string | null;
  /** At the right: an amount, or a word. */
  valor?: number | string | null;
  /** Where it leads. */
  clave?: string | null;
}

/** A section of a market card: lines with their amounts, some of which lead to another card. */
@Component({
  selector: 'mv-ficha-lista',
  imports: [StateTag],
  template: `
    @if (lineas().length || siempre()) {
      <h3 class="form-heading mt-6">{{ titulo() }}</h3>
      <ul class="divide-y divide-surface-200 dark:divide-surface-800">
        @for (linea of lineas(); track $index) {
          <li class="flex flex-wrap items-start justify-between gap-x-4 py-1.5">
            <div class="min-w-0 flex-1 basis-56">
              @if (linea.clave; as clave) {
                <button type="button" class="row-link" (click)="ver.emit(clave)">
                  {{ junto(linea.texto) }}
                </button>
              } @else {
                {{ junto(linea.texto) }}
              }
              @if (linea.detalle) {
                <div class="text-xs text-surface-500 dark:text-surface-400">
                  {{ linea.detalle }}
                  @if (linea.aviso; as label) {
                    <mv-state-tag class="ml-1" [estado]="{ label, severity: 'warn' }" />
                  }
                </div>
              }
            </div>
            <span class="tabular">{{ mostrar(linea.valor) }}</span>
          </li>
        }
      </ul>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FichaLista {
  readonly titulo = input.required<string>();
  readonly lineas = input.required<readonly LineaFicha[]>();
  /** Its title stands there also without lines. */
  readonly siempre = input(false);
  readonly ver = output<string>();

  /** How many there are doesn't begin a line of its own. */
  protected readonly junto = (texto: string): string => texto.replace(/ · (\d+)$/, '\u00a0·\u00a0$1');
  protected readonly mostrar = (valor: LineaFicha['valor']): string => (typeof valor === 'string' ? valor : pesos(valor, ''));
}
