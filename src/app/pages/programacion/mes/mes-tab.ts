/*
 * Loads the overview of a month and, once a post is chosen in PlanTurnos, that post's matrix as
 * well. Both follow the month and the open tab held there, and both are read again when the plan
 * changes. Publishing a month, or taking it back to draft, is done here too.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { formatDateTimeDmy } from '@core/spreadsheets/export-workbook';
import { operation } from '@core/forms/operation';
import { groupedNumber } from '@core/names/words';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FigureCard } from '@shared/page/figure-card';
import { ListFaces } from '@shared/page/list-faces';
import { Button } from 'primeng/button';
import { delPlan, PlanTurnos } from '../plan-turnos';
import { estadoMes } from '../programacion';
import { ProgramacionService } from '../programacion-service';
import { MatrizMesTabla } from './matriz-mes';

/** The month of all posts, and in its place that of one. */
@Component({
  selector: 'mv-mes-tab',
  imports: [Button, EmptyPanel, FigureCard, ListFaces, MatrizMesTabla],
  templateUrl: './mes-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MesTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);

  /**
   * Null on any other tab, which silences both `gen` and `mat`: neither asks for anything that
   * nobody is looking at.
   */
  private readonly periodo = computed(() => (this.plan.tab() === 'mes' ? this.plan.periodo() : null));
  protected readonly gen = delPlan(this.periodo, this.programacion.general);
  protected readonly mat = delPlan(
    () => {
      // Needs a post and a month. `plan.ir` clears the post, so after a change of tab the matrix
      // isn't asked for until one is opened again.
      const [un_id, periodo] = [this.plan.matriz(), this.periodo()];
      return un_id && periodo ? { un_id, periodo } : null;
    },
    ({ un_id, periodo }) => this.programacion.mes(un_id, periodo),
  );

  protected readonly publicando = operation();
  protected readonly estadoMes = estadoMes;
  protected readonly numero = groupedNumber;
  protected readonly momento = formatDateTimeDmy;

  protected publicar(publicar: boolean): void {
    // Applies to the whole month, not just to the post that may be open; false sends it back to
    // draft.
    this.publicando.run(this.programacion.publicar(this.plan.periodo(), publicar), {
      done: () => {
        this.plan.ok(publicar ? 'Mes publicado' : 'Mes en borrador');
        // Only the overview is read again. `plan.cambio()` isn't called, as no shift has changed
        // hands.
        this.gen.reload();
      },
      failed: (error) => {
        this.plan.err(error);
      },
    });
  }
}
