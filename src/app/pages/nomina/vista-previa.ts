import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { formatPesos } from './desprendible';
import type { RegistroLeido } from './nomina-excel';

const ALTO_FILA = 38;
/** So many rows are drawn at once; a shorter payroll is drawn whole. */
const VENTANA = 80;
/** Rows by which the window moves. */
const PASO = 20;

/** Every payslip of a file before it is stored. Of a long payroll only the rows in view are drawn. */
@Component({
  selector: 'mv-vista-previa-nomina',
  template: `
    <table
      class="list-table min-w-[56rem] table-fixed text-sm"
      aria-label="Desprendibles del archivo"
      [attr.aria-rowcount]="registros().length + 1"
    >
      <thead class="sticky top-0 z-1 bg-surface-0 dark:bg-surface-900">
        <tr aria-rowindex="1">
          <th class="w-32">Documento</th>
          <th>Nombre</th>
          <th>Cargo</th>
          <th class="w-32 text-right">Devengado</th>
          <th class="w-32 text-right">Deducciones</th>
          <th class="w-32 text-right">Neto</th>
        </tr>
      </thead>
      <tbody>
        <tr aria-hidden="true" [style.height.px]="desde() * alto"></tr>
        @for (registro of visibles(); track $index) {
          <tr
            class="*:truncate *:py-0!"
            [class]="dudosos().includes(registro) ? 'bg-amber-50 dark:bg-amber-400/10' : ''"
            [style.height.px]="alto"
            [attr.aria-rowindex]="desde() + $index + 2"
          >
            <td class="tabular">{{ registro.cedula }}</td>
            <td [title]="registro.nombre">{{ registro.nombre }}</td>
            <td class="text-surface-500 dark:text-surface-400" [title]="registro.cargo">{{ registro.cargo }}</td>
            <td class="tabular text-right">{{ pesos(registro.total_devengado) }}</td>
            <td class="tabular text-right">{{ pesos(registro.total_descuentos) }}</td>
            <td class="tabular text-right font-bold">{{ pesos(registro.neto_a_pagar) }}</td>
          </tr>
        }
        <tr aria-hidden="true" [style.height.px]="(registros().length - desde() - visibles().length) * alto"></tr>
      </tbody>
    </table>
  `,
  host: {
    // Browsers hold on to a row in view when others are drawn above it, and would scroll on by themselves.
    class: 'block max-h-80 overflow-auto [overflow-anchor:none] rounded-lg border border-surface-200 dark:border-surface-800',
    tabindex: '0',
    role: 'region',
    'aria-label': 'Vista previa de la nómina',
    '(scroll)': 'mover()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VistaPreviaNomina {
  readonly registros = input.required<readonly RegistroLeido[]>();
  /** Those whose pay can't be right. */
  readonly dudosos = input<readonly RegistroLeido[]>([]);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly paso = signal(0);

  protected readonly alto = ALTO_FILA;
  protected readonly pesos = formatPesos;
  protected readonly desde = computed(() => Math.max(0, Math.min(this.paso() * PASO, this.registros().length - VENTANA)));
  protected readonly visibles = computed(() => this.registros().slice(this.desde(), this.desde() + VENTANA));

  protected mover(): void {
    // Some rows above those in view are drawn, too.
    this.paso.set(Math.max(0, Math.floor(this.host.scrollTop / ALTO_FILA / PASO) - 1));
  }
}
