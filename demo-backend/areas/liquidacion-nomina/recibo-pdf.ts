import { groupedNumber, pesos } from '@core/names/words';
import type { ConceptoLiquidado } from '@pages/liquidacion-nomina/periodo-liquidacion';
import type { Content } from 'pdfmake/interfaces';
import { PersonaLiquidada, reglas } from '../../company/calculo-nomina';
import type { Company } from '../../company/company';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfTable, pdfTitle } from '../../core/pdf-parts';
import { nombreMes } from './periodos';

/** A person's payslip of a month, as the portal shows it. */
export function reciboPdf(company: Company, periodo: string, persona: PersonaLiquidada): Promise<FileAnswer> {
  const { nombre, cedula, cargo, dias, devengados = [], deducciones, total_devengado, total_deducciones, neto } = persona;
  const { empresa_nombre, empresa_nit } = reglas(company).ajustes;
  const tabla = (titulo: string, lineas: readonly ConceptoLiquidado[], total: number): Content =>
    pdfTable(
      [titulo, 'Cantidad', 'Valor'],
      [
        ...lineas.map(({ concepto, cantidad, valor }) => [
          concepto,
          cantidad ? groupedNumber(cantidad) : '',
          { text: pesos(valor), alignment: 'right' as const },
        ]),
        [{ text: 'Total', bold: true }, '', { text: pesos(total), bold: true, alignment: 'right' as const }],
      ],
      ['*', 70, 100],
    );
  return pdf(`nomina-${periodo}-${cedula}.pdf`, {
    content: [
      ...pdfTitle('Desprendible de nómina', nombreMes(periodo)),
      pdfFacts([
        ['Empresa', [empresa_nombre, empresa_nit && `NIT ${empresa_nit}`].filter(Boolean).join(' · ')],
        ['Trabajador', `${nombre}, C.C. ${cedula}`],
        ['Cargo', cargo],
        ['Días', `${dias.trabajados} trabajados de ${dias.vigentes}`],
      ]),
      tabla('Devengado', devengados, total_devengado),
      tabla('Deducciones', deducciones, total_deducciones),
      { text: `Neto a pagar: ${pesos(neto)}`, bold: true, fontSize: 14, alignment: 'right' },
    ],
  });
}
