import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { Agente } from '../asistente';
import { diFallo } from '../fallo';
import { CuentaAsistente } from './cuenta-asistente';
import { EditorSemana } from './editor-semana';
import { clonarHorario, reparoDeSemana, resumen, Semana } from './semana';

/** Hours of an agent's own, in place of the company's. */
@Component({
  selector: 'mv-horario-agente-dialog',
  imports: [Button, DIALOG, EditorSemana, FailedPanel, Placeholder],
  template: `
    <p-dialog
      closeAriaLabel="Cerrar"
      [visible]="!!agenteHorario()"
      (visibleChange)="$event || cerrarHorarioAgente()"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [dismissableMask]="true"
      [style]="{ width: '60rem', 'max-width': '94vw' }"
    >
      <ng-template #header>
        @if (agenteHorario(); as uno) {
          <div class="flex items-center gap-3">
            <span
              class="grid size-10 shrink-0 place-items-center rounded-full bg-surface-200 font-semibold dark:bg-surface-700"
              aria-hidden="true"
              >{{ cuenta.inicialesDe(uno) }}</span
            >
            <div>
              <h2 class="text-lg font-semibold">Horario de {{ cuenta.nombreDe(uno) }}</h2>
              <p class="text-sm text-surface-600 dark:text-surface-400">Solo se le reparten conversaciones dentro de estas horas.</p>
            </div>
          </div>
        }
      </ng-template>
      <ng-template #content>
        @if (horarioAgente(); as actual) {
          <p class="mb-3 rounded-lg bg-primary/10 px-4 py-2.5 font-medium" role="status">{{ resumen(actual) }}</p>
          <mv-editor-semana [inert]="guardandoHorarioAgente.busy()" [semana]="actual" (semanaChange)="horarioAgente.set($event)" />
        } @else if (leido.state() === 'failed') {
          <mv-failed-panel text="No fue posible cargar su horario." [of]="leido" />
        } @else {
          <mv-placeholder />
        }
      </ng-template>
      <ng-template #footer>
        <p-button label="Cancelar" severity="secondary" [text]="true" (onClick)="cerrarHorarioAgente()" />
        <p-button
          icon="pi pi-check"
          [label]="guardandoHorarioAgente.busy() ? 'Guardando…' : 'Guardar su horario'"
          [disabled]="guardandoHorarioAgente.busy() || !horarioAgente()"
          (onClick)="guardarHorarioAgente()"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HorarioAgenteDialog {
  readonly negocio = input<Semana | null>(null);
  /** `userId` of the agent who has hours of his own from now on. */
  readonly guardado = output<string>();

  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  protected readonly cuenta = inject(CuentaAsistente);

  readonly agenteHorario = signal<Agente | null>(null);
  /** Nothing while it loads, and where it could not be read: somebody else's week would be stored as his. */
  protected readonly horarioAgente = signal<Semana | null>(null);
  private antes = clonarHorario(null);
  protected readonly leido = latest({
    of: () => this.agenteHorario()?.userId,
    load: (userId) => this.api.agente(userId),
    onAnswer: ({ horario }) => {
      this.antes = clonarHorario(horario ?? this.negocio());
      this.horarioAgente.set(this.antes);
    },
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  private readonly openings = new Openings();
  protected readonly guardandoHorarioAgente = operation(this.openings);
  protected readonly resumen = resumen;

  abrirHorarioAgente(agente: Agente): void {
    this.openings.next();
    this.horarioAgente.set(null);
    this.agenteHorario.set(agente);
  }

  protected cerrarHorarioAgente(): void {
    this.openings.next();
    this.agenteHorario.set(null);
    this.horarioAgente.set(null);
  }

  protected guardarHorarioAgente(): void {
    const [agente, semana] = [this.agenteHorario(), this.horarioAgente()];
    if (!agente || !semana) return;
    const reparo = reparoDeSemana(semana);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const { userId } = agente;
    const [antes, negocio] = [this.antes, this.negocio()];
    const envio = saveWhole({
      record: userId,
      read: () => this.api.agente(userId).pipe(map(({ horario }) => clonarHorario(horario ?? negocio))),
      before: antes,
      after: semana,
      keys: { dias: 'dia' },
      together: [['franjas', 'pausas', 'activo']],
      write: (horario) => this.api.actualizarAgente(userId, { heredaHorario: false, horario }),
    });
    this.guardandoHorarioAgente.run(envio, {
      done: (_, here) => {
        if (here) this.cerrarHorarioAgente();
        this.messages.success('Horario guardado', `${this.cuenta.nombreDe(agente)} atiende con su propio horario.`);
        this.guardado.emit(userId);
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
