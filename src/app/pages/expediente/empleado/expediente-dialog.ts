/*
 * Frames the file held by `ExpedienteAbierto` and answers for its two sections together: whether
 * either has unsaved input and whether either is saving. Both are reached as view children, and
 * one that isn't rendered counts as having neither.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { estadoDe } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import { ESTADOS_EXPEDIENTE } from '../expediente-empleado';
import { AntecedentesSection } from './antecedentes-section';
import { ExpedienteAbierto } from './expediente-abierto';
import { PlazosSection } from './plazos-section';

/** One worker's file: the state of each paper, the terms of the contract, and the background checks. */
@Component({
  selector: 'mv-expediente-dialog',
  imports: [AntecedentesSection, DIALOG, DiaPipe, PlazosSection, StateTag],
  templateUrl: './expediente-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExpedienteDialog {
  protected readonly abierto = inject(ExpedienteAbierto);
  private readonly plazos = viewChild(PlazosSection);
  private readonly antecedentes = viewChild(AntecedentesSection);
  /**
   * A plain function and not a computed: fields may change a form object in place, which no signal
   * notices, so the answer is worked out at each call.
   */
  protected readonly sinGuardar = (): boolean => !!this.plazos()?.sinGuardar() || !!this.antecedentes()?.sinGuardar();
  /**
   * Only saving counts; the deletion of a check doesn't make the dialog busy.
   */
  protected readonly ocupado = computed(() => !!this.plazos()?.saving.busy() || !!this.antecedentes()?.saving.busy());

  protected readonly estado = (estado: string) => estadoDe(ESTADOS_EXPEDIENTE, estado);
}
