/*
 * Shows what occasional escorts are owed for a month and takes each settlement from draft to
 * approved to paid. The chosen month and the visit number decide which rows are read. Making the
 * settlements, approving and paying each send a request and then reload that list, so the state in
 * a row comes from the server and decides which button it offers. Generating, deciding and
 * printing run as separate operations, so one doesn't mark the others as busy.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { monthInColombia } from '@core/days/colombia';
import { pdfInNewTab } from '@core/files/made-pdf';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { pesos } from '@core/names/words';
import { MonthField } from '@shared/fields/month-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Observable } from 'rxjs';
import { CentralEscoltas } from './central-escoltas';
import { EscoltasService } from './escoltas-service';
import { estadoLiquidacion, LiquidacionEscolta } from './liquidacion-escolta';

/** What the occasional escorts are paid for a month. */
@Component({
  selector: 'mv-escoltas-liquidaciones',
  imports: [LIST_PAGE, Button, FormsModule, InputText, MonthField, RowAction],
  template: `
    <section class="card">
      <div class="flex flex-wrap items-center gap-3 p-3">
        <input pInputText mvMonth optional class="w-[170px]" aria-label="Mes" [(ngModel)]="perLiq" />
        <p-button label="Liquidar el mes" icon="pi pi-calculator" [loading]="generando.busy()" (onClick)="generarLiq()" />
        <span class="text-sm text-surface-500 dark:text-surface-400"
          >Servicios terminados en el mes y gastos aprobados para reembolsar.</span
        >
      </div>
      <mv-list-table
        label="Liquidaciones"
        minWidth="56rem"
        icon="pi-wallet"
        empty="Sin liquidaciones en el mes. Use «Liquidar el mes»."
        failed="No fue posible cargar las liquidaciones."
      >
        <tr *mvHead>
          <th>Escolta</th>
          <th class="text-right">Servicios</th>
          <th class="text-right">Gastos</th>
          <th class="text-right">Total</th>
          <th>Estado</th>
          <th><span class="sr-only">Acciones</span></th>
        </tr>
        <tr *mvRow="let fila of lista">
          <td>
            {{ fila.externo_id?.nombre }}
            <div class="tabular text-xs text-surface-500 dark:text-surface-400">
              C.C. {{ fila.externo_id?.cedula }}
              @if (fila.externo_id?.numero_cuenta) {
                · {{ fila.externo_id?.banco }} {{ fila.externo_id?.numero_cuenta }}
              }
            </div>
          </td>
          <td class="tabular text-right whitespace-nowrap">{{ fila.servicios?.length ?? 0 }} · {{ pesos(fila.total_servicios ?? 0) }}</td>
          <td class="tabular text-right whitespace-nowrap">{{ pesos(fila.total_gastos ?? 0) }}</td>
          <td class="tabular text-right font-bold whitespace-nowrap">{{ pesos(fila.total ?? 0) }}</td>
          <td><mv-state-tag [estado]="estado(fila.estado)" /></td>
          <td class="whitespace-nowrap">
            <span class="flex items-center justify-end gap-1">
              @if (fila.estado === 'borrador') {
                <p-button label="Aprobar" size="small" [outlined]="true" [disabled]="decidiendo.busy()" (onClick)="aprobarLiq(fila)" />
              }
              @if (fila.estado === 'aprobada') {
                <p-button label="Pagar" size="small" [disabled]="decidiendo.busy()" (onClick)="pagarLiq(fila)" />
              }
              <button
                mvRowAction="pi-file-pdf"
                title="Cuenta de cobro"
                [ariaLabel]="'Cuenta de cobro de ' + (fila.externo_id?.nombre ?? '')"
                (click)="pdfLiq(fila)"
              ></button>
            </span>
          </td>
        </tr>
      </mv-list-table>
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiquidacionesTab {
  /** Each visit reads the list anew. */
  readonly visita = input.required<number>();

  private readonly escoltas = inject(EscoltasService);
  private readonly central = inject(CentralEscoltas);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  /**
   * Starts with the current month in Colombia; null once the field is emptied.
   */
  protected readonly perLiq = signal<string | null>(monthInColombia());
  // No row of another month stays: it would be paid under the wrong one.
  protected readonly lista = wholeList({
    of: computed(() => ({ visita: this.visita(), periodo: this.perLiq() })),
    // Only the month is sent. `visita` is part of the source because a new visit must trigger a
    // read even if the month is the same: going from 3 to 4 makes the computed value a new object.
    load: ({ periodo }) => this.escoltas.liquidaciones(periodo),
    onError: (error) => {
      this.central.err(error);
    },
  });

  protected readonly generando = operation();
  /**
   * Shared by approving and paying in all rows: while one decision is on its way, both buttons are
   * disabled in every row.
   */
  protected readonly decidiendo = operation();
  private readonly imprimiendo = operation();
  protected readonly pesos = pesos;
  protected readonly estado = estadoLiquidacion;

  /**
   * The service wants a string, so an emptied month goes out as an empty text. A refusal by the
   * server would be shown like any other error.
   */
  protected generarLiq(): void {
    this.generando.run(this.escoltas.generarLiq(this.perLiq() ?? ''), {
      done: ({ liquidaciones }) => {
        // The answer carries a count and no rows, so the list has to be read again. A count of 4
        // is told as "4 escolta(s).".
        this.central.ok('Liquidado', `${liquidaciones} escolta(s).`);
        this.lista.reload();
      },
      // The rows stay as they were; unlike in `decidir`, a failure here doesn't reload them.
      failed: (error) => {
        this.central.err(error);
      },
    });
  }

  /**
   * Sent without a question first, unlike a payment.
   */
  protected aprobarLiq({ _id }: LiquidacionEscolta): void {
    this.decidir(this.escoltas.aprobarLiq(_id), 'Aprobada');
  }

  /**
   * Nothing is sent until the question is answered. The amount shown is the row's total as last
   * read; the request carries the id and the reference but no amount.
   */
  protected async pagarLiq({ _id, externo_id, total }: LiquidacionEscolta): Promise<void> {
    const referencia = await this.questions.askText({
      header: 'Registrar el pago',
      message: ['Pago de ', { bold: pesos(total ?? 0) }, ' a ', { bold: externo_id?.nombre ?? '—' }],
      label: 'Referencia del pago (transferencia, comprobante…)',
      icon: 'pi-wallet',
      accept: 'Pagar',
      reject: 'Cancelar',
      optional: true,
    });
    // Compared with null and not tested for truth: null means the question was dismissed, while an
    // empty reference is a valid answer, as the field is optional, and the payment is registered.
    if (referencia !== null) this.decidir(this.escoltas.pagarLiq(_id, referencia), 'Pago registrado');
  }

  protected pdfLiq({ _id }: LiquidacionEscolta): void {
    // The request is passed on to pdfInNewTab instead of being run here, and has its own
    // operation, so a document can be made while a decision is pending.
    this.imprimiendo.run(pdfInNewTab(this.escoltas.pdfLiq(_id), 'cuenta-de-cobro.pdf'), {
      // The cause isn't passed on: each failure gets the same message.
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  /**
   * The common end of approving and paying, where `told` is the message for success. The list is
   * reloaded after either outcome, so the buttons follow the stored state: an approved draft comes
   * back with "Pagar" in place of "Aprobar".
   */
  private decidir(request: Observable<unknown>, told: string): void {
    this.decidiendo.run(request, {
      done: () => {
        this.central.ok(told);
        this.lista.reload();
      },
      failed: (error) => {
        this.central.err(error);
        // Somebody else was quicker, perhaps.
        this.lista.reload();
      },
    });
  }
}
