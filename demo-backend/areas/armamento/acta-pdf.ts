import { idOf, labelOf } from '@core/names/references';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { nowInColombia } from '@core/days/colombia';
import { claseLabel } from '@pages/armamento/arma';
import type { ArmaAsignacion } from '@pages/armamento/asignacion';
import type { ArmaMantenimiento } from '@pages/armamento/mantenimiento';
import type { Content, TableCell } from 'pdfmake/interfaces';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import { pdf } from '../../core/pdf';

const cuando = (instante: string | null | undefined): string =>
  instante ? nowInColombia(Date.parse(instante)).replace('T', ' ') : 'Pendiente';

const persona = ({ empleados }: Company, ref: unknown): string => {
  const found = empleados.get(idOf(ref) ?? '');
  return found ? `${capitalizePersonName(`${found.nombres} ${found.apellidos}`)} · ${found.cedula}` : '—';
};
const arma = ({ armas }: Company, ref: unknown): [clase: string, marca: string, serie: string] => {
  const found = armas.get(idOf(ref) ?? '');
  return found ? [claseLabel(found.clase), found.marca, found.serie] : ['—', '—', '—'];
};
const unidad = ({ unidades }: Company, ref: unknown): string => capitalizeUnitName(labelOf(unidades.get(idOf(ref) ?? '')));

const tabla = (titles: readonly string[], rows: readonly TableCell[][]): Content => ({
  margin: [0, 4, 0, 14],
  layout: 'lightHorizontalLines',
  table: { headerRows: 1, widths: titles.map(() => '*'), body: [titles.map((text) => ({ text, bold: true })), ...rows] },
});
const titulo = (text: string, line: string): Content[] => [
  { text: 'Marovia Ltda', color: '#0f2a5c', bold: true },
  { text, fontSize: 17, bold: true, margin: [0, 8, 0, 2] },
  { text: line, color: '#64748b', margin: [0, 0, 0, 16] },
];

/** What somebody drew when signing, small enough for its row. */
const firma = ({ files }: Demo, url: string | null | undefined): TableCell =>
  url ? { image: `data:image/jpeg;base64,${files.read(url).toString('base64')}`, fit: [96, 36] } : '—';

/** Keeps the acta as it stands now, and gives the address of this version. */
export async function generarActa(demo: Demo, acta: ArmaAsignacion): Promise<string> {
  const { company, files } = demo;
  const { consecutivo, tipo, armas, firmas, observaciones } = acta;
  const { bytes } = await pdf(`${consecutivo}.pdf`, {
    content: [
      ...titulo(
        `${tipo === 'entrega' ? 'Acta de entrega' : 'Acta de devolución'} de armamento`,
        `${consecutivo} · ${unidad(company, acta.un_id)}`,
      ),
      tabla(
        ['Clase', 'Marca', 'Serie', 'Munición'],
        armas.map(({ arma_id, municion_cantidad }) => [...arma(company, arma_id), String(municion_cantidad ?? 0)]),
      ),
      tabla(
        ['Firmante', 'Calidad', 'Firmó', 'Firma'],
        firmas.map(({ employee_id, rol, firmada_en, firma_url }) => [
          persona(company, employee_id),
          rol === 'entrega' ? 'Entrega' : 'Recibe',
          cuando(firmada_en),
          firma(demo, firma_url),
        ]),
      ),
      observaciones ? `Observaciones: ${observaciones}` : '',
    ],
  });
  return files.keep('armamento/actas', bytes, `${consecutivo}.pdf`).url;
}

export async function generarActaMantenimiento({ company, files }: Demo, hecho: ArmaMantenimiento): Promise<string> {
  const [clase, marca, serie] = arma(company, hecho.arma_id);
  const name = `mantenimiento-${serie}.pdf`;
  const { bytes } = await pdf(name, {
    content: [
      ...titulo('Acta de mantenimiento', `${clase} · ${marca} · serie ${serie}`),
      tabla(
        ['Fecha', 'Lugar', 'Munición', 'Estado del arma'],
        [[cuando(hecho.fecha), hecho.lugar || '—', String(hecho.municion_cantidad ?? '—'), hecho.estado_arma]],
      ),
      `Realizado por ${persona(company, hecho.realizado_por_employee_id)}`,
      hecho.observaciones ? `\n${hecho.observaciones}` : '',
    ],
  });
  return files.keep('armamento/mantenimiento', bytes, name).url;
}
