import { pesos } from '@core/names/words';
import type { RowsColumn } from '@shared/fields/rows-field';

const EDITABLES: readonly RowsColumn[] = [
  { field: 'descripcion', label: 'Concepto', as: 'text' },
  { field: 'cantidad', label: 'Cant.' },
  { field: 'valor_unitario', label: 'Valor unitario' },
];

/** The lines of a new document, and of a stored one, whose totals are those of the last save. */
export const LINEAS_MANUALES = EDITABLES;
export const LINEAS_DOCUMENTO: readonly RowsColumn[] = [
  ...EDITABLES,
  { field: 'total', label: 'Total', as: 'shown', show: (total) => pesos(total) },
];
