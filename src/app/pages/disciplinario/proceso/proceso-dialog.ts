/*
 * Puts the sections of one process together around a shared ProcesoAbierto, which holds what was
 * read and what is being typed. The class itself adds two things: it works out from the deadlines
 * that were read whether the process came late, and it asks before closing. The closing itself,
 * with the saving that precedes it, happens in ProcesoAbierto.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Questions } from '@core/messages/questions';
import { DIALOG } from '@shared/page/dialog';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { marcaProceso } from '../proceso-disciplinario';
import { CargosSection } from './cargos-section';
import { CitacionSection } from './citacion-section';
import { DecisionSection } from './decision-section';
import { DescargosSection } from './descargos-section';
import { ProcesoAbierto } from './proceso-abierto';
import { PruebasSection } from './pruebas-section';
import { RecursoSection } from './recurso-section';

/** One process, stage by stage. */
@Component({
  selector: 'mv-proceso-dialog',
  imports: [
    ...[Button, CargosSection, CitacionSection, DecisionSection, DescargosSection, DIALOG, FechaPipe, FormsModule],
    ...[InputText, PruebasSection, RecursoSection, StateTag],
  ],
  templateUrl: './proceso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProcesoDialog {
  protected readonly abierto = inject(ProcesoAbierto);
  private readonly questions = inject(Questions);

  /**
   * A template reaches class members and not the imports of the file, so the function is held as a
   * field.
   */
  protected readonly marca = marcaProceso;
  /** So many days passed that the worker may object to it. */
  protected readonly tarde = computed(() => {
    // Before anything is read there are no plazos, dias is undefined and the result is null. A
    // missing referencia counts as 0, so a single day is then already late.
    const { inmediatez_dias: dias, inmediatez_referencia: referencia = 0 } = this.abierto.vista()?.plazos ?? {};
    // With a referencia of 30, 31 days give { dias: 31, referencia: 30 } and exactly 30 give null.
    return typeof dias === 'number' && dias > referencia ? { dias, referencia } : null;
  });

  /**
   * Resolves once the question is answered and the closing has started, without waiting for it to
   * finish; success and failure are told by ProcesoAbierto.
   */
  protected async cerrar(): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Cerrar el proceso disciplinario',
      message:
        '¿Desea cerrar el proceso? Queda en firme y ya no se puede modificar. Si la decisión es suspensión, se registra la ausencia del trabajador.',
      icon: 'pi-lock',
      accept: 'Sí, cerrar',
      reject: 'Cancelar',
      danger: true,
    });
    // What was typed and not saved is no reason to stop here: abierto.cerrar saves the changed
    // stages first, and skips the closing call if one of those answers shows the process already
    // ended.
    if (seguro) this.abierto.cerrar();
  }
}
