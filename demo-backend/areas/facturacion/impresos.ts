/*
 * Builds the printed billing document and a client's account statement as PDFs. Both start with
 * the heading from `cabeza`, then pass a file name and a pdfmake content list to `pdf`. The money
 * comes already worked out in `Cuentas`; here it is only formatted, apart from the line totals
 * taken from `totalDe` and the two sums of the statement. Nothing is stored or changed.
 */
import { todayInColombia } from '@core/days/colombia';
import { groupedNumber, pesos } from '@core/names/words';
import type { ClienteFacturacion } from '@pages/facturacion/cliente-facturacion';
import type { ConfiguracionFacturacion } from '@pages/facturacion/configuracion-facturacion';
import type { Content } from 'pdfmake/interfaces';
import { Cuentas, FacturaGuardada, totalDe } from '../../company/cobros';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { amount, GREY, mesEnPalabras, pdfDay, pdfLetterhead, pdfTable, pdfTotals, right } from '../../core/pdf-parts';
import { sum } from '../../core/sum';
import type { Emitida } from './cartera';

/** Whose document it is, what it is, and for whom. */
const cabeza = (
  { empresa }: ConfiguracionFacturacion,
  titulo: string,
  { nombre, nit, direccion, ciudad }: ClienteFacturacion,
): Content[] => [
  pdfLetterhead(empresa),
  { text: titulo, fontSize: 17, bold: true, margin: [0, 0, 0, 10] },
  { text: nombre, bold: true },
  { text: [nit && `NIT ${nit}`, direccion, ciudad].filter(Boolean).join(' · '), color: GREY, margin: [0, 0, 0, 12] },
];

/** The document as the client gets it. */
export function documentoPdf(
  { numero, periodo, fecha, vencimiento, items, notas, anulada_motivo }: FacturaGuardada,
  { estado, subtotal, iva, total, pagado, saldo }: Cuentas,
  cliente: ClienteFacturacion,
  reglas: ConfiguracionFacturacion,
): Promise<FileAnswer> {
  // Serves as both the heading and the file name. Without a type it falls back to `Documento`, and
  // a document that has no number yet shows `(borrador)` in its place.
  const titulo = `${reglas.tipo || 'Documento'} ${numero ?? '(borrador)'}`;
  // The suffix appears only in `aiu` mode: with an `iva` of 19 and an `aiu` of 10 the label reads
  // "IVA 19 % sobre el AIU (10 %)". In `ninguno` mode the label shows 0 % whatever `reglas.iva`
  // holds. These rates are only text, since the amount beside them is the `iva` of `Cuentas`.
  const sobre = reglas.modo === 'aiu' ? ` sobre el AIU (${groupedNumber(reglas.aiu)} %)` : '';
  const sumas = [
    ['Subtotal', subtotal],
    [`IVA ${groupedNumber(reglas.modo === 'ninguno' ? 0 : reglas.iva)} %${sobre}`, iva],
    ['Total', total],
  ] as const;
  // Optional parts are spread from an empty object or array, so a missing one leaves no key and no
  // blank block. Only drafts and annulled documents get a watermark, and the paid line is left
  // blank while `pagado` is 0.
  return pdf(`${titulo}.pdf`, {
    ...(estado === 'borrador' || estado === 'anulada' ? { watermark: { text: estado.toUpperCase(), opacity: 0.08 } } : {}),
    content: [
      ...cabeza(reglas, titulo, cliente),
      {
        text: [
          `Servicios de ${mesEnPalabras(periodo)}`,
          fecha && `emitida el ${pdfDay(fecha)}`,
          vencimiento && `vence el ${pdfDay(vencimiento)}`,
        ]
          .filter(Boolean)
          .join(' · '),
      },
      ...(anulada_motivo ? [{ text: `Anulada: ${anulada_motivo}`, color: '#b91c1c' }] : []),
      pdfTable(
        ['Concepto', 'Cant.', 'Valor unitario', 'Total'],
        items.map((linea) => [
          linea.descripcion,
          ...[right(groupedNumber(linea.cantidad)), amount(linea.valor_unitario), amount(totalDe(linea))],
        ]),
        ['*', 'auto', 'auto', 'auto'],
      ),
      pdfTotals(sumas),
      pagado ? { text: `Pagado ${pesos(pagado)} · Saldo ${pesos(saldo)}`, alignment: 'right', margin: [0, -8, 0, 16] } : '',
      ...[notas, reglas.pie, reglas.resolucion].flatMap((text): Content[] => (text ? [{ text, fontSize: 9, margin: [0, 0, 0, 8] }] : [])),
    ],
  });
}

/** All that a client was billed and has paid. */
export function estadoCuentaPdf(
  cliente: ClienteFacturacion,
  emitidas: readonly Emitida[],
  reglas: ConfiguracionFacturacion,
): Promise<FileAnswer> {
  // The balance takes in each document, the overdue sum only those with a nonzero `dias_mora`.
  // With balances of 100 and 50, where only the second is 3 days late, the statement reads 150 and
  // 50.
  const saldo = sum(emitidas, ({ cuentas }) => cuentas.saldo);
  const vencido = sum(emitidas, ({ cuentas }) => (cuentas.dias_mora ? cuentas.saldo : 0));
  // Rows keep the order of `emitidas`, so the caller decides the sorting. A late document shows
  // its days after the due date, as in "(3 d)". The arrow around `amount` matters because `map`
  // also passes an index, which must not reach it as a second argument.
  return pdf(`Estado de cuenta ${cliente.nombre}.pdf`, {
    content: [
      ...cabeza(reglas, `Estado de cuenta al ${pdfDay(todayInColombia())}`, cliente),
      { text: `Saldo ${pesos(saldo)} · Vencido ${pesos(vencido)}`, bold: true, fontSize: 13 },
      pdfTable(
        ['Número', 'Mes', 'Vence', 'Total', 'Pagado', 'Saldo'],
        emitidas.map(({ numero, periodo, vencimiento, cuentas }) => [
          ...[numero ?? '', mesEnPalabras(periodo), `${pdfDay(vencimiento)}${cuentas.dias_mora ? ` (${cuentas.dias_mora} d)` : ''}`],
          ...[cuentas.total, cuentas.pagado, cuentas.saldo].map((valor) => amount(valor)),
        ]),
        ['auto', '*', 'auto', 'auto', 'auto', 'auto'],
      ),
      ...(reglas.pie ? [{ text: reglas.pie, fontSize: 9 }] : []),
    ],
  });
}
