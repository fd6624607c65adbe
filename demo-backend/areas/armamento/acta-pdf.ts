/*
 * Turns weapon records into PDF files and stores them, giving back the address of the stored file.
 * One function prints a delivery or return with its weapons and signatures, the other a
 * maintenance job. Both look up people and weapons in the company's collections at the moment of
 * printing, through the small helpers at the top, which put dashes where a record is not found.
 * The file is stored only after the PDF has been made, so a failure while making it leaves nothing
 * behind.
 */
import { idOf, labelOf } from '@core/names/references';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { claseLabel } from '@pages/armamento/arma';
import type { ArmaAsignacion } from '@pages/armamento/asignacion';
import type { ArmaMantenimiento } from '@pages/armamento/mantenimiento';
import type { TableCell } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfMoment, pdfParagraph, pdfTable, pdfTitle, right } from '../../core/pdf-parts';

const persona = ({ empleados }: Company, ref: unknown): string => {
  const found = empleados.get(idOf(ref) ?? '');
  return found ? `${capitalizePersonName(`${found.nombres} ${found.apellidos}`)} · ${found.cedula}` : '—';
};
/**
 * Three cells in the order of the weapon table's first columns, because the caller spreads them
 * straight into a row.
 */
const arma = ({ armas }: Company, ref: unknown): [clase: string, marca: string, serie: string] => {
  const found = armas.get(idOf(ref) ?? '');
  return found ? [claseLabel(found.clase), found.marca, found.serie] : ['—', '—', '—'];
};
const unidad = ({ unidades }: Company, ref: unknown): string => capitalizeUnitName(labelOf(unidades.get(idOf(ref) ?? '')));

/** What somebody drew when signing, small enough for its row. */
const firma = ({ files }: Demo, url: string | null | undefined): TableCell =>
  url ? { image: `data:image/jpeg;base64,${files.read(url).toString('base64')}`, fit: [96, 36] } : '—';

/** Keeps the acta as it stands now, and gives the address of this version. */
export async function generarActa(demo: Demo, acta: ArmaAsignacion): Promise<string> {
  const { company, files } = demo;
  const { consecutivo, tipo, armas, firmas, observaciones } = acta;
  // Any tipo other than entrega is titled as a return.
  const titulo = `${tipo === 'entrega' ? 'Acta de entrega' : 'Acta de devolución'} de armamento`;
  // An acta can be printed before everybody has signed: a row without firmada_en reads
  // "Pendiente", and one without firma_url shows a dash instead of the drawing. A weapon line
  // without an ammunition count prints 0.
  const { bytes } = await pdf(`${consecutivo}.pdf`, {
    info: { title: `${titulo} ${consecutivo}` },
    content: [
      ...pdfTitle(titulo, `${consecutivo} · ${unidad(company, acta.un_id)}`),
      pdfTable(
        ['Clase', 'Marca', 'Serie', 'Munición'],
        armas.map(({ arma_id, municion_cantidad }) => [...arma(company, arma_id), right(String(municion_cantidad ?? 0))]),
      ),
      pdfTable(
        ['Firmante', 'Calidad', 'Firmó', 'Firma'],
        firmas.map(({ employee_id, rol, firmada_en, firma_url }) => [
          persona(company, employee_id),
          rol === 'entrega' ? 'Entrega' : 'Recibe',
          firmada_en ? pdfMoment(firmada_en) : 'Pendiente',
          firma(demo, firma_url),
        ]),
        ['*', 60, 100, 100],
      ),
      ...pdfParagraph('Observaciones', observaciones),
    ],
  });
  return files.keep('armamento/actas', bytes, `${consecutivo}.pdf`).url;
}

/**
 * The serial number goes into both the title and the file name, so a weapon that is not found
 * gives "mantenimiento-—.pdf".
 */
export async function generarActaMantenimiento({ company, files }: Demo, hecho: ArmaMantenimiento): Promise<string> {
  const [clase, marca, serie] = arma(company, hecho.arma_id);
  const name = `mantenimiento-${serie}.pdf`;
  // A missing place or ammunition count is left blank here, while a count of 0 is printed as 0,
  // since ?? replaces only null and undefined.
  const { bytes } = await pdf(name, {
    info: { title: `Acta de mantenimiento, serie ${serie}` },
    content: [
      ...pdfTitle('Acta de mantenimiento', `${clase} · ${marca} · serie ${serie}`),
      pdfFacts([
        ['Fecha', pdfMoment(hecho.fecha)],
        ['Lugar', hecho.lugar ?? ''],
        ['Realizado por', persona(company, hecho.realizado_por_employee_id)],
        ['Munición', String(hecho.municion_cantidad ?? '')],
        ['Estado del arma', hecho.estado_arma],
      ]),
      ...pdfParagraph('Observaciones', hecho.observaciones),
    ],
  });
  return files.keep('armamento/mantenimiento', bytes, name).url;
}
