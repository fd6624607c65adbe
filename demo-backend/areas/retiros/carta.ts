/*
 * Builds the two documents of a termination as PDF, along with the suggested wording of the
 * letter. Both PDFs take the employee from the company's records and the letterhead from the
 * single configuration record, and both end with the signature block of `firmas`. The letter
 * prints the text stored with the termination and turns to `cartaSugerida` where there is none, so
 * the suggestion a user sees and the one that gets printed come from the same function.
 */
import { todayInColombia } from '@core/days/colombia';
import { ESTADOS_CONCEPTO } from '@pages/retiros/retiro';
import type { Content } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import { CONFIG_RETIROS, MOTIVOS_DE_RETIRO, RetiroGuardado } from '../../company/retiros';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { enPalabras, pdfFacts, pdfSignatures, pdfTable, pdfTitle } from '../../core/pdf-parts';

/** What the letter says where nobody has written another one. */
export function cartaSugerida(company: Company, retiro: RetiroGuardado): string {
  const empleado = company.empleados.need(retiro.employee_id);
  // The default steps in when the name is undefined; a name saved as empty text stays empty.
  const { empresa = 'La empresa' } = company.configRetiros.need(CONFIG_RETIROS);
  const dia = enPalabras(retiro.fecha_retiro);
  const cargo = cargoDe(company, empleado);
  const fin = 'Le agradecemos entregar los elementos a su cargo y reclamar su liquidación y los demás documentos de ley en Talento Humano.';
  // The keys are those of the motives, and one without its own wording gets the neutral sentence
  // below. Without `hechos`, the text for justa_causa carries a prompt in brackets to describe
  // them.
  const cuerpos: Readonly<Record<string, string>> = {
    renuncia_voluntaria: `Le informamos que ${empresa} acepta la renuncia que presentó al cargo de ${cargo}. Su último día de trabajo es el ${dia}.`,
    justa_causa: `Le informamos que ${empresa} termina su contrato de trabajo con justa causa a partir del ${dia}, por los siguientes hechos:\n\n${retiro.hechos || '(describa los hechos y la causal)'}`,
    mutuo_acuerdo: `De común acuerdo, ${empresa} y usted terminan el contrato de trabajo a partir del ${dia}.`,
    fin_obra: `Le informamos que la obra o labor para la que fue contratado termina el ${dia}, y con ella su contrato de trabajo.`,
    vencimiento_termino: `Le informamos que su contrato a término fijo vence el ${dia} y no será prorrogado.`,
  };
  return `${cuerpos[retiro.motivo] ?? `Le informamos que ${empresa} termina su contrato de trabajo a partir del ${dia}.`}\n\n${fin}`;
}

/**
 * The company stands on one side and the worker on the other, whose 'Recibido' confirms receipt.
 */
const firmas = (company: Company, nombre: string, cedula: string): Content => {
  const { representante, cargo_firma, empresa } = company.configRetiros.need(CONFIG_RETIROS);
  return pdfSignatures({ lines: [representante, cargo_firma, empresa] }, { lines: [nombre, `C.C. ${cedula}`, 'Recibido'] });
};

export function cartaPdf(company: Company, retiro: RetiroGuardado): Promise<FileAnswer> {
  const empleado = company.empleados.need(retiro.employee_id);
  const { ciudad, nit, empresa } = company.configRetiros.need(CONFIG_RETIROS);
  const nombre = nombrePropio(empleado);
  // The letter bears the day of notification, or today in Colombia while that is null. An empty
  // carta_texto counts as no text, which is why `||` is used for the body and `??` for the date.
  return pdf(`Carta de retiro ${nombre}.pdf`, {
    content: [
      ...pdfTitle('Comunicación de retiro', `${ciudad ?? ''}, ${enPalabras(retiro.fecha_notificacion ?? todayInColombia())}`, {
        nombre: empresa,
        nit,
      }),
      `Señor(a)\n${nombre}\nC.C. ${empleado.cedula}\n\n`,
      retiro.carta_texto || cartaSugerida(company, retiro),
      firmas(company, nombre, empleado.cedula),
    ],
  });
}

/**
 * Dated on the day it is made, whatever the notification says, because it shows the clearance as
 * it stands now. Made again after a line is settled, it shows other states.
 */
export function pazYSalvoPdf(company: Company, retiro: RetiroGuardado): Promise<FileAnswer> {
  const empleado = company.empleados.need(retiro.employee_id);
  const { ciudad, nit, empresa } = company.configRetiros.need(CONFIG_RETIROS);
  const nombre = nombrePropio(empleado);
  return pdf(`Paz y salvo ${nombre}.pdf`, {
    content: [
      ...pdfTitle('Paz y salvo', `${ciudad ?? ''}, ${enPalabras(todayInColombia())}`, { nombre: empresa, nit }),
      pdfFacts([
        ['Colaborador', `${nombre} · C.C. ${empleado.cedula}`],
        ['Cargo', cargoDe(company, empleado)],
        ['Motivo', MOTIVOS_DE_RETIRO[retiro.motivo]?.nombre ?? retiro.motivo],
        ['Último día', enPalabras(retiro.fecha_retiro)],
      ]),
      pdfTable(
        ['Concepto', 'Estado', 'Observación'],
        retiro.paz_y_salvo.map(({ item, estado, obs }) => [item, ESTADOS_CONCEPTO[estado], obs || '—']),
        ['*', 80, '*'],
      ),
      firmas(company, nombre, empleado.cedula),
    ],
  });
}
