import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { EditorSemana } from './editor-semana';
import { reparoDeSemana, resumen, Semana, semanaNegocio } from './semana';

/** The days and hours in which conversations are handed out. */
@Component({
  selector: 'mv-horario-tab',
  imports: [Button, EditorSemana, FailedPanel, Placeholder],
  template: `
    <section class="card p-5">
      @if (semana(); as actual) {
        <header class="mb-3 flex flex-wrap items-start gap-3">
          <div class="min-w-56 flex-1">
            <h2 class="text-base font-semibold text-surface-900 dark:text-surface-0">Horario de atención</h2>
            <p class="text-sm text-surface-600 dark:text-surface-400">
              Manda para el reparto automático. Fuera de horario nada se pierde: el chat espera y la IA dice a qué hora se atiende.
            </p>
          </div>
          <span class="pill"><i class="pi pi-globe mr-1 text-xs" aria-hidden="true"></i>{{ actual.timezone }}</span>
        </header>
        <p class="mb-3 rounded-lg bg-primary/10 px-4 py-2.5 font-medium" role="status">{{ resumen(actual) }}</p>
        <mv-editor-semana [semana]="actual" (semanaChange)="semana.set($event)" />
        <p-button
          class="mt-4 block"
          icon="pi pi-check"
          [label]="guardandoHorario.busy() ? 'Guardando…' : 'Guardar horario'"
          [disabled]="guardandoHorario.busy()"
          (onClick)="guardarHorario()"
        />
      } @else if (leido.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar el horario." [of]="leido" />
      } @else {
        <mv-placeholder />
      }
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HorarioTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);

  /** The business week as it is being edited; none before it was read. */
  readonly semana = signal<Semana | null>(null);
  private antes: Semana | null = null;
  protected readonly leido = latest({
    load: () => this.api.horario(),
    onAnswer: (horario) => {
      this.antes = semanaNegocio(horario);
      this.semana.set(this.antes);
    },
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  protected readonly guardandoHorario = operation();
  protected readonly resumen = resumen;

  protected guardarHorario(): void {
    const [antes, semana] = [this.antes, this.semana()];
    if (!antes || !semana) return;
    const reparo = reparoDeSemana(semana);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    // The week travels whole: days that a colleague has changed meanwhile stay.
    const envio = saveWhole({
      record: 'horario',
      read: () => this.api.horario().pipe(map(semanaNegocio)),
      before: antes,
      after: semana,
      keys: { dias: 'dia' },
      together: [['franjas', 'pausas', 'activo']],
      write: (todo) => this.api.guardarHorario(todo),
    });
    this.guardandoHorario.run(envio, {
      done: () => {
        this.antes = semana;
        this.messages.success('Horario guardado');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
