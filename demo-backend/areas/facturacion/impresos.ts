import { todayInColombia } from '@core/days/colombia';
import { MESES } from '@core/days/days';
import { groupedNumber, pesos } from '@core/names/words';
import type { ClienteFacturacion } from '@pages/facturacion/cliente-facturacion';
import type { ConfiguracionFacturacion } from '@pages/facturacion/configuracion-facturacion';
import type { Content, TableCell } from 'pdfmake/interfaces';
import { Cuentas, FacturaGuardada, totalDe } from '../../company/cobros';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { pdfTable } from '../../core/pdf-parts';
import { sum } from '../../core/sum';
import type { Emitida } from './cartera';

const right = (text: string): TableCell => ({ text, alignment: 'right' });
const dia = (fecha: string | null | undefined): string => (fecha ? fecha.split('-').reverse().join('/') : '—');
const mes = (periodo: string): string => `${MESES[Number(periodo.slice(5)) - 1] ?? ''} ${periodo.slice(0, 4)}`;

/** Whose document it is, what it is, and for whom. */
const cabeza = (
  { empresa }: ConfiguracionFacturacion,
  titulo: string,
  { nombre, nit, direccion, ciudad }: ClienteFacturacion,
): Content[] => [
  { text: empresa?.nombre ?? '', color: '#0f2a5c', bold: true },
  {
    text: [empresa?.nit && `NIT ${empresa.nit}`, empresa?.telefono, empresa?.correo].filter(Boolean).join(' · '),
    color: '#64748b',
    fontSize: 9,
  },
  { text: titulo, fontSize: 17, bold: true, margin: [0, 14, 0, 10] },
  { text: nombre, bold: true },
  { text: [nit && `NIT ${nit}`, direccion, ciudad].filter(Boolean).join(' · '), color: '#64748b', margin: [0, 0, 0, 12] },
];

/** The document as the client gets it. */
export function documentoPdf(
  { numero, periodo, fecha, vencimiento, items, notas, anulada_motivo }: FacturaGuardada,
  { estado, subtotal, iva, total, pagado, saldo }: Cuentas,
  cliente: ClienteFacturacion,
  reglas: ConfiguracionFacturacion,
): Promise<FileAnswer> {
  const titulo = `${reglas.tipo || 'Documento'} ${numero ?? '(borrador)'}`;
  const sobre = reglas.modo === 'aiu' ? ` sobre el AIU (${groupedNumber(reglas.aiu)} %)` : '';
  const sumas = [`Subtotal ${pesos(subtotal)}`, `IVA ${groupedNumber(reglas.modo === 'ninguno' ? 0 : reglas.iva)} %${sobre} ${pesos(iva)}`];
  return pdf(`${titulo}.pdf`, {
    ...(estado === 'borrador' || estado === 'anulada' ? { watermark: { text: estado.toUpperCase(), opacity: 0.08 } } : {}),
    content: [
      ...cabeza(reglas, titulo, cliente),
      {
        text: [`Servicios de ${mes(periodo)}`, fecha && `emitida el ${dia(fecha)}`, vencimiento && `vence el ${dia(vencimiento)}`]
          .filter(Boolean)
          .join(' · '),
      },
      ...(anulada_motivo ? [{ text: `Anulada: ${anulada_motivo}`, color: '#b91c1c' }] : []),
      pdfTable(
        ['Concepto', 'Cant.', 'Valor unitario', 'Total'],
        items.map((linea) => [
          linea.descripcion,
          ...[groupedNumber(linea.cantidad), pesos(linea.valor_unitario), pesos(totalDe(linea))].map(right),
        ]),
        ['*', 45, 95, 95],
      ),
      { text: sumas.join('\n'), alignment: 'right' },
      { text: `Total ${pesos(total)}`, alignment: 'right', bold: true, fontSize: 13, margin: [0, 4, 0, 0] },
      { text: pagado ? `Pagado ${pesos(pagado)} · Saldo ${pesos(saldo)}` : '', alignment: 'right', margin: [0, 4, 0, 16] },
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
  const saldo = sum(emitidas, ({ cuentas }) => cuentas.saldo);
  const vencido = sum(emitidas, ({ cuentas }) => (cuentas.dias_mora ? cuentas.saldo : 0));
  return pdf(`Estado de cuenta ${cliente.nombre}.pdf`, {
    content: [
      ...cabeza(reglas, `Estado de cuenta al ${dia(todayInColombia())}`, cliente),
      { text: `Saldo ${pesos(saldo)} · Vencido ${pesos(vencido)}`, bold: true, fontSize: 13 },
      pdfTable(
        ['Número', 'Mes', 'Vence', 'Total', 'Pagado', 'Saldo'],
        emitidas.map(({ numero, periodo, vencimiento, cuentas }) => [
          ...[numero ?? '', mes(periodo), `${dia(vencimiento)}${cuentas.dias_mora ? ` (${cuentas.dias_mora} d)` : ''}`],
          ...[cuentas.total, cuentas.pagado, cuentas.saldo].map((valor) => right(pesos(valor))),
        ]),
        [56, 50, '*', 72, 72, 72],
      ),
      ...(reglas.pie ? [{ text: reglas.pie, fontSize: 9 }] : []),
    ],
  });
}
