/*
 * Lists the actas page by page, filtered by type and state, and exports them with the same
 * filters. The list and the export both read through the service's listAsignaciones, and a failed
 * load ends in a message to the user. When the parent reports a change through changed, the reload
 * is tied to the shown input, so a hidden tab need not read at once. The remaining members turn a
 * row into the labels and counts that the template shows.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { Operation } from '@core/forms/operation';
import { pagedList } from '@core/lists/paged-list';
import { whenShown } from '@core/lists/when-shown';
import { Messages } from '@core/messages/messages';
import { recordOf } from '@core/names/references';
import { counted, Estado, estadoDe, Opcion, opcionesDe } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { ArmamentoService } from './armamento-service';
import { ArmaAsignacion, cuentaFirmas, ESTADOS_ASIGNACION, TIPOS_ASIGNACION } from './asignacion';
import { exportarAsignaciones } from './exportar-armamento';

/** The actas: what was delivered to whom, what came back, and who still has to sign. */
@Component({
  selector: 'mv-asignaciones-tab',
  imports: [LIST_PAGE, RowAction, UnNombrePipe],
  templateUrl: './asignaciones-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AsignacionesTab {
  readonly shown = input.required<boolean>();
  /** One export at a time for the whole page. */
  readonly exporting = input.required<Operation>();
  /**
   * Hands the chosen acta to the parent; this tab opens nothing itself.
   */
  readonly abrir = output<ArmaAsignacion>();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);

  protected readonly tipos = opcionesDe(TIPOS_ASIGNACION);
  /** Nobody looks for drafts. */
  protected readonly estados: readonly Opcion[] = opcionesDe(ESTADOS_ASIGNACION).filter(({ value }) => value !== 'borrador');
  protected readonly lista = pagedList({
    filters: { tipo: null as string | null, estado: null as string | null },
    load: this.armamento.listAsignaciones,
    onError: () => this.messages.error('Error', 'No fue posible cargar asignaciones.'),
  });
  /** Something about the actas changed. */
  readonly changed = whenShown(this.shown, this.lista.reload);

  /**
   * The filters and the search are read when the export starts, not when the tab is made, so it
   * follows what the user has set by then.
   */
  protected readonly exportarAsignacionesExcel = (): Promise<number> => {
    const { tipo, estado } = this.lista.filters();
    return exportarAsignaciones(this.armamento.listAsignaciones, { search: this.lista.criteria()['search'], tipo, estado });
  };

  protected readonly firmas = cuentaFirmas;
  /**
   * Whatever isn't "entrega" is shown as a return, so the lookup has an entry even for a value
   * outside the declared types.
   */
  protected readonly tipo = ({ tipo }: ArmaAsignacion): Estado => TIPOS_ASIGNACION[tipo === 'entrega' ? 'entrega' : 'devolucion'];
  protected readonly estado = ({ estado }: ArmaAsignacion): Estado => estadoDe(ESTADOS_ASIGNACION, estado);
  /**
   * Gives an empty text where no unit record can be had from the reference.
   */
  protected readonly unidad = ({ un_id }: ArmaAsignacion): string => recordOf(un_id)?.nombre ?? '';
  /**
   * The plural is made by adding an "s", so it suits nouns like "arma": two entries give
   * counted(2, 'arma', 'armas'). A missing list counts as 0.
   */
  protected readonly cuantas = (list: readonly unknown[] | undefined, noun: string): string => counted(list?.length ?? 0, noun, `${noun}s`);
}
