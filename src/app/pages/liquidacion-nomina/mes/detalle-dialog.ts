/*
 * Explains one person's settlement in a dialog and produces the PDF receipt. abrir is the way in:
 * it remembers the id, asks for the record and shows the dialog, which holds a placeholder until
 * the record arrives. The record is then turned into a summary line and four accounts, drawn by
 * CuentaLiquidacion. The month isn't stored here but read from MesaLiquidacion whenever a request
 * is made.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { pdfInNewTab } from '@core/files/made-pdf';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber, pesos } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { LiquidacionService } from '../liquidacion-service';
import { MesaLiquidacion } from '../mesa-liquidacion';
import { DetalleLiquidacion, modoLabel } from '../periodo-liquidacion';
import { Cuenta, CuentaLiquidacion } from './cuenta-liquidacion';

/** How one person's pay of a month came about, and what it costs the company. */
@Component({
  selector: 'mv-liquidacion-detalle',
  imports: [Button, CuentaLiquidacion, DIALOG, Placeholder],
  template: `
    <p-dialog
      closeAriaLabel="Cerrar"
      [(visible)]="visible"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [header]="det()?.nombre ?? 'Liquidación'"
      [style]="{ width: '54rem', 'max-width': '95vw' }"
    >
      <ng-template #content>
        @if (det(); as persona) {
          @for (aviso of persona.avisos; track $index) {
            <p class="notice mt-0! mb-2">{{ aviso }}</p>
          }
          <p class="tabular mb-4 text-sm text-surface-500 dark:text-surface-400">{{ resumen(persona) }}</p>
          <div class="grid gap-x-8 gap-y-6 sm:grid-cols-2">
            @for (cuenta of cuentas(persona); track cuenta.titulo) {
              <mv-cuenta-liquidacion [cuenta]="cuenta" />
            }
          </div>
          <p
            class="tabular mt-5 flex flex-wrap justify-between gap-x-4 border-t border-surface-200 pt-3 text-lg font-bold dark:border-surface-700"
          >
            <span>Costo total para la empresa</span><span>{{ pesos(persona.costo_total) }}</span>
          </p>
        } @else {
          <mv-placeholder />
        }
      </ng-template>
      <ng-template #footer>
        <p-button label="Cerrar" severity="secondary" [text]="true" (onClick)="visible.set(false)" />
        <p-button label="Recibo PDF" icon="pi pi-file-pdf" [loading]="imprimiendo.busy()" (onClick)="pdf()" />
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetalleDialog {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly mesa = inject(MesaLiquidacion);
  private readonly messages = inject(Messages);

  protected readonly visible = signal(false);
  /**
   * Kept apart from the record because the receipt button can be pressed while the record is still
   * loading.
   */
  private readonly detId = signal('');
  private readonly lectura = latest({
    wait: true,
    load: (id: string) => this.liquidacion.persona(this.mesa.periodo(), id),
    // Closes the dialog because its template knows only a record or a placeholder, and would
    // otherwise sit on the placeholder after a failure. The message is left to the page.
    onError: (error) => {
      this.visible.set(false);
      this.lectura.clear();
      this.mesa.err(error);
    },
  });
  /**
   * An alias for the template, and it has to come after lectura because it is read on
   * construction.
   */
  protected readonly det = this.lectura.value;
  protected readonly imprimiendo = operation();

  protected readonly pesos = pesos;

  /**
   * The id is set before the dialog shows, so the receipt button already refers to the new person.
   */
  abrir(id: string): void {
    this.detId.set(id);
    this.lectura.ask(id);
    this.visible.set(true);
  }

  protected pdf(): void {
    // Read once, so the receipt requested and the file name carry the same month: '2025-03' gives
    // nomina-2025-03.pdf.
    const periodo = this.mesa.periodo();
    this.imprimiendo.run(pdfInNewTab(this.liquidacion.recibo(periodo, this.detId()), `nomina-${periodo}.pdf`), {
      // Reports its own message and leaves the dialog open, unlike a failed reading, since the
      // record on screen is still usable.
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  /**
   * Builds the line under the notices, its four parts joined by ' · ': identity number, mode, days
   * and IBC.
   */
  protected resumen({ cedula, modo, dias, ibc }: DetalleLiquidacion): string {
    // Each kind of absence that has days becomes a piece with its own leading comma, and a zero or
    // missing count becomes an empty array that flatMap drops. That is why the pieces are joined
    // with nothing between them.
    const fuera = [
      [dias.incapacidad, 'incapacidad'],
      [dias.vacaciones, 'vacaciones'],
      [dias.no_remunerados, 'no remunerados'],
    ].flatMap(([count, word]) => (count ? `, ${count} ${word ?? ''}` : []));
    // With 30 days in force, 28 worked and 2 of incapacidad this reads "días: 30 del mes, 28
    // trabajados, 2 incapacidad".
    const texto = `días: ${dias.vigentes} del mes, ${dias.trabajados} trabajados${fuera.join('')}`;
    return [`C.C. ${cedula}`, modoLabel(modo), texto, `IBC ${pesos(ibc)}`].join(' · ');
  }

  /**
   * Turns the record into the four accounts, taking the totals as they come instead of adding the
   * lines again. Undefined earnings or deductions count as empty lists. A quantity of 0 or none
   * leaves the note blank, and only Deducciones carries a neto, so the net row appears once. ICBF
   * and SENA share a line: 30,000 and 20,000 show as 50,000. The titles have to stay distinct,
   * because the template tracks accounts by them.
   */
  protected cuentas({ devengados = [], deducciones = [], empresa, provisiones, ...persona }: DetalleLiquidacion): Cuenta[] {
    return [
      {
        titulo: 'Devengado',
        lineas: devengados.map(({ concepto, cantidad, valor }) => ({
          concepto,
          nota: cantidad ? `(${groupedNumber(cantidad)})` : '',
          valor,
        })),
        total: persona.total_devengado,
      },
      { titulo: 'Deducciones', lineas: deducciones, total: persona.total_deducciones, neto: persona.neto },
      {
        titulo: 'Aportes de la empresa',
        lineas: [
          { concepto: 'Salud', nota: empresa.exonerado ? '(exonerada)' : '', valor: empresa.salud },
          { concepto: 'Pensión', valor: empresa.pension },
          { concepto: `ARL clase ${empresa.arl_clase}`, valor: empresa.arl },
          { concepto: 'Caja', valor: empresa.caja },
          { concepto: 'ICBF y SENA', valor: empresa.icbf + empresa.sena },
        ],
        total: empresa.total,
      },
      {
        titulo: 'Provisiones',
        lineas: [
          { concepto: 'Prima', valor: provisiones.prima },
          { concepto: 'Cesantías', valor: provisiones.cesantias },
          { concepto: 'Intereses de cesantías', valor: provisiones.intereses },
          { concepto: 'Vacaciones', valor: provisiones.vacaciones },
        ],
        total: provisiones.total,
      },
    ];
  }
}
