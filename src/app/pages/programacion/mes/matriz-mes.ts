/*
 * Draws the month of one post, which it gets ready-made as an input, and exports the same data to
 * Excel. Colours, codes and labels come from helpers that are only passed on to the template. The
 * export builds name and sheet from the matrix on screen, without asking the backend again, and
 * reports a failure through PlanTurnos.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { operation } from '@core/forms/operation';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { ExcelButton } from '@shared/page/excel-button';
import { Button } from 'primeng/button';
import { ChipTurno, COLOR_ABIERTO, COLOR_NOVEDAD, coloresCelda } from '../chip-turno';
import { PlanTurnos } from '../plan-turnos';
import { codigoCelda, DIAS_SEMANA, MatrizMes, tipo } from '../programacion';
import { archivoDeMatriz, hojaDeMatriz } from './matriz-excel';

/**
 * Sample code, colours and meaning of each entry. The colours of the shifts come from
 * `coloresCelda`, the function the template is given too, so a change there reaches the legend by
 * itself. 'D' stands here four times because the colour, not the letter, tells how the shift came
 * about.
 */
const LEYENDA = [
  ['D', coloresCelda({ t: 'D' }), 'día'],
  ['N', coloresCelda({ t: 'N' }), 'noche'],
  ['F', coloresCelda({ t: 'F' }), 'horario fijo'],
  ['D', coloresCelda({ t: 'D', o: 'cubierto' }), 'cubrió a otro'],
  ['D', coloresCelda({ t: 'D', m: 'reves' }), 'de noche a día'],
  ['D', coloresCelda({ t: 'D', o: 'adicional' }), 'adicional'],
  ['V', COLOR_NOVEDAD, 'novedad (V vacaciones, I incapacidad, P permiso, L licencia, S suspensión, R retiro)'],
] as const;

/** One post's month: its people by days, and what nobody covers. */
@Component({
  selector: 'mv-matriz-mes',
  imports: [ExcelButton, Button, ChipTurno],
  templateUrl: './matriz-mes.html',
  styles: `
    .matriz {
      width: 100%;
      border-collapse: separate;
      border-spacing: 0;
      font-size: 0.85rem;
    }
    th,
    td {
      padding: 0.35rem 0.6rem;
      border-top: 1px solid var(--p-content-border-color);
      text-align: left;
    }
    /* Whose row it is stays in view. */
    tr > :first-child {
      position: sticky;
      left: 0;
      z-index: 1;
      min-width: 11rem;
      background: var(--p-content-background);
    }
    tr > :last-child {
      text-align: right;
    }
    .dia {
      min-width: 1.75rem;
      padding-inline: 0.15rem;
      text-align: center;
    }
    .domingo {
      background: color-mix(in srgb, var(--p-surface-500), transparent 90%);
    }
  `,
  host: { class: 'card block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MatrizMesTabla {
  readonly matriz = input.required<MatrizMes>();

  protected readonly plan = inject(PlanTurnos);
  /**
   * Tracks the export apart from whatever else the page is saving.
   */
  protected readonly exportando = operation();

  protected readonly LEYENDA = LEYENDA;
  protected readonly ABIERTO = COLOR_ABIERTO;
  protected readonly iniciales = DIAS_SEMANA;
  /**
   * A template can only reach members of its class, so the imported functions and constants are
   * repeated as fields.
   */
  protected readonly colores = coloresCelda;
  protected readonly codigo = codigoCelda;
  protected readonly tipo = tipo;

  protected excel(): void {
    // Read once, so that file name and sheet come from the same matrix even if the input changes.
    const matriz = this.matriz();
    this.exportando.run(() => writeWorkbook(archivoDeMatriz(matriz), [hojaDeMatriz(matriz)]), {
      failed: (error) => {
        // The Spanish text is a fallback: a detail found in the error comes first, and a status of
        // 0 gets the message for being offline.
        this.plan.err(error, 'No fue posible generar el Excel.');
      },
    });
  }
}
