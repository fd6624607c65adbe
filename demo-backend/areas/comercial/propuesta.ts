import { pesos } from '@core/names/words';
import type { Cotizacion, SimulacionCotizacion } from '@pages/comercial/cotizacion';
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces';
import type { Parametros } from '../../company/precios';

const AZUL = '#0f2a5c';

/** The quotation as the client reads it: prices, none of our costs. */
export function propuesta(
  { numero, fecha, empresa, modalidad, condiciones, valor_agregado, vigencia_dias }: Cotizacion,
  { items, subtotal, aiu_pct, base_iva, iva_pct, iva, total }: SimulacionCotizacion,
  parametros: Parametros,
  contacto?: string | null,
): TDocumentDefinitions {
  const heading = (text: string): Content => ({ text, bold: true, color: AZUL, margin: [0, 14, 0, 4] });
  const right = (text: string, bold = false): Content => ({ text, alignment: 'right', bold });
  const ventajas = (valor_agregado ?? '').split('\n').filter((line) => line.trim());
  return {
    content: [
      { text: parametros.empresa ?? '', bold: true, fontSize: 16, color: AZUL },
      { text: `NIT ${parametros.nit ?? ''}`, color: '#64748b' },
      { text: `${parametros.ciudad ?? ''}, ${fecha}`, margin: [0, 16, 0, 10] },
      { text: ['Señores\n', { text: empresa, bold: true }, contacto ? `\nAtn. ${contacto}` : ''] },
      { text: `Propuesta ${numero}`, bold: true, fontSize: 14, margin: [0, 16, 0, 8] },
      {
        layout: 'lightHorizontalLines',
        table: {
          headerRows: 1,
          widths: ['*', 40, 90, 90],
          body: [
            [{ text: 'Servicio', bold: true }, right('Cant.', true), right('Valor mensual', true), right('Total', true)],
            ...items.map(({ descripcion, detalle, cantidad, valor_unitario, valor_total }) => [
              [descripcion ?? '', { text: detalle ?? '', fontSize: 9, color: '#64748b' }],
              ...[right(String(cantidad)), right(pesos(valor_unitario)), right(pesos(valor_total))],
            ]),
          ],
        },
      },
      { text: `Subtotal ${pesos(subtotal)}`, alignment: 'right', margin: [0, 10, 0, 0] },
      { text: `IVA ${iva_pct} % sobre el AIU (${aiu_pct} %: ${pesos(base_iva)}) ${pesos(iva)}`, alignment: 'right' },
      { text: `Total mensual ${pesos(total)}`, alignment: 'right', bold: true, fontSize: 13, margin: [0, 4, 0, 0] },
      ...(ventajas.length ? [heading('Valor agregado'), { ul: ventajas }] : []),
      ...(condiciones ? [heading('Condiciones'), condiciones] : []),
      ...(vigencia_dias
        ? [{ text: `Esta propuesta vale por ${vigencia_dias} días.`, margin: [0, 10, 0, 0] as [number, number, number, number] }]
        : []),
      { text: `\n\n${parametros.representante ?? ''}\n${parametros.empresa ?? ''}` },
    ],
    footer: modalidad === 'decreto' ? { text: parametros.cotizacion_nota_decreto ?? '', fontSize: 8, alignment: 'center' } : undefined,
  };
}
