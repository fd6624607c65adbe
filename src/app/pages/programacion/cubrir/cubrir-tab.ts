/*
 * Lists the open shifts of the plan and assigns somebody to one of them at a time. An assignment
 * goes straight to the backend unless it would follow a night shift: then a dialog asks for the
 * reason first, and `confirmarReves` sends it. The backend can demand the same by its answer.
 * Success reloads the shared list, and `ocupado` holds back further presses until the new one has
 * settled.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, effect, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, extractErrorDetail } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { firstRows } from '@core/lists/first-rows';
import { GoneOn } from '@core/lists/gone-on';
import { DaysBetween } from '@shared/fields/days-between';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { ListFaces } from '@shared/page/list-faces';
import { NearEnd } from '@shared/page/near-end';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { caraDe, PlanTurnos } from '../plan-turnos';
import { ProgramacionService } from '../programacion-service';
import { TurnoAdicionalDialog } from './turno-adicional-dialog';
import { Asignacion, TurnoAbierto } from './turno-abierto';

const DE_NOCHE =
  'Esta persona saldría de un turno de noche para entrar de día. Solo se permite como excepción, con el motivo y quién la autoriza.';

/** The new list moves up under the hand: for so long a press could still be meant for the old one. */
const REPOSO_MS = 350;

/** The shifts that nobody covers yet, and who could. Some coordinator has a guard on the phone meanwhile. */
@Component({
  selector: 'mv-cubrir-tab',
  imports: [
    Button,
    DaysBetween,
    EmptyPanel,
    Field,
    FormDialog,
    FormsModule,
    ListFaces,
    NearEnd,
    Textarea,
    TurnoAbierto,
    TurnoAdicionalDialog,
  ],
  templateUrl: './cubrir-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CubrirTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly goneOn = inject(GoneOn);

  protected readonly cara = computed(() => caraDe(this.plan.cub));
  /** Each brings its candidates along. */
  protected readonly turnos = firstRows(() => this.plan.cub.value()?.items ?? [], 15);
  /** By shift: who was chosen in its own field. */
  protected readonly manual = signal<Readonly<Record<string, string | null>>>({});

  /** One at a time, until the list that follows from it is here. */
  private readonly asignando = operation();
  /**
   * Covers three stretches in a row: the request, the reload that follows it, and the short rest
   * once the new list is in place.
   */
  protected readonly ocupado = computed(() => this.asignando.busy() || this.plan.cub.busy() || this.reposa());
  private readonly enviada = signal<Asignacion | null>(null);
  private readonly reposa = signal(false);

  protected readonly dlgReves = signal(false);
  protected readonly revesTexto = signal('');
  protected readonly revesMotivo = signal('');
  private readonly revesPend = signal<Asignacion | null>(null);
  protected readonly dlgAd = signal(false);

  constructor() {
    // A plain variable, not a signal: the effect should run again for a new list, not for its own
    // note of the last one.
    let before: unknown;
    effect((onCleanup) => {
      const list = this.plan.cub.value();
      // The first list replaces nothing under the hand, so only a list that follows another starts
      // the rest.
      const moved = !!before && !!list;
      before = list;
      this.reposa.set(moved);
      if (!moved) return;
      const timer = setTimeout(() => {
        this.reposa.set(false);
      }, REPOSO_MS);
      // Runs before the next run and on destroy. Without it, a second list arriving 200 ms after
      // the first would be released by the old timer after 150 ms instead of 350.
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }

  /** An emptied last day is the backend's again. */
  protected ventana(campo: 'cDesde' | 'cHasta', dia: string | null): void {
    // An emptied first day is ignored and asks for nothing. Days compare as text, and '9' stands
    // in for an open end because it sorts after any year in use. Moving the start to 2026-05-20
    // with an end of 2026-05-10 clears the end before the list is asked for.
    if (campo === 'cHasta') this.plan.cHasta.set(dia);
    else if (dia) this.plan.cDesde.set(dia);
    else return;
    // A window that ends before it begins would read as if nothing were open.
    if ((this.plan.cHasta() ?? '9') < this.plan.cDesde()) this.plan.cHasta.set(null);
    this.plan.cub.ask();
  }

  protected elegir(turno: string, employee_id: string | null): void {
    this.manual.update((manual) => ({ ...manual, [turno]: employee_id }));
  }

  protected enviando(turno: string): string | null {
    const enviada = this.enviada();
    // `enviada` keeps its value after the answer, so it only means something while the operation
    // is busy.
    return this.asignando.busy() && enviada?.turno._id === turno ? enviada.employee_id : null;
  }

  protected asignar(asignacion: Asignacion): void {
    if (this.ocupado()) return;
    // The proposal already says that it follows a night shift, so the reason is asked for without
    // a request that would be turned down.
    if (asignacion.reves) {
      this.preguntar(asignacion, DE_NOCHE);
      return;
    }
    const { turno, employee_id } = asignacion;
    this.enviada.set(asignacion);
    // Noted before the request goes out, to tell on its failure whether the user has moved on
    // meanwhile.
    const steps = this.goneOn.steps;
    this.asignando.run(this.programacion.asignar(turno._id, employee_id), {
      done: () => {
        this.plan.ok('Turno cubierto');
        this.cubierto(turno._id);
      },
      failed: (error) => {
        // A refusal over the night shift opens the dialog only if the user is still where the
        // press was made. If the tab was left or the component destroyed, the plan is told that
        // the shift is still open, since a question would come up out of place.
        if (!esReves(error)) this.rechazado(error);
        else if (this.destroyRef.destroyed || this.plan.tab() !== 'cubrir' || steps !== this.goneOn.steps)
          this.plan.sigueAbierto(turno, extractErrorDetail(error));
        else this.preguntar(asignacion, extractErrorDetail(error));
      },
    });
  }

  protected confirmarReves(): void {
    const pendiente = this.revesPend();
    if (!pendiente) return;
    // Repeats the assignment with the reason as third argument. The dialog closes only on success,
    // so after a failure the typed reason is still there.
    this.asignando.run(this.programacion.asignar(pendiente.turno._id, pendiente.employee_id, this.revesMotivo()), {
      done: () => {
        this.dlgReves.set(false);
        this.plan.ok('Turno cubierto', 'Quedó registrado el motivo.');
        this.cubierto(pendiente.turno._id);
      },
      failed: (error) => {
        this.rechazado(error);
      },
    });
  }

  /**
   * Sets the pending assignment and clears the last reason before opening, so a reason given for
   * one person can't slip into another's request.
   */
  private preguntar(asignacion: Asignacion, texto: string): void {
    this.revesPend.set(asignacion);
    this.revesTexto.set(texto);
    this.revesMotivo.set('');
    this.dlgReves.set(true);
  }

  private cubierto(turno: string): void {
    // Forgets who was picked by hand for this shift, then reloads the list that all the tab reads.
    this.elegir(turno, null);
    this.plan.cub.reload();
  }

  /** Somebody else was quicker, or the answer got lost: the list shows how it stands. */
  private rechazado(error: unknown): void {
    this.plan.err(error, 'No se pudo asignar');
    // Status 0 means that no answer arrived, so the assignment may have been stored all the same.
    // Other failures, such as a 500, leave the list as it is.
    if ([0, 404, 409].includes(errorStatus(error))) this.plan.cub.reload();
  }
}

/**
 * A 409 alone isn't enough, as it can also mean a shift already taken: the body must carry `reves:
 * true`. The `?.` covers an error without a body.
 */
const esReves = (error: unknown): boolean =>
  errorStatus(error) === 409 && (error as { error?: { reves?: unknown } | null }).error?.reves === true;
