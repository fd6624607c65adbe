/*
 * Shows the result of one sending: who took the test, the score, and each question with the right
 * and the marked option. The parent sets `envioId` and `visible`; an effect waits for both and
 * then asks `resEnv` for that sending. The heading follows from the timestamps: a score once the
 * test is finished, otherwise whether it has been started.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, untracked } from '@angular/core';
import { latest } from '@core/lists/latest';
import { formatDateTimeDmy } from '@core/spreadsheets/export-workbook';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { minutosDe, ResultadoPrueba } from '../prueba';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';

/** How one person did in a test, question by question. */
@Component({
  selector: 'mv-resultado-dialog',
  imports: [DIALOG, FailedPanel, Placeholder],
  template: `
    <p-dialog
      [header]="resEnv.value()?.item?.nombre || 'Resultado'"
      [(visible)]="visible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '720px', 'max-width': '96vw' }"
      closeAriaLabel="Cerrar"
    >
      <ng-template #content>
        @if (resEnv.value(); as resultado) {
          @let envio = resultado.item;
          <p class="section-note">
            {{ envio.prueba }} · {{ envio.email }}
            @if (envio.terminado_at) {
              · terminó {{ fecha(envio.terminado_at) }} · {{ minutos(envio) }} min
            }
          </p>
          @if (envio.terminado_at) {
            <h3
              class="mb-4 text-xl font-semibold {{
                envio.aprobado ? 'text-green-700 dark:text-green-400' : 'text-red-700 dark:text-red-400'
              }}"
            >
              {{ envio.puntaje_pct }}% · {{ envio.aprobado ? 'Aprobó' : 'No aprobó' }}
            </h3>
          } @else {
            <h3 class="text-xl font-semibold">{{ envio.iniciado_at ? 'Presentando' : 'Sin abrir' }}</h3>
          }
          @for (pregunta of resultado.detalle; track $index) {
            <div class="mb-4">
              <b>{{ $index + 1 }}. {{ pregunta.texto }}</b>
              @for (opcion of pregunta.opciones; track $index) {
                <p [class]="color(pregunta, $index)">{{ $index === pregunta.marcada ? '●' : '○' }} {{ opcion }}</p>
              }
              @if (pregunta.marcada < 0) {
                <p class="text-sm text-surface-500 italic dark:text-surface-400">Sin responder</p>
              }
            </div>
          }
        } @else if (resEnv.state() === 'failed') {
          <mv-failed-panel [of]="resEnv" />
        } @else {
          <mv-placeholder [rows]="4" />
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultadoDialog {
  readonly visible = model(false);
  readonly envioId = input<string | null>(null);

  private readonly talento = inject(TalentoService);
  /**
   * `load` needs an id, so the reading waits for `ask` in the effect below. `inject` is allowed
   * here because field initializers run in the injection context.
   */
  protected readonly resEnv = latest({ wait: true, load: (id: string) => this.talento.envio(id), onError: inject(TalentoComun).err });
  protected readonly fecha = formatDateTimeDmy;
  protected readonly minutos = minutosDe;

  constructor() {
    // The id is read before the check, so both signals are tracked even while the dialog is
    // closed. Opening it again therefore asks again, also for the same id, which picks up a test
    // finished in the meantime; closing it asks for nothing.
    effect(() => {
      const id = this.envioId();
      if (!this.visible() || !id) return;
      // Keeps signals that `ask` may read from becoming triggers of this effect.
      untracked(() => {
        this.resEnv.ask(id);
      });
    });
  }

  /**
   * The right option is tested first, so it is green whether or not it was marked. With `correcta`
   * 2 and `marcada` 0, option 2 is green, option 0 red and option 1 plain. An unanswered question
   * has a negative `marcada`, which matches no position, so nothing turns red.
   */
  protected color({ correcta, marcada }: ResultadoPrueba['detalle'][number], posicion: number): string {
    if (posicion === correcta) return 'text-green-700 dark:text-green-400';
    return posicion === marcada ? 'text-red-700 dark:text-red-400' : '';
  }
}
