/*
 * Fetches the cost estimate of the plan's period while this tab is open and shows its people in
 * pages of 25. Totals and people come from a single answer, so they belong to the same
 * calculation.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { wholeList } from '@core/lists/whole-list';
import { pesos } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { LIST_PAGE } from '@shared/page/list-page';
import { of } from 'rxjs';
import { CostoMes, CostoPersona, detalle } from './ajustes';
import { delPlan, PlanTurnos } from './plan-turnos';
import { ProgramacionService } from './programacion-service';

/** What the month's shifts cost beyond ordinary hours, as an estimate. */
@Component({
  selector: 'mv-costo-tab',
  imports: [LIST_PAGE, ListFaces],
  templateUrl: './costo-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CostoTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);

  protected readonly cos = delPlan(() => (this.plan.tab() === 'costo' ? this.plan.periodo() : null), this.programacion.costo);
  protected readonly personas = wholeList<CostoPersona, object, CostoMes>({
    of: this.cos.value,
    // The people are already inside the cost answer: `of` from rxjs only wraps them as a list,
    // without a second request.
    load: ({ personas }) => of({ items: personas }),
    keep: true,
    key: 'employee_id',
    size: 25,
  });

  protected readonly pesos = pesos;
  protected readonly detalle = detalle;
}
