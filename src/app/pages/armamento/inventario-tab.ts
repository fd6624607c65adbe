/*
 * Lists the weapons page by page, narrowed by class, by one quick filter and by a search, and
 * gives a row its actions. The FILTROS table holds for each quick filter both the query of the
 * list and the estado_calc of the export, so the sheet and the screen follow the same choice.
 * Editing is handed to the host through an output, while retiring is asked about and sent from
 * here. A retirement doesn't reload the list itself: it emits retired, and reloading hangs on
 * changed together with shown.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Query } from '@core/api/api-service';
import { Operation, operations } from '@core/forms/operation';
import { pagedList } from '@core/lists/paged-list';
import { whenShown } from '@core/lists/when-shown';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { recordOf } from '@core/names/references';
import { Estado } from '@core/names/words';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Visor } from '@shared/viewers/visor';
import { SelectButton } from 'primeng/selectbutton';
import { Arma, ARMA_CLASES, claseLabel, diaPermiso, estadoArma, EstadoVencimiento, TIPOS_PERMISO, vencimientoEstado } from './arma';
import { ArmamentoService } from './armamento-service';
import { EstadoCalculado, exportarArmas } from './exportar-armamento';

/**
 * The keys of FILTROS, which is a full Record over them, so a new quick filter won't compile until
 * it has its label and query.
 */
type FiltroRapido = 'todas' | 'ok' | 'por_vencer' | 'vencidas' | 'bajas';

/** What each quick filter asks of the list, and of the export. */
const FILTROS: Readonly<Record<FiltroRapido, { label: string; query: Query; estado_calc?: EstadoCalculado }>> = {
  todas: { label: 'Todas', query: {} },
  ok: { label: 'OK', query: { estado_ne_baja: true, no_vencidas: true }, estado_calc: 'ok' },
  por_vencer: { label: 'Por vencer', query: { por_vencer: true }, estado_calc: 'por_vencer' },
  vencidas: { label: 'Vencidas', query: { vencidas: true }, estado_calc: 'vencida' },
  bajas: { label: 'Bajas', query: { estado: 'baja' }, estado_calc: 'baja' },
};

/** The colour of a permit's day; the text is the day itself. */
const VENCIMIENTOS: Readonly<Record<EstadoVencimiento, Estado>> = {
  na: { label: 'Sin fecha', severity: 'secondary' },
  crit: { label: '', severity: 'danger' },
  warn: { label: '', severity: 'warn' },
  ok: { label: '', severity: 'success' },
};

/** Every weapon, with its permit and where it is. */
@Component({
  selector: 'mv-inventario-tab',
  imports: [LIST_PAGE, DiaPipe, FormsModule, SelectButton, Visor],
  templateUrl: './inventario-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InventarioTab {
  readonly shown = input.required<boolean>();
  /** One export at a time for the whole page. */
  readonly exporting = input.required<Operation>();
  readonly editar = output<Arma>();
  readonly retired = output();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  /**
   * One operation per weapon, picked by its _id, so that retiring one row is followed apart from
   * the others.
   */
  private readonly bajas = operations();

  protected readonly clases = ARMA_CLASES;
  /**
   * Only label and value go to the buttons, in the order in which FILTROS is written; the queries
   * stay behind and are looked up by value.
   */
  protected readonly rapidos = Object.entries(FILTROS).map(([value, { label }]) => ({ label, value }));
  protected readonly lista = pagedList({
    filters: { clase: null as string | null, rapido: 'todas' as FiltroRapido },
    // The quick filter's query is spread beside the class: clase null with "vencidas" gives {
    // clase: null, vencidas: true }, and "todas" adds nothing to the class.
    query: ({ clase, rapido }) => ({ clase, ...FILTROS[rapido].query }),
    load: this.armamento.listArmas,
    onError: () => this.messages.error('Error', 'No fue posible cargar el inventario.'),
  });
  /** Something about the weapons changed. */
  readonly changed = whenShown(this.shown, this.lista.reload);

  protected readonly claseLabel = claseLabel;
  protected readonly permisos = TIPOS_PERMISO;
  protected readonly estado = estadoArma;
  protected readonly vencimiento = ({ vencimiento }: Arma): EstadoVencimiento => vencimientoEstado(vencimiento);
  protected readonly dia = diaPermiso;
  protected readonly vencimientos = VENCIMIENTOS;
  /**
   * The label of the referenced record wins, and the text on the weapon stands in when there is no
   * record or its label is empty. With neither, the result is an empty string, whereas unidad
   * shows a dash.
   */
  protected readonly centro = (arma: Arma): string => recordOf(arma.ubicacion_centro_costo_id)?.label || arma.ubicacion_centro_costo || '';
  protected readonly unidad = (arma: Arma): string => recordOf(arma.ubicacion_un_id)?.nombre || '—';

  protected readonly exportarArmasExcel = (): Promise<number> => {
    const { clase, rapido } = this.lista.filters();
    const { estado_calc } = FILTROS[rapido];
    // The search word is taken from the criteria of the list and the class from its filters, both
    // at the moment of the export. For "todas" estado_calc is undefined, as that entry names none.
    return exportarArmas(this.armamento.listArmas, { search: this.lista.criteria()['search'], clase, estado_calc });
  };

  protected actionsFor(arma: Arma): ActionMenuItem[] {
    const retire: ActionMenuItem = {
      label: 'Dar de baja',
      icon: 'pi pi-ban',
      severity: 'danger',
      permission: 'armamento.delete',
      command: () => void this.confirmBaja(arma),
    };
    // A weapon whose estado is already "baja" gets only the edit action; any other gets both.
    return [
      { label: 'Editar', icon: 'pi pi-pencil', permission: 'armamento.update', command: () => this.editar.emit(arma) },
      ...(arma.estado === 'baja' ? [] : [retire]),
    ];
  }

  private async confirmBaja({ _id, clase, serie }: Arma): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Dar de baja',
      icon: 'pi-ban',
      message: `¿Confirmas dar de baja "${claseLabel(clase)} · ${serie}"? El arma ya no podrá asignarse.`,
      accept: 'Sí, dar de baja',
      reject: 'Cancelar',
      danger: true,
    });
    // Nothing was sent yet, so a refusal leaves the weapon and the list as they were.
    if (!sure) return;
    this.bajas.of(_id).run(this.armamento.deleteArma(_id), {
      done: () => {
        this.messages.success('Listo', 'Arma dada de baja.');
        this.retired.emit();
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible.');
        // Only the answer may have been lost.
        this.retired.emit();
      },
    });
  }
}
