/*
 * Shows the mood figures of one chosen month. The month and the number of visits to this tab
 * together form the question that `latest` watches, so changing either asks the service again.
 * Errors go to the messages shared by the page's tabs, and the texts come from pure functions.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { monthInColombia } from '@core/days/colombia';
import { latest } from '@core/lists/latest';
import { Field } from '@shared/fields/field';
import { MonthField } from '@shared/fields/month-field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { InputText } from 'primeng/inputtext';
import { alto, nombreMes, textoAnonimo, textoConteo, textoOcultas, textoPocas } from './animo';
import { BienestarComun } from './bienestar-comun';
import { BienestarService } from './bienestar-service';

/** How people feel in a month, never who said it. */
@Component({
  selector: 'mv-animo-tab',
  imports: [EmptyPanel, FailedPanel, Field, FormsModule, InputText, MonthField, Placeholder, UnNombrePipe],
  templateUrl: './animo-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnimoTab {
  private readonly service = inject(BienestarService);
  private readonly comun = inject(BienestarComun);

  private readonly visita = this.comun.visitaDe('animo');
  /**
   * Taken once when the tab is created; it is both the latest month offered and the one chosen at
   * the start.
   */
  protected readonly mesMax = monthInColombia();
  protected readonly mes = signal<string | null>(this.mesMax);
  protected readonly animo = latest({
    // `load` ignores `visita`. It is here so that returning to the tab reads the same month anew.
    of: () => ({ mes: this.mes(), visita: this.visita() }),
    load: ({ mes }) => this.service.animo(mes),
    onError: (error) => {
      this.comun.err(error, 'No se pudo cargar el ánimo del personal.');
    },
  });

  /**
   * Exposed for the template, which can't reach imported functions by itself.
   */
  protected readonly textos = { alto, nombreMes, textoAnonimo, textoConteo, textoOcultas, textoPocas };
}
