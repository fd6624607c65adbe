/*
 * Lists the employees whose legally required work clothing is still due and exports the same
 * people to a spreadsheet. Each new value of `visita` makes `onVisit` ask for the answer, or
 * reload it once there is one. That answer sits in `dot`; `lista` takes its items and feeds both
 * the table and the workbook. The template shows the table whenever `dot` has a value, so a
 * failure takes over the screen only while nothing has been read yet.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { todayInColombia } from '@core/days/colombia';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { pesos } from '@core/names/words';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { fromRecords, writeWorkbook } from '@core/spreadsheets/workbook';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { of } from 'rxjs';
import { estadoDotacion, filasDeDotacion } from './dotacion-pendiente';
import { onVisit } from './on-visit';
import { TalentoComun } from './talento-comun';
import { TalentoService } from './talento-service';

/** Who is owed work clothing by law. */
@Component({
  selector: 'mv-dotacion-tab',
  imports: [LIST_PAGE, FailedPanel, Placeholder],
  template: `
    @if (dot.value(); as debida) {
      <div class="mb-4 flex flex-wrap items-start gap-4">
        <div class="min-w-72 flex-1 text-surface-600 dark:text-surface-300">
          <p>
            Período actual: entrega legal hasta el <b>{{ debida.ventana.limite }}</b> (art. 230 CST: 30 de abril, 31 de agosto y 20 de
            diciembre). Aplica a quien gana hasta {{ pesos(debida.tope) }} y lleva más de tres meses.
          </p>
          <p class="mt-1 text-sm">La entrega se registra en Recursos Humanos → Dotaciones. Aquí solo se ven los que faltan.</p>
        </div>
        <mv-excel-button outlined [busy]="exporting.busy()" (press)="excelDot()" />
      </div>
      <section class="card">
        <mv-list-table label="Dotación pendiente" minWidth="52rem" icon="pi-check-circle" empty="Todos al día.">
          <tr *mvHead>
            <th>Trabajador</th>
            <th>Puesto</th>
            <th>Última entrega</th>
            <th>Próxima programada</th>
            <th>Estado</th>
          </tr>
          <tr *mvRow="let persona of lista">
            <td>
              <span class="font-medium">{{ persona.nombre }}</span>
              <div class="tabular text-xs text-surface-500 dark:text-surface-400">C.C. {{ persona.cedula }} · {{ persona.cargo }}</div>
            </td>
            <td>{{ persona.puesto || '—' }}</td>
            <td class="tabular">{{ persona.ultima ? fecha(persona.ultima) : 'Nunca' }}</td>
            <td class="tabular">{{ persona.proxima ? fecha(persona.proxima) : '—' }}</td>
            <td><mv-state-tag [estado]="estado(persona.estado)" /></td>
          </tr>
        </mv-list-table>
      </section>
    } @else if (dot.state() === 'failed') {
      <mv-failed-panel [of]="dot" />
    } @else {
      <mv-placeholder />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DotacionTab {
  readonly visita = input.required<number>();

  /**
   * This and `comun` must stay above `dot`: field initializers run in order, and `dot` reads
   * `talento.dotacion` and `comun.err` at once. Both are handed over as bare functions, so they
   * have to work without their object in front.
   */
  private readonly talento = inject(TalentoService);
  private readonly comun = inject(TalentoComun);
  /** A visit that can't read it keeps the answer of the one before. */
  protected readonly dot = latest({ wait: true, load: this.talento.dotacion, onError: this.comun.err });
  protected readonly lista = wholeList({
    of: () => this.dot.value(),
    keep: true,
    size: 30,
    // The people came along with the answer in `dot`, so they are passed on as they are instead of
    // being requested a second time.
    load: ({ items }) => of({ items }),
    key: 'cedula',
  });
  protected readonly exporting = operation();

  protected readonly estado = estadoDotacion;
  protected readonly fecha = formatDateDmy;
  protected readonly pesos = pesos;

  constructor() {
    // `onVisit` creates an effect, which needs an injection context; the constructor provides one.
    // The effect also runs for the first value of `visita`, and that starts the first reading.
    onVisit(this.visita, this.dot);
  }

  /**
   * Takes its rows from `lista.all()` at the moment of the press and shapes them with
   * `filasDeDotacion`. The file name carries the Colombian day, which can differ from the day on
   * the user's device.
   */
  protected excelDot(): void {
    const sheet = fromRecords('Dotación', filasDeDotacion(this.lista.all()));
    this.exporting.run(() => writeWorkbook(`dotacion-pendiente-${todayInColombia()}.xlsx`, [sheet]), { failed: this.comun.err });
  }
}
