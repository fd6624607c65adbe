/*
 * Reads the requirements at each visit and hands them to the two boxes that edit them. They live
 * in ExpedienteComun, so an answer already there is shown while a new one is on its way. The
 * failure panel and the placeholder appear just when there is no answer to show.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { ExpedienteComun } from '../expediente-comun';
import { AvisosBox } from './avisos-box';
import { NivelesBox } from './niveles-box';

/** Which papers each job title asks for, and when to warn. */
@Component({
  selector: 'mv-requisitos-tab',
  imports: [AvisosBox, FailedPanel, NivelesBox, Placeholder],
  template: `
    @if (comun.perfiles.value(); as perfiles) {
      <mv-avisos-box class="mb-5" [perfiles]="perfiles" />
      <mv-niveles-box [perfiles]="perfiles" />
    } @else if (comun.perfiles.state() === 'failed') {
      <mv-failed-panel text="No se pudieron cargar los requisitos." [of]="comun.perfiles" />
    } @else {
      <mv-placeholder />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequisitosTab {
  /**
   * The number itself isn't used; a change of it means that the tab was opened again.
   */
  readonly visita = input.required<number>();

  protected readonly comun = inject(ExpedienteComun);

  constructor() {
    effect(() => {
      // Read for the sake of the dependency alone.
      this.visita();
      // leerRequisitos looks at the current answer. Tracked, each new answer would run the effect
      // again and ask for the next, without end.
      untracked(() => {
        this.comun.leerRequisitos();
      });
    });
  }
}
