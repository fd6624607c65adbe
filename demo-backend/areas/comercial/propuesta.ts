/*
 * Builds the PDF definition of a quotation for the client: letterhead, addressee, table of
 * services, totals, optional sections and signatures. The texts come from the stored quotation,
 * the figures from its simulation and the company's details from the parameters. Nothing is added
 * up here, so the document shows the simulation's amounts as they were given.
 */
import { pesos } from '@core/names/words';
import type { Cotizacion, SimulacionCotizacion } from '@pages/comercial/cotizacion';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import type { Parametros } from '../../company/precios';
import { amount, enPalabras, GREY, pdfHeading, pdfLetterhead, pdfSignatures, pdfTable, pdfTotals, right } from '../../core/pdf-parts';

/** The quotation as the client reads it: prices, none of our costs. */
export function propuesta(
  { numero, fecha, empresa, modalidad, condiciones, valor_agregado, vigencia_dias }: Cotizacion,
  { items, subtotal, aiu_pct, base_iva, iva_pct, iva, total }: SimulacionCotizacion,
  parametros: Parametros,
  contacto?: string | null,
): TDocumentDefinitions {
  // Each line becomes one bullet and blank lines are dropped: "A", an empty line and "B" give two.
  // Text of blank lines alone gives none, and then the heading is left out too.
  const ventajas = (valor_agregado ?? '').split('\n').filter((line) => line.trim());
  // Optional sections are spread as empty lists when they have nothing to say, so no heading
  // stands alone. A validity of 0 days counts as none. The small note at the end is printed only
  // for the "decreto" kind.
  return {
    info: { title: `Propuesta ${numero}` },
    content: [
      pdfLetterhead({ nombre: parametros.empresa, nit: parametros.nit }),
      { text: `${parametros.ciudad ?? ''}, ${enPalabras(fecha)}`, margin: [0, 0, 0, 10] },
      { text: ['Señores\n', { text: empresa, bold: true }, contacto ? `\nAtn. ${contacto}` : ''] },
      { text: `Propuesta ${numero}`, bold: true, fontSize: 17, margin: [0, 16, 0, 8] },
      pdfTable(
        ['Servicio', 'Cant.', 'Valor mensual', 'Total'],
        items.map(({ descripcion, detalle, cantidad, valor_unitario, valor_total }) => [
          [descripcion ?? '', { text: detalle ?? '', fontSize: 9, color: GREY }],
          ...[right(String(cantidad)), amount(valor_unitario), amount(valor_total)],
        ]),
        ['*', 'auto', 'auto', 'auto'],
      ),
      pdfTotals([
        ['Subtotal', subtotal],
        [`IVA ${iva_pct} % sobre el AIU (${aiu_pct} %: ${pesos(base_iva)})`, iva],
        ['Total mensual', total],
      ]),
      ...(ventajas.length ? [pdfHeading('Valor agregado'), { ul: ventajas }] : []),
      ...(condiciones ? [pdfHeading('Condiciones'), condiciones] : []),
      ...(vigencia_dias
        ? [{ text: `Esta propuesta vale por ${vigencia_dias} días.`, margin: [0, 10, 0, 0] as [number, number, number, number] }]
        : []),
      pdfSignatures({ lines: [parametros.representante, parametros.empresa] }),
      modalidad === 'decreto' ? { text: parametros.cotizacion_nota_decreto ?? '', fontSize: 8, color: GREY, margin: [0, 20, 0, 0] } : '',
    ],
  };
}
