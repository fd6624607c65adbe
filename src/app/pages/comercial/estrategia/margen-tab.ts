/*
 * Shows how much the quotations of a state and a year leave, as a few total figures and a sortable
 * table. The two filter signals join in one computed, each change of which makes `margen` load
 * again. That single answer feeds the figures, the rows and the target against which a row is
 * coloured, so the three always speak of the same request. The table makes no request of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Estado, groupedNumber, numberIn, Opcion, pesos } from '@core/names/words';
import { Amounts } from '@shared/page/amounts';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { of } from 'rxjs';
import { EstadoCotizacion } from '../cotizacion';
import { MargenCotizacion, MargenCotizaciones, pct } from '../estrategia';
import { EstrategiaService } from '../estrategia-service';
import { avisoDeFalla } from './avisos';

/**
 * The satisfies clause rejects a value that is not a state of a quotation, while `as const` keeps
 * the exact literals.
 */
const ESTADOS = [
  { value: 'aceptada', label: 'Aceptadas' },
  { value: 'enviada', label: 'Enviadas' },
  { value: 'borrador', label: 'Borradores' },
  { value: 'rechazada', label: 'Rechazadas' },
] as const satisfies readonly (Opcion & { value: EstadoCotizacion })[];

/** What the quotations leave, the worst ones first. */
@Component({
  selector: 'mv-margen-tab',
  imports: [Amounts, LIST_PAGE, DiaPipe, FailedPanel, FormsModule, InputText, Select],
  templateUrl: './margen-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MargenTab {
  private readonly api = inject(EstrategiaService);
  private readonly falla = avisoDeFalla();

  /**
   * A copy, because the constant is a read-only tuple.
   */
  protected readonly estados = [...ESTADOS];
  protected readonly mgEstado = signal<EstadoCotizacion>('aceptada');
  /**
   * Kept as text, and taken from the clock and time zone of the browser.
   */
  protected readonly mgAnio = signal(String(new Date().getFullYear()));
  /**
   * The names estado and anio reach the server as they are, because the service passes this object
   * on as the query.
   */
  private readonly filtro = computed(() => ({ estado: this.mgEstado(), anio: this.mgAnio() }));

  protected readonly margen = latest({
    of: this.filtro,
    keep: true,
    load: this.api.margen,
    onError: (error) => {
      this.falla(error, 'No se pudo calcular el margen');
    },
  });
  /**
   * Fed by the value of `margen`, so it follows each new answer without being reloaded by hand.
   */
  protected readonly lista = wholeList<MargenCotizacion, object, MargenCotizaciones>({
    of: this.margen.value,
    // The items are already here; `of` only gives them the observable form that a load must have.
    load: ({ items }) => of({ items }),
    keep: true,
    key: 'numero',
    size: 30,
    sort: { field: 'margen_bruto', order: 'asc' },
    sortBy: {
      personas: ({ personas }) => personas,
      valor: ({ valor }) => valor,
      costos: ({ costos }) => costos,
      utilidad_bruta: ({ utilidad_bruta }) => utilidad_bruta,
      // Also the order at the start, ascending: margins of 12, -5 and 3 appear as -5, 3 and 12.
      margen_bruto: ({ margen_bruto }) => margen_bruto,
      margen_neto: ({ margen_neto }) => margen_neto,
    },
  });
  protected readonly figuras = computed(() => {
    const totales = this.margen.value()?.totales;
    // Before the first answer there are no figures, rather than figures of zero.
    if (!totales) return [];
    return [
      { valor: pesos(totales.valor), label: 'Valor mensual' },
      { valor: pesos(totales.costos), label: 'Costos' },
      { valor: pesos(totales.utilidad_bruta), label: `Utilidad bruta · ${pct(totales.margen_bruto)}` },
      { valor: pesos(totales.utilidad_neta), label: `Utilidad neta · ${pct(totales.margen_neto)}` },
      { valor: String(totales.en_perdida), label: 'Con costo mayor al precio' },
    ];
  });
  protected readonly pesos = pesos;
  protected readonly numero = groupedNumber;
  protected readonly pct = pct;

  cargar(): void {
    // Reloading the margin is enough, since the table and the figures derive from it.
    this.margen.reload();
  }

  protected tagDe({ margen_bruto }: MargenCotizacion): Estado {
    // Without an answer the target counts as 0, and then no margin gets the warning colour.
    const [margen, objetivo] = [numberIn(margen_bruto), this.margen.value()?.objetivo ?? 0];
    if (margen === null) return { label: '—', severity: 'secondary' };
    // With a target of 15, a margin of -2 is danger, 10 is warn and 15 itself is success, because
    // only what lies below the target warns.
    return { label: pct(margen), severity: margen < 0 ? 'danger' : margen < objetivo ? 'warn' : 'success' };
  }
}
