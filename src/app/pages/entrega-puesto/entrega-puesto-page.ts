/*
 * Lists the handovers of a chosen period, optionally for one gatekeeper, with figures, an export
 * and a dialog for detail and evaluation. Period and gatekeeper are kept in separate signals, and
 * a change of either asks the backend again with both. The actions of a row fill the record and
 * the mode before they raise the flag that opens the dialog, whose code is fetched separately. An
 * evaluation that was saved comes back through onEvaluada, which updates the list and the open
 * record without a new reading.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { fetchedPart } from '@core/fetched-part';
import { Messages } from '@core/messages/messages';
import { ActionMenuItem } from '@shared/controls/action-menu';
import type { DateRangeValue } from '@shared/controls/date-range-filter';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodQuery, periodRows } from '@shared/page/period-list';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { EntregaDialog } from './detalle/entrega-dialog';
import { EntregaPuesto, evaluada, recibeTexto, sinRelevo, unidadEntrega } from './entrega-puesto';
import { exportarEntregas } from './exportar-entregas';

/** The handovers of posts in a period, and what the office thinks of each. */
@Component({
  selector: 'mv-entrega-puesto',
  imports: [LIST_PAGE, CapitalizePipe, EmployeeSelect, EntregaDialog, FechaPipe, FormsModule, PeriodList, UnNombrePipe],
  templateUrl: './entrega-puesto-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntregaPuestoPage {
  private readonly messages = inject(Messages);

  /** The gatekeeper whose handovers are asked for; the backend filters, so each choice asks anew. */
  protected readonly portero = signal<string | null>(null);
  /**
   * Null until a first period is applied; the page has nothing to ask for before that.
   */
  private readonly range = signal<DateRangeValue | null>(null);

  private readonly rows = periodRows<EntregaPuesto>({
    path: '/entregas-puesto',
    // The gatekeeper is read when the query is built, so it must be set before `ask` is called.
    query: (range) => ({ limit: 500, ...periodQuery(range), recibe_employee_id: this.portero() }),
    size: 20,
    sortBy: {
      recibe: recibeTexto,
      un: unidadEntrega,
      // A missing or unreadable date parses to NaN, which can't be ordered; it becomes 0 and sorts
      // as the beginning of 1970.
      fecha: ({ fecha }) => Date.parse(fecha ?? '') || 0,
    },
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar entregas.');
    },
  });
  /**
   * The rows as they are, with the notion of a filter replaced: here it means the gatekeeper, and
   * clearing it keeps the period.
   */
  protected readonly lista = {
    ...this.rows,
    filtered: computed(() => !!this.portero()),
    clearFilters: () => {
      this.filtrar(null);
    },
  };

  /**
   * Computed from the rows themselves, so a row replaced after its evaluation changes the figure
   * at once.
   */
  protected readonly kpiEvaluadas = computed(() => this.lista.all().filter(evaluada).length);
  /** Figures stand only for rows that came. */
  protected readonly cargadas = computed(() => ['rows', 'none'].includes(this.rows.face()));

  protected readonly dialogOpen = signal(false);
  protected readonly editando = signal(false);
  protected readonly entrega = signal<EntregaPuesto | null>(null);
  protected readonly detalle = fetchedPart({
    load: () => import('./detalle/entrega-dialog'),
    when: this.dialogOpen,
    // Lowers the flag again when the code can't be fetched. Left at true, the next click would set
    // the same value and nothing would notice a change.
    failed: () => {
      this.dialogOpen.set(false);
    },
    ahead: true,
  });

  /* What the cells of a row say. */
  protected readonly recibeTexto = recibeTexto;
  protected readonly unidad = unidadEntrega;
  protected readonly sinRelevo = sinRelevo;
  protected readonly evaluada = evaluada;

  protected readonly exportarExcel = (): Promise<number> => exportarEntregas(this.lista.all());

  protected onApplyFilter(range: DateRangeValue): void {
    // Remembered so that a later choice of gatekeeper can ask for the same period.
    this.range.set(range);
    this.lista.ask(range);
  }

  protected filtrar(portero: string | null): void {
    this.portero.set(portero);
    const range = this.range();
    // Without a period the choice just waits, and goes along with the first search.
    if (range) this.lista.ask(range);
  }

  protected actionsFor(entrega: EntregaPuesto): ActionMenuItem[] {
    return [
      { label: 'Ver detalle', icon: 'pi pi-eye', command: () => this.openDetail(entrega) },
      { label: 'Evaluar', icon: 'pi pi-star', permission: 'entrega_puesto.update', command: () => this.openDetail(entrega, true) },
    ];
  }

  protected onEvaluada(entrega: EntregaPuesto): void {
    this.lista.put(entrega);
    // The user may have opened another handover while the save was running, and that one must
    // stay. For the same id the dialog gets the new copy without starting over.
    if (this.entrega()?._id === entrega._id) this.entrega.set(entrega);
  }

  private openDetail(entrega: EntregaPuesto, editando = false): void {
    this.entrega.set(entrega);
    this.editando.set(editando);
    // Raised last, so that the record and the mode are in place when the dialog takes its opening
    // values.
    this.dialogOpen.set(true);
  }
}
