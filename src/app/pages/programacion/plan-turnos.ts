import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { cleanErrorText, errorStatus, extractErrorDetail, friendlyHttpError } from '@core/api/http-errors';
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { latest, Latest } from '@core/lists/latest';
import { Face } from '@core/lists/list-face';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { Observable, Subject } from 'rxjs';
import { diaMes, Turno, turnoLabel } from './programacion';
import { ProgramacionService } from './programacion-service';

export type Pestana = 'cubrir' | 'mes' | 'puestos' | 'personas' | 'horario' | 'advertencias' | 'costo' | 'config';

/** What the tabs of the page have in common: the month, the gaps, and that one's change is everybody's. */
@Injectable()
export class PlanTurnos {
  private readonly programacion = inject(ProgramacionService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly puedeEditar = this.auth.hasPermission('programacion.update');
  readonly puedeConfig = this.auth.hasPermission('programacion.config');
  readonly puedeCosto = this.auth.hasPermission('programacion.costo');

  readonly tab = signal<Pestana>('cubrir');
  readonly periodo = signal(monthInColombia());
  /** The post whose month is open, in place of the overview. */
  readonly matriz = signal<string | null>(null);
  /** What the page's two dialogs show. */
  readonly puesto = signal<string | null>(null);
  readonly persona = signal<{ employee_id: string; periodo: string } | null>(null);

  readonly cat = latest({ load: this.programacion.catalogos });
  readonly opcPuestos = latest({ load: () => this.programacion.puestos({ solo: 'configurados' }) });
  readonly adv = latest({
    of: this.periodo,
    load: this.programacion.advertencias,
    onError: (error) => {
      // Elsewhere its badge just isn't there.
      if (this.tab() === 'advertencias') this.err(error);
    },
  });

  private hoy = todayInColombia();
  readonly cDesde = signal(this.hoy);
  /** The backend's, until somebody chooses another. */
  readonly cHasta = signal<string | null>(null);
  readonly cub = latest({
    load: () => {
      // Left open over midnight, the list would bring back shifts that are over.
      const hoy = todayInColombia();
      if (this.cDesde() === this.hoy && hoy > this.hoy) this.cDesde.set(hoy);
      this.hoy = hoy;
      return this.programacion.cubrir({ desde: this.cDesde(), hasta: this.cHasta() });
    },
    onAnswer: ({ hasta }) => {
      if (!this.cHasta()) this.cHasta.set(hasta);
    },
    onError: (error) => {
      this.err(error);
    },
  });

  /** The plan is another one now. */
  readonly cambios = new Subject<void>();

  /** After a write: whatever is shown is read again, and stays until then. */
  cambio(): void {
    this.opcPuestos.reload();
    this.adv.reload();
    this.cub.reload();
    this.cambios.next();
  }

  ir(tab: Pestana): void {
    this.matriz.set(null);
    this.tab.set(tab);
    if (tab === 'cubrir') this.cub.ask();
    if (tab === 'advertencias') this.adv.ask(this.periodo());
  }

  /** The monthly tabs follow by themselves. */
  mes(periodo: string): void {
    this.periodo.set(periodo);
    this.opcPuestos.reload();
    if (this.tab() === 'cubrir') this.cub.ask();
  }

  /** Whoever opens a list that couldn't be read gets another try. */
  leerLoQueFalta(): void {
    for (const list of [this.cat, this.opcPuestos]) if (list.state() === 'failed') list.retry();
  }

  abrirMatriz(un_id: string): void {
    this.ir('mes');
    this.matriz.set(un_id);
  }

  abrirPersona(employee_id: string, periodo = this.periodo()): void {
    this.persona.set({ employee_id, periodo });
  }

  ok(summary: string, detail = ''): void {
    this.messages.success(summary, detail, { life: 6000 });
  }

  /** Told wherever the person is by now: nobody may take the shift for covered. */
  sigueAbierto({ puesto, fecha, turno }: Turno, motivo: string): void {
    const cual = `${puesto}, ${diaMes(fecha)}, ${turnoLabel(turno)}`;
    this.messages.warn('El turno sigue por cubrir', `${cual}. ${motivo}`, { sticky: true });
  }

  readonly err = (error: unknown, fallback = 'No se pudo completar'): void => {
    const isOffline = errorStatus(error) === 0;
    this.messages.error('Error', isOffline ? friendlyHttpError(error) : cleanErrorText(extractErrorDetail(error, fallback)) || fallback);
  };
}

/** What a tab shows: read at each opening, and again whenever the plan has changed. Nothing is asked while `of` gives null. */
export function delPlan<Question, Answer>(
  of: () => Question | null,
  load: (question: Question) => Observable<Answer>,
): Latest<Question, Answer> & { cara: () => Face } {
  const plan = inject(PlanTurnos);
  const datos = latest<Answer, Question>({
    of,
    load,
    onError: (error) => {
      plan.err(error);
    },
  });
  plan.cambios.pipe(takeUntilDestroyed()).subscribe(datos.reload);
  return { ...datos, cara: () => caraDe(datos) };
}

/** A plan that couldn't be read again isn't the plan any more: it gives way to the failure. */
export function caraDe({ state, error }: Pick<Latest<unknown, unknown>, 'state' | 'error'>): Face {
  if (error()) return 'failed';
  return state() === 'loaded' ? 'rows' : 'loading';
}
