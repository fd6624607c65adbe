import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { CeldaTurno } from './programacion';

const COLORES = {
  D: 'bg-amber-100 text-amber-900 dark:bg-amber-400/20 dark:text-amber-200',
  N: 'bg-indigo-100 text-indigo-900 dark:bg-indigo-400/25 dark:text-indigo-200',
  F: 'bg-teal-100 text-teal-900 dark:bg-teal-400/20 dark:text-teal-200',
  novedad: 'bg-surface-200 text-surface-800 dark:bg-surface-700 dark:text-surface-100',
  abierto: 'bg-red-700 text-white',
};

const MARCAS = {
  reves: 'ring-2 ring-red-500 ring-inset',
  cubierto: 'ring-2 ring-green-600 ring-inset dark:ring-green-400',
  adicional: 'outline-2 -outline-offset-1 outline-dashed outline-violet-500',
};

export const colorTurno = (turno: string): string => (turno === 'D' || turno === 'N' ? COLORES[turno] : COLORES.F);
export const COLOR_NOVEDAD = COLORES.novedad;

/** Whoever comes off the night covers somebody anyway; that the shift is beyond the plan is told besides. */
function marcaDe({ m, o }: Pick<CeldaTurno, 'm' | 'o'>): string {
  const quien = m === 'reves' ? MARCAS.reves : o === 'cubierto' ? MARCAS.cubierto : '';
  return o === 'adicional' ? `${quien} ${MARCAS.adicional}` : quien;
}

/** One letter for a shift or a novelty, in its colour. */
@Component({
  selector: 'mv-chip-turno',
  template: `<ng-content />`,
  host: {
    class: 'inline-grid h-5 min-w-5 place-items-center rounded px-1 text-xs font-semibold',
    '[class]': 'colores()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChipTurno {
  readonly colores = input.required<string>();
}

/** The colours of an entry in the month, with what marks it. */
export const coloresCelda = (celda: CeldaTurno): string => (celda.nov ? COLORES.novedad : `${colorTurno(celda.t)} ${marcaDe(celda)}`);
export const COLOR_ABIERTO = COLORES.abierto;
