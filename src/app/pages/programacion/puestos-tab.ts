/*
 * Lists the posts in a table that can be searched and filtered, and opens one when its name is
 * pressed. The search text and the filter live in `lista`, whose loader turns them into a request
 * to the backend. The rest goes through the shared `PlanTurnos`: it says which tab is open,
 * receives the chosen post and the errors, and announces the changes after which the list is read
 * again.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { wholeList } from '@core/lists/whole-list';
import { opcionesDe } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { Select } from 'primeng/select';
import { PlanTurnos } from './plan-turnos';
import type { PuestoProgramacion } from './programacion';
import { ProgramacionService } from './programacion-service';

const FILTROS = { todos: 'Todos los puestos', configurados: 'Con programación', sin: 'Sin configurar' };

/** What each post has contracted, and how large its crew is. */
@Component({
  selector: 'mv-puestos-tab',
  imports: [LIST_PAGE, FormsModule, Select],
  template: `
    <section class="card">
      <mv-filter-bar [list]="lista" search="Buscar puesto">
        <p-select
          ariaLabel="Puestos que se muestran"
          optionLabel="label"
          optionValue="value"
          [options]="filtros"
          [ngModel]="lista.filters().solo"
          (ngModelChange)="lista.filter({ solo: $event })"
        />
      </mv-filter-bar>
      <mv-list-table
        label="Puestos"
        minWidth="48rem"
        icon="pi-building"
        empty="No hay puestos."
        failed="No fue posible cargar los puestos."
      >
        <tr *mvHead>
          <th>Puesto</th>
          <th>Lo contratado</th>
          <th class="text-right">Pide</th>
          <th class="text-right">Titulares</th>
          <th class="text-right">Relevantes</th>
        </tr>
        <tr *mvRow="let puesto of lista">
          <td>
            <button type="button" class="row-link" (click)="plan.puesto.set(puesto.un_id)">
              {{ puesto.nombre }}
            </button>
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ puesto.direccion }}</div>
          </td>
          <td>
            @if (puesto.configurado) {
              {{ puesto.texto }}
              @if (puesto.servicios > 1) {
                · {{ puesto.servicios }} a la vez
              }
            } @else {
              <span class="text-surface-500 dark:text-surface-400">Sin configurar</span>
            }
          </td>
          <td class="tabular text-right">{{ puesto.necesita ?? '—' }}</td>
          <td class="tabular text-right" [class]="leFaltan(puesto) ? 'font-semibold text-red-700 dark:text-red-300' : ''">
            {{ puesto.titulares }}
          </td>
          <td class="tabular text-right">{{ puesto.relevantes }}</td>
        </tr>
      </mv-list-table>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PuestosTab {
  protected readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);

  protected readonly filtros = opcionesDe(FILTROS);
  protected readonly lista = wholeList<PuestoProgramacion, { solo: string }, true>({
    // Yields `true` while this tab is the open one and `null` otherwise, never `false`, in keeping
    // with the third type argument.
    of: () => this.plan.tab() === 'puestos' || null,
    load: (_, { search, filters: { solo } }) => this.programacion.puestos({ q: search, solo: solo === 'todos' ? null : solo }),
    onError: (error) => {
      this.plan.err(error);
    },
    search: 'backend',
    filters: { solo: 'todos' },
    key: 'un_id',
    size: 30,
  });
  /**
   * Marks a configured post without a single holder. One that needs 4 and has 1 isn't marked, nor
   * is an unconfigured one with 0, as nothing has been contracted there yet.
   */
  protected readonly leFaltan = ({ configurado, titulares }: PuestoProgramacion): boolean => configurado && !titulares;

  constructor() {
    // Called without an argument, `takeUntilDestroyed` needs an injection context, so this has to
    // stay in the constructor. `reload` is passed detached from `lista` and therefore mustn't rely
    // on `this`.
    this.plan.cambios.pipe(takeUntilDestroyed()).subscribe(this.lista.reload);
  }
}
