/*
 * Shows one period's reviews and its summary, and opens the dialogs that begin or edit a review.
 * `pregunta` joins visit and period, and both `lista` and `res` are asked from it; the
 * distribution and the people still without a review come out of the summary's answer. After a
 * review is created both are read again, since a new one alters the rows as well as the figures.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { estadoDe } from '@core/names/words';
import { fromRecords, writeWorkbook } from '@core/spreadsheets/workbook';
import { LIST_PAGE } from '@shared/page/list-page';
import { NoLeido } from '@shared/page/no-leido';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import { Evaluacion, ESTADOS_EVALUACION, filasDeEvaluaciones, Pendiente, semestreActual } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { EvaluacionDialog } from './evaluacion-dialog';
import { NuevaEvaluacionDialog } from './nueva-evaluacion-dialog';

/** The reviews of a period, who has none yet, and how the company did. */
@Component({
  selector: 'mv-desempeno-tab',
  imports: [LIST_PAGE, Button, EvaluacionDialog, FormsModule, InputText, NoLeido, NuevaEvaluacionDialog],
  templateUrl: './desempeno-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DesempenoTab {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  private readonly messages = inject(Messages);
  protected readonly comun = inject(TalentoComun);

  protected readonly periodo = signal(semestreActual());
  /** Figures and rows belong to the period that stands above them: those of another one go at once. */
  private readonly pregunta = computed(() => ({ visita: this.visita(), periodo: this.periodo() }));
  protected readonly lista = wholeList({
    of: this.pregunta,
    keep: false,
    search: 'backend',
    size: 15,
    // Only the period and the search text are sent. `visita` is part of the question just so that
    // a new visit asks again.
    load: ({ periodo }, { search }) => this.talento.evaluaciones({ periodo, q: search }),
    onError: this.comun.err,
  });
  protected readonly res = latest({ of: this.pregunta, load: ({ periodo }) => this.talento.resumen(periodo) });
  protected readonly distribucion = computed(() => Object.entries(this.res.value()?.distribucion ?? {}));
  protected readonly pendientes = wholeList({
    of: () => this.res.value(),
    keep: true,
    size: 15,
    // No request of its own: the people came with the summary, and `of` merely gives them the
    // list's paging by 15. They are therefore renewed whenever `res` is.
    load: ({ pendientes }) => of({ items: pendientes }),
  });

  protected readonly evId = signal<string | null>(null);
  protected readonly evOpen = signal(false);
  protected readonly nuevaOpen = signal(false);
  protected readonly nuevaDe = signal<Pendiente | null>(null);
  protected readonly exporting = operation();

  protected readonly estado = ({ estado }: Evaluacion) => estadoDe(ESTADOS_EVALUACION, estado);

  protected cargarDes(): void {
    this.lista.reload();
    this.res.reload();
  }

  protected nuevaEv(pendiente: Pendiente | null): void {
    const { plantillas, plantillasActivas } = this.comun;
    // Stops only when the templates have been read and none is active. While they are still
    // loading, or after a failed reading, `value()` is empty and the dialog opens all the same.
    if (plantillas.value() && !plantillasActivas().length) {
      // A colleague may be creating the first one just now.
      plantillas.reload();
      this.messages.warn('Primero cree una plantilla', 'En Configuración → Plantillas de evaluación.');
      return;
    }
    // Asks again after a failure; `NuevaEvaluacionDialog` fills in the first template once it
    // arrives.
    if (plantillas.state() === 'failed') plantillas.ask();
    // null begins a review with nobody chosen.
    this.nuevaDe.set(pendiente);
    this.nuevaOpen.set(true);
  }

  protected onCreada(id: string | undefined): void {
    // Without an id there is no review to open, but the lists are read again anyway.
    if (id) this.abrirEv(id);
    this.cargarDes();
  }

  protected abrirEv(id: string): void {
    this.evId.set(id);
    this.evOpen.set(true);
  }

  protected excelEv(): void {
    // The sheet is made from the rows held at the moment of the press, before the operation
    // starts, so a later reading doesn't alter the file.
    const sheet = fromRecords('Evaluaciones', filasDeEvaluaciones(this.lista.all()));
    this.exporting.run(() => writeWorkbook(`evaluaciones-${this.periodo()}.xlsx`, [sheet]), { failed: this.comun.err });
  }
}
