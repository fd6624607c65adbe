/*
 * Lays out one settled person as a PDF payslip: the employer's heading, the facts of the worker, a
 * table of earnings, one of deductions and the net pay. The amounts are taken as settled, and just
 * the employer's name and tax number are looked up, in the rules for that month.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { groupedNumber } from '@core/names/words';
import type { ConceptoLiquidado } from '@pages/liquidacion-nomina/periodo-liquidacion';
import type { Content } from 'pdfmake/interfaces';
import { PersonaLiquidada, reglas } from '../../company/calculo-nomina';
import type { Company } from '../../company/company';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { amount, mesEnPalabras, pdfFacts, pdfTable, pdfTitle, pdfTotals, right } from '../../core/pdf-parts';

/** A person's payslip of a month, as the portal shows it. */
export function reciboPdf(company: Company, periodo: string, persona: PersonaLiquidada): Promise<FileAnswer> {
  // The earnings may be absent from the item, and then their table has only its total row.
  const { nombre, cedula, cargo, dias, devengados = [], deducciones, total_devengado, total_deducciones, neto } = persona;
  const { empresa_nombre, empresa_nit } = reglas(company, periodo).ajustes;
  // The total is passed in instead of being summed from the lines, so it matches the settled
  // figure. A missing or zero quantity leaves its cell blank.
  const tabla = (titulo: string, lineas: readonly ConceptoLiquidado[], total: number): Content =>
    pdfTable(
      [titulo, 'Cantidad', 'Valor'],
      [
        ...lineas.map(({ concepto, cantidad, valor }) => [concepto, right(cantidad ? groupedNumber(cantidad) : ''), amount(valor)]),
        [{ text: 'Total', bold: true }, '', amount(total, true)],
      ],
      ['*', 70, 90],
    );
  return pdf(`nomina-${periodo}-${cedula}.pdf`, {
    info: { title: `Desprendible de nómina ${mesEnPalabras(periodo)}` },
    content: [
      ...pdfTitle('Desprendible de nómina', mesEnPalabras(periodo), { nombre: empresa_nombre, nit: empresa_nit }),
      pdfFacts([
        ['Trabajador', `${nombre}, C.C. ${cedula}`],
        ['Cargo', capitalizePersonName(cargo)],
        ['Días', `${dias.trabajados} trabajados de ${dias.vigentes}`],
      ]),
      tabla('Devengado', devengados, total_devengado),
      tabla('Deducciones', deducciones, total_deducciones),
      pdfTotals([['Neto a pagar', neto]]),
    ],
  });
}
