/*
 * Lets one agent's own week be edited in a dialog and stores it. Opening sets `agenteHorario`,
 * which makes `leido` fetch that agent; an effect then starts the draft from the agent's hours or,
 * if there are none, from the company's week. Saving checks the week, reads the agent again,
 * writes, and emits the `userId`. Opening and closing both advance `openings`, which the save
 * operation shares, so a late answer can be told from one for the dialog still on screen.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, output, Signal, signal, untracked } from '@angular/core';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { Latest, latest } from '@core/lists/latest';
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
import { reparoDeSemana, resumen, Semana, semanaDe } from './semana';

/**
 * What the dialog needs of the company's week: the week itself as a starting point, and the state
 * of its loading to explain why there is none.
 */
export interface SemanaNegocio {
  /** As it is being edited; none before it was read. */
  readonly semana: Signal<Semana | null>;
  /**
   * `state` picks the message in the template, and the failed panel gets the whole object to show
   * the error and offer another try.
   */
  readonly leido: Pick<Latest<unknown, unknown>, 'state' | 'error' | 'retry'>;
}

/** Hours of an agent's own, in place of the company's. */
@Component({
  selector: 'mv-horario-agente-dialog',
  imports: [Button, DIALOG, EditorSemana, FailedPanel, Placeholder],
  template: `
    <p-dialog
      closeAriaLabel="Cerrar"
      [visible]="!!agenteHorario()"
      (mvLeave)="cerrarHorarioAgente()"
      [mvUnsaved]="horario.isChanged"
      [mvBusy]="guardandoHorarioAgente.busy()"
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
        @if (horario.form(); as actual) {
          <p class="mb-3 rounded-lg bg-primary/10 px-4 py-2.5 font-medium" role="status">{{ resumen(actual) }}</p>
          <mv-editor-semana [inert]="guardandoHorarioAgente.busy()" [semana]="actual" (semanaChange)="horario.patch($event)" />
        } @else if (leido.state() === 'failed') {
          <mv-failed-panel text="No fue posible cargar su horario." [of]="leido" />
        } @else if (leido.value() && negocio().leido.state() === 'failed') {
          <mv-failed-panel text="No fue posible cargar el horario del negocio, del que parte el suyo." [of]="negocio().leido" />
        } @else {
          <mv-placeholder />
        }
      </ng-template>
      <ng-template #footer>
        <p-button
          label="Cancelar"
          severity="secondary"
          [text]="true"
          [disabled]="guardandoHorarioAgente.busy()"
          (onClick)="cerrarHorarioAgente()"
        />
        <p-button
          icon="pi pi-check"
          [label]="guardandoHorarioAgente.busy() ? 'Guardando…' : 'Guardar su horario'"
          [disabled]="guardandoHorarioAgente.busy() || !horario.form()"
          (onClick)="guardarHorarioAgente()"
        />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HorarioAgenteDialog {
  /** The company's week, from which an agent without hours of his own starts. */
  readonly negocio = input.required<SemanaNegocio>();
  /** `userId` of the agent who has hours of his own from now on. */
  readonly guardado = output<string>();

  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  protected readonly cuenta = inject(CuentaAsistente);

  /**
   * Also decides whether the dialog is visible: null means closed.
   */
  readonly agenteHorario = signal<Agente | null>(null);
  protected readonly leido = latest({
    // Without an agent there is no `userId` and so nothing to load.
    of: () => this.agenteHorario()?.userId,
    load: (userId) => this.api.agente(userId),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  /** Nothing while it loads, and where it could not be read: somebody else's week would be stored as his, or none at all. */
  protected readonly horario = draft<Semana>({ keys: { dias: 'dia' }, together: [['franjas', 'pausas', 'activo']] });
  private readonly openings = new Openings();
  protected readonly guardandoHorarioAgente = operation(this.openings);
  protected readonly resumen = resumen;

  constructor() {
    effect(() => {
      const agente = this.leido.value();
      // Stays empty while the agent is loading, and also while an agent without hours waits for
      // the company's week. In that second case the `negocio` signal has been read, so the effect
      // runs again when the week arrives.
      const semana = agente && (agente.horario ? semanaDe(agente.horario) : this.negocio().semana());
      untracked(() => {
        // Starts an empty form only, so later changes to the company's week don't overwrite what
        // was typed. Being untracked, clearing or editing the form does not itself run the effect
        // again.
        if (semana && !this.horario.form()) this.horario.start(semana);
      });
    });
  }

  abrirHorarioAgente(agente: Agente): void {
    this.openings.next();
    // Has to be emptied for the new agent, because the effect leaves a filled form alone and the
    // former agent's week would remain.
    this.horario.clear();
    this.agenteHorario.set(agente);
  }

  protected cerrarHorarioAgente(): void {
    // Advanced on closing too, so that a save still under way no longer counts as belonging to an
    // open dialog.
    this.openings.next();
    this.agenteHorario.set(null);
    this.horario.clear();
  }

  protected guardarHorarioAgente(): void {
    const [agente, semana] = [this.agenteHorario(), this.horario.form()];
    if (!agente || !semana) return;
    // A week with something wrong is refused before any request, and the dialog stays open for
    // correction. `reparo` holds the arguments of the warning.
    const reparo = reparoDeSemana(semana);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    // Taken now, since the signals may hold another agent or null by the time the answer comes.
    const { userId } = agente;
    const negocio = this.negocio().semana();
    const envio = this.horario.save({
      // Follows the same choice as the effect: an agent still without hours is read as having the
      // company's week, from which the form started. The empty week is left for when there is
      // neither.
      read: () => this.api.agente(userId).pipe(map(({ horario }) => (!horario && negocio ? negocio : semanaDe(horario ?? {})))),
      // The flag and the hours travel in one request, so the agent is not left with own hours
      // switched on but none stored.
      write: (horario) => this.api.actualizarAgente(userId, { heredaHorario: false, horario }),
    });
    this.guardandoHorarioAgente.run(envio, {
      done: (_, here) => {
        // If the dialog was closed or reopened during the save, it is left alone; the message and
        // the event still follow, because the hours were stored.
        if (here) this.cerrarHorarioAgente();
        // Uses the captured `agente`, as closing has just set the signal to null.
        this.messages.success('Horario guardado', `${this.cuenta.nombreDe(agente)} atiende con su propio horario.`);
        this.guardado.emit(userId);
      },
      // The dialog and its draft are kept, so the same week can be sent again.
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
