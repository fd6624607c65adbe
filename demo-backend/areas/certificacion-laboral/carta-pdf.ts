/*
 * Builds the employment letter as PDF bytes from an employee and values the caller has already
 * settled, such as the code, the day and the signer. cartaPdf forms the names and clauses, takes
 * the period of service from periodoLaborado, and has trazo turn the stored signature into a data
 * URL. Nothing is stored here: the caller keeps the bytes.
 */
import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { labelOf } from '@core/names/references';
import { pesos } from '@core/names/words';
import type { FirmaCarta } from '@pages/certificacion-laboral/firma-carta';
import type { Company } from '../../company/company';
import { antiguedadDesde } from '../../company/vinculos';
import type { Demo } from '../../core/area';
import { mediaTypeOf } from '../../core/media-type';
import { pdf } from '../../core/pdf';
import { enPalabras, GREY, pdfLetterhead, pdfSignatures } from '../../core/pdf-parts';

const enLetras = (day: string | null | undefined): string => enPalabras(day, 'fecha sin registrar');

/** The drawn signature, where it is a picture that can be printed. */
function trazo(files: Demo['files'], url: string | null | undefined): string | null {
  if (!url) return null;
  const bytes = files.read(url);
  // The type is judged from the bytes themselves, so the ending of the URL counts for nothing.
  // Whatever is neither PNG nor JPEG gives null.
  const { type } = mediaTypeOf(bytes);
  return ['image/png', 'image/jpeg'].includes(type) ? `data:${type};base64,${bytes.toString('base64')}` : null;
}

/**
 * Code and day are passed in instead of made here, so the caller can store the very code that is
 * printed.
 */
export interface Carta {
  empleado: Empleado;
  cargo: unknown;
  dirigida_a: string;
  codigo: string;
  hoy: string;
  salario_visible: boolean;
  firma: FirmaCarta | undefined;
}

/** Since when, as the bank asks it: a contract that follows another one on the next day is no new beginning. */
export function periodoLaborado(company: Company, empleado: Empleado): string {
  // fecha_ingreso stands in only where antiguedadDesde gives nothing. With contracts from
  // 2021-03-01 to 2026-12-15 and from 2026-12-16 on, the letter says 1 de marzo de 2021.
  const desde = enLetras(antiguedadDesde(company, empleado) ?? empleado.fecha_ingreso);
  const hasta = empleado.fecha_terminacion;
  // An end date alone puts the sentence in the past tense; the employee's estado is not asked.
  return hasta
    ? `laboró en nuestra compañía desde el ${desde} hasta el ${enLetras(hasta)}`
    : `labora en nuestra compañía desde el ${desde}`;
}

/** The letter as the worker takes it to a bank. */
export async function cartaPdf(
  { company, files }: Demo,
  { empleado, cargo, dirigida_a, codigo, hoy, salario_visible, firma }: Carta,
): Promise<Uint8Array> {
  const nombre = capitalizePersonName(`${empleado.nombres} ${empleado.apellidos}`);
  const puesto = capitalizePersonName(labelOf(cargo, empleado.cargo_texto ?? 'sin cargo registrado'));
  // The clause brings its own comma, so the sentence still closes properly without it. The salary
  // clause below works the same way.
  const contrato = empleado.contrato_tipo ? `, con contrato ${empleado.contrato_tipo.toLocaleLowerCase('es-CO')}` : '';
  // Only the bytes are taken from the result; the route files them under a name that holds the
  // code.
  const { bytes } = await pdf('Carta laboral.pdf', {
    info: { title: `Carta laboral de ${nombre}` },
    content: [
      pdfLetterhead(),
      { text: `Santiago de Cali, ${enLetras(hoy)}`, margin: [0, 18, 0, 28] },
      { text: 'Señores' },
      { text: dirigida_a, bold: true, margin: [0, 0, 0, 32] },
      {
        text: [
          'Certificamos que ',
          { text: nombre, bold: true },
          `, con documento de identidad ${empleado.cedula}, ${periodoLaborado(company, empleado)}, en el cargo de `,
          { text: puesto, bold: true },
          `${contrato}${salario_visible ? `, con un salario básico mensual de ${pesos(empleado.salario)}` : ''}.`,
        ],
        lineHeight: 1.5,
      },
      { text: 'Esta certificación se expide a solicitud del interesado.', margin: [0, 16, 0, 16] },
      pdfSignatures({
        image: trazo(files, firma?.firma_url),
        lines: [firma?.nombre ?? 'Talento Humano', firma?.cargo, [firma?.telefono, firma?.celular].filter(Boolean).join(' · ')],
      }),
      { text: `Código de validación: ${codigo}`, margin: [0, 40, 0, 0], fontSize: 9, color: GREY },
    ],
  });
  return bytes;
}
