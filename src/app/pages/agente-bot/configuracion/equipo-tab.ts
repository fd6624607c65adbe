/*
 * Lists the agents and lets each one be included in the handing out, and be given hours of their
 * own or the company's. Simple changes go straight to the API and reach the row once the server
 * has accepted them. Own hours go through HorarioAgenteDialog, which does the storing itself, so
 * the list only needs updating afterwards.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { ListFaces } from '@shared/page/list-faces';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { AgenteBotApi } from '../agente-bot-api';
import { Agente } from '../asistente';
import { diFallo } from '../fallo';
import { ValorGuardado } from '../valor-guardado';
import { CuentaAsistente } from './cuenta-asistente';
import { HorarioAgenteDialog, SemanaNegocio } from './horario-agente-dialog';

const SIN_ESTADO = { texto: 'No disponible', color: 'bg-surface-200 text-surface-700 dark:bg-surface-700 dark:text-surface-200' };
/**
 * Keyed by the `estado` an agent arrives with; a missing or unlisted one falls back to
 * `SIN_ESTADO`.
 */
const ESTADOS: Readonly<Record<string, typeof SIN_ESTADO>> = {
  en_linea: { texto: 'En línea', color: 'bg-green-100 text-green-800 dark:bg-green-400/20 dark:text-green-200' },
  disponible: { texto: 'Disponible', color: 'bg-sky-100 text-sky-800 dark:bg-sky-400/20 dark:text-sky-200' },
  fuera_de_horario: { texto: 'Fuera de horario', color: 'bg-amber-100 text-amber-900 dark:bg-amber-400/20 dark:text-amber-200' },
};

/** Who takes part when conversations are handed out, and at which hours. */
@Component({
  selector: 'mv-equipo-tab',
  imports: [FormsModule, HorarioAgenteDialog, ListFaces, ToggleSwitch, ValorGuardado],
  templateUrl: './equipo-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EquipoTab {
  /** What an agent without hours of his own starts from. */
  readonly negocio = input.required<SemanaNegocio>();

  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  protected readonly cuenta = inject(CuentaAsistente);
  /**
   * A required view query throws when read before the view exists, so it is read in an event
   * handler and not in the constructor.
   */
  protected readonly horario = viewChild.required(HorarioAgenteDialog);

  protected readonly lista = wholeList({
    key: 'userId',
    load: () => this.api.agentes(),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  readonly cuantos = this.lista.total;
  /**
   * True when some row can be named only by the end of its `userId`. Until the company is read, a
   * nameless main account counts too, because `esCuentaPrincipal` cannot recognise it yet.
   */
  protected readonly hayAnonimos = computed(() =>
    this.lista.rows().some((agente) => !agente.nombre && !this.cuenta.esCuentaPrincipal(agente)),
  );

  protected readonly estado = ({ estado }: Agente) => ESTADOS[estado ?? ''] ?? SIN_ESTADO;

  protected cambiarAtiende({ userId }: Agente, atiendePublico: boolean): void {
    this.guardarAgente(userId, { atiendePublico });
  }

  /** Hours of one's own are stored with the dialog, or not at all. */
  protected cambiarHereda(agente: Agente, hereda: boolean): void {
    // Going back to the company's hours needs no further input and is stored at once. The other
    // way merely opens the dialog, so cancelling there leaves the agent as stored.
    if (hereda) this.guardarAgente(agente.userId, { heredaHorario: true });
    else this.horario().abrirHorarioAgente(agente);
  }

  private guardarAgente(userId: string, cambio: Partial<Agente>): void {
    this.api.actualizarAgente(userId, cambio).subscribe({
      next: () => {
        // Carries the changed fields plus `userId`, the key by which the list knows the row.
        this.lista.put({ userId, ...cambio });
        this.messages.success('Guardado');
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        // Fetches the rows again, so that a switch already moved on screen can return to the
        // stored value.
        this.lista.reload();
      },
    });
  }

  protected horarioGuardado(userId: string): void {
    // Marks the row at once; the reload then brings whatever else the server changed.
    this.lista.put({ userId, heredaHorario: false });
    this.lista.reload();
  }
}
