/*
 * Lists the alerts it is given as buttons, each with sender, site and time, and reports which one
 * was pressed. It keeps no state: the parent supplies the list and decides what follows a choice
 * or a closing.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { recordOf } from '@core/names/references';
import { TopDialog } from '@shared/page/top-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { actorName, AlertaSos } from './alerta-sos';

/** Which of the alerts in one's charge to go on with. */
@Component({
  selector: 'mv-pendientes-dialog',
  imports: [FechaPipe, TopDialog],
  template: `
    <mv-top-dialog header="Tienes alertas pendientes" width="min(94vw, 460px)" (closed)="closed.emit()">
      <div class="overflow-y-auto px-6 pb-6">
        <p class="mb-3 text-surface-600 dark:text-surface-300">Selecciona la alerta que quieras gestionar:</p>
        @for (alerta of alertas(); track alerta._id) {
          <button
            type="button"
            class="tile mb-2 w-full cursor-pointer text-left hover:bg-surface-50 dark:hover:bg-surface-800"
            (click)="chosen.emit(alerta._id)"
          >
            <i class="pi pi-bell text-red-600 dark:text-red-400" aria-hidden="true"></i>
            <span class="min-w-0 flex-1">
              <b class="block font-semibold break-words">{{ emisor(alerta) }}</b>
              <span class="block text-sm break-words text-surface-500 dark:text-surface-400">
                {{ lugar(alerta) }} · {{ alerta.created_at | mvDate }}
              </span>
            </span>
            <i class="pi pi-chevron-right text-surface-400" aria-hidden="true"></i>
          </button>
        }
      </div>
    </mv-top-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PendientesDialog {
  readonly alertas = input.required<readonly AlertaSos[]>();
  /**
   * The `_id` of the pressed alert, not the alert itself. A choice doesn't emit `closed`, so the
   * parent has to take the dialog away in both cases.
   */
  readonly chosen = output<string>();
  readonly closed = output();

  protected readonly emisor = ({ origen_employee_id }: AlertaSos): string => actorName(origen_employee_id) || 'Sin emisor';
  /**
   * The first name that isn't empty wins: the site's, then the company's, then the fixed text. An
   * empty name is passed over like a missing one.
   */
  protected readonly lugar = ({ un_id, company_id }: AlertaSos): string =>
    recordOf(un_id)?.nombre || recordOf(company_id)?.nombre || 'Sin UN detectada';
}
