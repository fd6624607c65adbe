/*
 * Turns a simulated quotation into the three sheets of a workbook: a summary, one row per service,
 * and the expenses. Everything is computed from the arguments and returned as plain rows, with
 * nothing fetched or saved. The rows carry cell values, while each sheet also says which labels
 * are amounts and how wide its columns are.
 */
import type { Cell, Sheet } from '@core/spreadsheets/workbook';
import type { Cotizacion, SimulacionCotizacion } from '../cotizacion';

/**
 * With null the file name falls back to "cotizacion" and the summary shows "(sin guardar)". In the
 * name, each run of other characters becomes one underscore, so "COT 12 / 2026" gives
 * "COT_12_2026".
 */
type Cabeza = Pick<Cotizacion, 'numero' | 'empresa'> | null;

/** "Costeo_COT-2026-0012.xlsx" */
export const nombreDelLibro = (cotizacion: Cabeza): string =>
  `Costeo_${(cotizacion?.numero ?? 'cotizacion').replace(/[^A-Za-z0-9-]+/g, '_')}.xlsx`;

/**
 * Spelled exactly like the headings further down, so a renamed heading has to be renamed here too.
 * Services and expenses share this list, though some entries occur in just one of them.
 */
const MONTOS = [
  ...['Valor unitario', 'Valor mensual', 'Tarifa mínima', 'Nómina', 'Dotación', 'Gastos', 'Variables', 'Costo', 'Utilidad'],
  ...['Valor anual', 'Mensual'],
];

/** What a quotation costs and leaves, for whoever works on with it in a spreadsheet. */
export function hojasDeCosteo({ items, resultado }: SimulacionCotizacion, cotizacion: Cabeza): Sheet[] {
  const { resumen, operacionales, variables } = resultado;
  // The list may be absent from the result; the empty default keeps the length check below from
  // failing.
  const supervisores = resultado.supervisores ?? [];
  const resumenRows: Cell[][] = [
    ['Cotización', cotizacion?.numero ?? '(sin guardar)'],
    ['Cliente', cotizacion?.empresa ?? ''],
    [],
    ['Valor mensual antes de IVA', resumen.valor],
    ['Base AIU', resumen.base_aiu],
    ['IVA', resumen.iva],
    ['Total con IVA', resumen.total],
    [],
    ['Nómina (devengado)', resumen.nomina],
    ['Seguridad social y parafiscales', resumen.seguridad_social],
    ['Prestaciones sociales', resumen.prestaciones],
    ['Gastos operacionales', resumen.operacionales],
    ['Costos variables', resumen.variables],
    ['Total costos', resumen.total_costos],
    [],
    ['Utilidad bruta', resumen.utilidad_bruta],
    ['Margen bruto %', resumen.margen_bruto],
    [`Impuesto de renta (${resumen.renta_pct}%)`, resumen.renta],
    ['Utilidad neta', resumen.utilidad_neta],
    ['Margen neto %', resumen.margen_neto],
    ['Margen objetivo %', resumen.margen_objetivo],
  ];
  const servicios: Cell[][] = [
    [
      ...['Servicio', 'Detalle', 'Cantidad', 'Personas', 'Valor unitario', 'Valor mensual', 'Tarifa mínima'],
      ...['Nómina', 'Dotación', 'Gastos', 'Variables', 'Costo', 'Utilidad', 'Margen %'],
    ],
    ...items.map(({ descripcion, detalle, cantidad, valor_unitario, valor_total, decreto, costo }) => [
      ...[descripcion ?? '', detalle ?? '', cantidad, costo.personas, valor_unitario, valor_total, decreto ?? ''],
      ...[costo.nomina, costo.dotacion, costo.gastos, costo.variables, costo.costo, costo.utilidad, costo.margen],
    ]),
  ];
  // The two tables share six columns. The empty fourth cell of a variable cost keeps its base
  // value and amount in columns five and six, under the yearly and monthly amounts of the first
  // table.
  const gastos: Cell[][] = [
    ['Concepto', 'Base', 'Factor', 'Cantidad', 'Valor anual', 'Mensual'],
    ...operacionales.map(({ concepto, base, factor, cantidad, valor_anual, mensual }) => [
      ...[concepto, base, factor, cantidad, valor_anual, mensual],
    ]),
    [],
    ['Costos variables', 'Base', '%', '', 'Valor base', 'Monto'],
    ...variables.map(({ concepto, base, pct, valor_base, monto }) => [concepto, base, pct, '', valor_base, monto]),
  ];
  if (supervisores.length) {
    gastos.push(
      [],
      ['Supervisión', 'Cantidad', 'Salario', '', '', 'Total mensual'],
      ...supervisores.map(({ cargo, concepto, cantidad, salario, total }) => [
        ...[cargo || concepto || 'Supervisor', cantidad, salario, '', '', total],
      ]),
    );
  }
  // In the summary the labels stand in the first cell of each row, so the amounts are picked by
  // row. "Margen bruto %" ends in a percent sign and drops out; "Impuesto de renta (35%)" ends in
  // a parenthesis and stays.
  return [
    {
      name: 'Resumen',
      rows: resumenRows,
      amounts: resumenRows.map(([what]) => String(what)).filter((what) => !what.endsWith('%')),
      widths: [36, 22],
    },
    { name: 'Servicios', rows: servicios, headings: 1, amounts: MONTOS, widths: [28, 34, 10, 10, 16, 16, 16, 14, 12, 12, 12, 14, 14, 10] },
    { name: 'Gastos', rows: gastos, headings: 1, amounts: MONTOS, widths: [34, 14, 10, 10, 16, 16] },
  ];
}
