/*
 * Shows one planned meeting in two tabs, its settings and its records, and sends no request
 * itself. The meeting comes in from the parent and goes back to it through cancelar, while
 * cancelando comes in as a flag.
 */
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, model, output } from '@angular/core';
import { openStored } from '@core/files/stored-file';
import { labelOf } from '@core/names/references';
import { DIALOG } from '@shared/page/dialog';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { esCancelable, estadoVisita, labelFrecuencia, VisitaProgramada } from './visita-programada';

/** How a meeting is planned, and the records of those that were held. */
@Component({
  selector: 'mv-visita-dialog',
  imports: [Button, DIALOG, FechaPipe, RowAction, StateTag, UnNombrePipe, ViewTabs],
  templateUrl: './visita-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VisitaDialog {
  /**
   * Two-way, so closing from inside reaches the parent too.
   */
  readonly visible = model(false);
  readonly visita = input<VisitaProgramada | null>(null);
  readonly cancelando = input(false);
  readonly cancelar = output<VisitaProgramada>();

  /**
   * Starts over whenever visible changes, so each opening begins at the settings; a tab chosen in
   * between holds until then.
   */
  protected readonly pestana = linkedSignal<boolean, 'configuracion' | 'actas'>({
    source: this.visible,
    computation: () => 'configuracion',
  });
  /**
   * The count follows the meeting shown; no meeting, or one without records, gives 0.
   */
  protected readonly pestanas = computed(() => [
    { key: 'configuracion' as const, label: 'Configuración' },
    { key: 'actas' as const, label: `Actas (${this.visita()?.actas?.length ?? 0})` },
  ]);

  /**
   * A template reaches only the members of its class, so the imported functions are passed on as
   * fields.
   */
  protected readonly esCancelable = esCancelable;
  protected readonly estado = estadoVisita;
  protected readonly frecuencia = labelFrecuencia;
  protected readonly descargarPdf = openStored;
  protected readonly labelOf = labelOf;
}
