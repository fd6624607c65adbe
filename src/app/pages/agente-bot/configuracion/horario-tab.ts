/*
 * Reads the week of attention, holds it as a draft while it is edited and saves it whole. What the
 * read answers is completed by semanaDe and taken into the draft; the draft's form feeds the
 * summary and the editor, and the editor's changes come back as patches. A save goes ahead only
 * when reparoDeSemana finds nothing to object to. Until a week has been taken, the template shows
 * the failed panel or the placeholder instead of the editor.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { EditorSemana } from './editor-semana';
import { reparoDeSemana, resumen, Semana, semanaDe } from './semana';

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
        <mv-editor-semana [semana]="actual" (semanaChange)="horario.patch($event)" />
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

  /** The week travels whole: days that a colleague has changed meanwhile stay. */
  protected readonly horario = draft<Semana>({ keys: { dias: 'dia' }, together: [['franjas', 'pausas', 'activo']] });
  /** As it is being edited; none before it was read. */
  readonly semana = this.horario.form;
  readonly leido = latest({
    load: () => this.api.horario(),
    onAnswer: (horario) => {
      // Completed before it is taken, so that the editor and the summary can count on seven days
      // and a time zone even when the company has stored nothing.
      this.horario.take(semanaDe(horario));
    },
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  protected readonly guardandoHorario = operation();
  /**
   * A template reaches members of its class alone, so the imported function is passed on here.
   */
  protected readonly resumen = resumen;

  protected guardarHorario(): void {
    const semana = this.semana();
    if (!semana) return;
    // Days that are off are checked as well: a range from 18:00 to 18:00 on an inactive Wednesday
    // stops the save.
    const reparo = reparoDeSemana(semana);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const envio = this.horario.save({
      // Goes through semanaDe like the first load, so that the week read for the save has the same
      // seven days in the same order as the draft.
      read: () => this.api.horario().pipe(map(semanaDe)),
      write: (todo) => this.api.guardarHorario(todo),
    });
    this.guardandoHorario.run(envio, {
      done: () => {
        this.messages.success('Horario guardado');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
