import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { camposDe, mostrar, PreguntaHecha, RespuestaFormulario } from '../formulario-operacion';
import { Miniaturas } from '@shared/viewers/miniaturas';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Tablero } from '../tablero';
import { Formularios } from './formularios';

/** One answer as it was given, with its findings. */
@Component({
  selector: 'mv-respuesta-dialog',
  imports: [DIALOG, FechaPipe, Miniaturas],
  template: `
    <p-dialog
      closeAriaLabel="Cerrar"
      [(visible)]="visible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [header]="respuesta()?.formulario_nombre ?? ''"
      [style]="{ width: '640px', 'max-width': '96vw' }"
    >
      <ng-template #content>
        @if (respuesta(); as rv) {
          <p class="tabular text-sm text-surface-500 dark:text-surface-400">
            {{ rv.un_nombre }} · {{ rv.at | mvDate: 'dmy' }} · {{ rv.autor }}
          </p>
          <dl class="mt-3 divide-y divide-surface-200 dark:divide-surface-800">
            @for (campo of campos(); track $index) {
              <div class="py-2.5">
                <dt class="text-sm text-surface-500 dark:text-surface-400">{{ campo.etiqueta }}</dt>
                <dd class="wrap-anywhere whitespace-pre-line">
                  @switch (campo.tipo) {
                    @case ('foto') {
                      <mv-miniaturas [urls]="imagenes(campo)" />
                    }
                    @case ('firma') {
                      @if (imagenes(campo)[0]; as firma) {
                        <img class="mt-1 h-[70px] rounded-lg bg-white" alt="Firma" [src]="firma" />
                      }
                    }
                    @default {
                      {{ texto(campo) }}
                    }
                  }
                </dd>
              </div>
            }
          </dl>
          @if (rv.alertas?.length) {
            <section class="tile mt-3 block!">
              <h3 class="font-bold text-red-600 dark:text-red-400">Hallazgos</h3>
              @for (alerta of rv.alertas; track $index) {
                <p>{{ alerta }}</p>
              }
              @if (rv.caso_id; as caso) {
                <button type="button" class="mt-1 cursor-pointer font-medium text-primary hover:underline" (click)="verCaso(caso)">
                  Ver el caso
                </button>
              }
            </section>
          }
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RespuestaDialog {
  readonly visible = model.required<boolean>();
  readonly respuesta = input.required<RespuestaFormulario | null>();

  private readonly tablero = inject(Tablero);
  private readonly formularios = inject(Formularios);

  protected readonly campos = computed(() => {
    const respuesta = this.respuesta();
    return respuesta ? camposDe(respuesta, this.formularios.conocidos()) : [];
  });

  private valor({ clave = '' }: PreguntaHecha) {
    return this.respuesta()?.valores?.[clave];
  }

  protected texto(campo: PreguntaHecha): string {
    return mostrar(this.valor(campo));
  }

  protected imagenes(campo: PreguntaHecha): string[] {
    return [this.valor(campo)].flat().filter((url): url is string => typeof url === 'string' && url !== '');
  }

  protected verCaso(id: string): void {
    this.visible.set(false);
    this.tablero.abrirCaso(id);
  }
}
