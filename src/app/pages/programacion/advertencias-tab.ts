/*
 * Shows the month's warnings: the two counts first, then a notice for each, with those of level
 * 'rojo' set apart as danger. It loads nothing itself but reads `adv` from the shared PlanTurnos.
 * The buttons go back through the same object, which opens the post or the person, and each
 * appears only if the warning carries that id.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { EmptyPanel } from '@shared/page/empty-panel';
import { ListFaces } from '@shared/page/list-faces';
import { caraDe, PlanTurnos } from './plan-turnos';

/** What is questionable in the month. */
@Component({
  selector: 'mv-advertencias-tab',
  imports: [EmptyPanel, ListFaces],
  template: `
    <mv-list-faces [face]="cara()" failed="No fue posible cargar las advertencias." [of]="plan.adv">
      <ng-template>
        @if (plan.adv.value(); as adv) {
          <p class="tabular mb-4 text-surface-500 dark:text-surface-400">
            {{ adv.rojas }} para corregir · {{ adv.amarillas }} para revisar. Son avisos: nada se bloquea.
          </p>
          <ul class="space-y-2">
            @for (aviso of adv.items; track $index) {
              <li class="notice m-0" [class.is-danger]="aviso.nivel === 'rojo'">
                <i class="pi pi-exclamation-triangle" aria-hidden="true"></i>
                <span>
                  {{ aviso.texto }}
                  @if (aviso.un_id; as puesto) {
                    · <button type="button" class="underline" aria-label="ver el puesto" (click)="plan.abrirMatriz(puesto)">ver</button>
                  }
                  @if (aviso.employee_id; as persona) {
                    · <button type="button" class="underline" aria-label="ver la persona" (click)="plan.abrirPersona(persona)">ver</button>
                  }
                </span>
              </li>
            } @empty {
              <li class="card"><mv-empty-panel icon="pi-check-circle" text="Sin advertencias en el mes." /></li>
            }
          </ul>
        }
      </ng-template>
    </mv-list-faces>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdvertenciasTab {
  protected readonly plan = inject(PlanTurnos);
  /**
   * Derived from the same `plan.adv` that the template passes as `of`, so the face and the list
   * speak of one state.
   */
  protected readonly cara = computed(() => caraDe(this.plan.adv));
}
