/*
 * Shows the balance of each client with the totals above it, and prints a client's statement of
 * account. One request brings both rows and totals: `lista` holds the answer, and `cifras` turns
 * its `kpis` into labelled, formatted figures. Printing works row by row through `imprimiendo` and
 * leaves the list as it is.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { pdfInNewTab } from '@core/files/made-pdf';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { groupedNumber, pesos } from '@core/names/words';
import { Amounts } from '@shared/page/amounts';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import type { CifrasCartera, FilaCartera } from './cartera';
import { FacturacionService } from './facturacion-service';
import { MesaFacturacion } from './mesa-facturacion';

/**
 * The figures keep this order. Each `campo` must be a key of `CifrasCartera`: `satisfies` checks
 * that, and `as const` keeps the keys literal so that they can index the answer.
 */
const CIFRAS = [
  { campo: 'saldo', label: 'Saldo por cobrar' },
  { campo: 'vencido', label: 'Vencido', color: 'text-red-700 dark:text-red-400' },
  { campo: 'con_mora', label: 'Clientes en mora', color: 'text-red-700 dark:text-red-400' },
  { campo: 'recaudo_mes', label: 'Recaudo del mes', color: 'text-green-700 dark:text-green-400' },
  { campo: 'mensual', label: 'Facturación mensual esperada' },
] as const satisfies readonly { campo: keyof CifrasCartera; label: string; color?: string }[];

/** Who owes what. */
@Component({
  selector: 'mv-cartera-tab',
  imports: [Amounts, LIST_PAGE, RowAction],
  templateUrl: './cartera-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarteraTab {
  private readonly api = inject(FacturacionService);
  private readonly mesa = inject(MesaFacturacion);

  protected readonly lista = wholeList({
    load: this.api.cartera,
    onError: (error) => {
      this.mesa.err(error, 'No se pudo cargar la cartera');
    },
  });
  protected readonly cifras = computed(() => {
    const kp = this.lista.answer()?.kpis ?? {};
    // A figure that is missing counts as 0. The empty `color` stands before the spread, so a
    // figure's own colour replaces it. `con_mora` counts clients, so it is grouped as a number and
    // not written as pesos.
    return CIFRAS.map(({ campo, ...cifra }) => {
      const valor = kp[campo] ?? 0;
      return { color: '', ...cifra, valor: campo === 'con_mora' ? groupedNumber(valor) : pesos(valor) };
    });
  });
  protected readonly imprimiendo = operations();
  protected readonly pesos = pesos;

  cargar(): void {
    this.lista.reload();
  }

  protected estadoCuenta({ _id, nombre }: FilaCartera): void {
    // The operation is taken by the client's identifier, so the state of one statement isn't mixed
    // up with that of another row.
    this.imprimiendo.of(_id).run(pdfInNewTab(this.api.estadoCuenta(_id), `Estado de cuenta ${nombre}.pdf`), { failed: this.mesa.falloPdf });
  }
}
