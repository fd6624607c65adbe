/*
 * Draws the reports of a service in the order in which they are given, and offers the decisions on
 * its expenses. It changes nothing itself: a press sends the report and one of the fixed decisions
 * out through `decidir`, and the parent makes the request and later passes in the new reports. An
 * expense without a decision counts as pending. An approved one loses its buttons, while a
 * rejected one keeps them and can still be approved.
 */
import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Estado, pesos } from '@core/names/words';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Miniaturas } from '@shared/viewers/miniaturas';
import { Button } from 'primeng/button';
import type { GastoEscolta, ReporteEscolta } from '../reporte-escolta';

/**
 * What a press hands to the parent, which needs the id of the report to say which expense is
 * meant.
 */
export interface DecisionGasto {
  reporte: ReporteEscolta;
  /**
   * `Required` makes each decision spell out all its parts, false included: a rejection says
   * expressly that nothing is reimbursed or charged.
   */
  decision: Required<GastoEscolta>;
}

/**
 * Kinds that aren't listed get the grey border in `bordeDe`; `Partial` makes the compiler ask for
 * that fallback. The class names are written out whole because Tailwind finds them as text in the
 * source and can't see names that are put together at run time.
 */
const BORDES: Readonly<Partial<Record<string, string>>> = {
  panico: 'border-red-500',
  novedad: 'border-red-500',
  final: 'border-green-500',
};
/**
 * Holds only the two decided states. Others, "pendiente" among them, get the warning colour in
 * `estadoGasto`.
 */
const COLORES: Readonly<Partial<Record<string, Estado['severity']>>> = { aprobado: 'success', rechazado: 'danger' };

/** The three ways to decide an expense. */
const DECISIONES: readonly { label: string; danger?: boolean; decision: Required<GastoEscolta> }[] = [
  { label: 'Aprobar y reembolsar', decision: { estado: 'aprobado', reembolsar: true, cobrar: false } },
  { label: 'Aprobar, reembolsar y cobrar', decision: { estado: 'aprobado', reembolsar: true, cobrar: true } },
  { label: 'Rechazar', danger: true, decision: { estado: 'rechazado', reembolsar: false, cobrar: false } },
];

/** Everything that was reported of a service, with the expenses to decide. */
@Component({
  selector: 'mv-linea-tiempo-escolta',
  imports: [Button, DecimalPipe, FechaPipe, Miniaturas, NgTemplateOutlet, StateTag],
  template: `
    <ol class="grid gap-3">
      @for (reporte of reportes(); track reporte._id) {
        <li class="border-l-3 pl-3 {{ bordeDe(reporte) }} wrap-anywhere">
          <p>
            <strong>{{ tipos()[reporte.tipo] ?? reporte.tipo }}</strong>
            @if (reporte.subtipo) {
              · {{ reporte.subtipo }}
            }
          </p>
          <p class="tabular text-xs text-surface-500 dark:text-surface-400">
            {{ reporte.at | mvDate: 'dm' }}
            @if (reporte.autor) {
              · {{ reporte.autor }}
            }
            @if (reporte.sin_senal) {
              · enviado sin señal
            }
          </p>
          @if (reporte.texto) {
            <p class="whitespace-pre-line">{{ reporte.texto }}</p>
          }
          @if (reporte.tipo === 'temperatura') {
            <p class="tabular">{{ reporte.valor | number }} °C</p>
          }
          @for (item of reporte.checklist; track $index) {
            <p class="text-sm {{ item.cumple ? 'text-surface-500 dark:text-surface-400' : 'text-red-600 dark:text-red-400' }}">
              {{ item.cumple ? '✓' : '✗' }} {{ item.item }}
            </p>
          }
          @if (reporte.tipo === 'gasto') {
            <ng-container [ngTemplateOutlet]="gasto" [ngTemplateOutletContext]="{ $implicit: reporte }" />
          }
          <mv-miniaturas [urls]="reporte.fotos" [width]="84" />
        </li>
      } @empty {
        <li class="text-sm text-surface-500 dark:text-surface-400">El servicio aún no tiene reportes.</li>
      }
    </ol>

    <ng-template #gasto let-reporte>
      <p class="tabular">
        {{ pesos(reporte.valor) }} · <mv-state-tag [estado]="estadoGasto(reporte)" />
        @if (reporte.gasto?.reembolsar) {
          · se reembolsa
        }
        @if (reporte.gasto?.cobrar) {
          · se cobra al cliente
        }
      </p>
      @if (decide() && reporte.gasto?.estado !== 'aprobado') {
        <div class="mt-1 flex flex-wrap gap-1">
          @for (opcion of decisiones; track opcion.label) {
            <p-button
              size="small"
              [text]="true"
              [label]="opcion.label"
              [severity]="opcion.danger ? 'danger' : null"
              [disabled]="busy()"
              (onClick)="decidir.emit({ reporte, decision: opcion.decision })"
            />
          }
        </div>
      }
    </ng-template>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineaTiempo {
  /**
   * Tracked by `_id` in the template, so the ids must be unique; a report that comes again in a
   * later reading keeps its element.
   */
  readonly reportes = input.required<readonly ReporteEscolta[]>();
  /** Names of the kinds. */
  readonly tipos = input<Readonly<Record<string, string>>>({});
  /** Whether expenses can be decided here. */
  readonly decide = input(false);
  /**
   * Disables the buttons of all the expenses together, not just those of the one being decided.
   */
  readonly busy = input(false);
  /**
   * Emitting marks nothing here: the state on the screen changes only when `reportes` brings the
   * decided expense.
   */
  readonly decidir = output<DecisionGasto>();

  /**
   * A template reaches only members of its class, so the constant and the function of the module
   * are passed on here.
   */
  protected readonly decisiones = DECISIONES;
  protected readonly pesos = pesos;
  /**
   * "panico" gives the red border, "final" the green one, and "temperatura", which has no entry,
   * the grey one.
   */
  protected readonly bordeDe = ({ tipo }: ReporteEscolta): string => BORDES[tipo] ?? 'border-surface-300 dark:border-surface-600';
  protected readonly estadoGasto = ({ gasto }: ReporteEscolta): Estado => {
    // Covers both a missing `gasto` and one without a state: the label becomes "pendiente", which
    // has no colour of its own and so gets 'warn'. "aprobado" gives 'success' and "rechazado"
    // 'danger'.
    const label = gasto?.estado ?? 'pendiente';
    return { label, severity: COLORES[label] ?? 'warn' };
  };
}
