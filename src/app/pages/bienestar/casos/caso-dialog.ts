/*
 * Shows the case that CasosStore has read, and lends the template the wording and marks for its
 * contacts. It holds no case data itself, and asks the CasoAcciones inside it whether something
 * written would be lost.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { DIALOG } from '@shared/page/dialog';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { resultadoContacto, senalContacto, tipoContacto } from '../caso-bienestar';
import { CasoAcciones } from './caso-acciones';
import { CasosStore } from './casos-store';

/** One person's case: who it is, what was done, and what to do next. */
@Component({
  selector: 'mv-caso-dialog',
  imports: [CasoAcciones, DIALOG, FechaPipe, StateTag],
  templateUrl: './caso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasoDialog {
  protected readonly casos = inject(CasosStore);

  protected readonly acciones = viewChild(CasoAcciones);
  /**
   * While no CasoAcciones is rendered the query gives undefined, and the answer is false.
   */
  protected readonly sinGuardar = (): boolean => !!this.acciones()?.sinGuardar();

  protected readonly tipo = tipoContacto;
  protected readonly resultado = resultadoContacto;
  protected readonly senal = senalContacto;
}
