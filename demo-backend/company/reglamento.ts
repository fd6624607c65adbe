/*
 * Renders sample work rules as one HTML string, from chapters and sanctions that are parsed from
 * text rows at load time. The caller chooses how many chapters appear, and the table of contents,
 * headings and articles all follow from that same slice. The signature image is embedded in the
 * markup, so the result needs no other file to be shown.
 */
import { readFileSync } from 'node:fs';
import { lines } from './names';

/**
 * Resolved against this module and not the working directory, so the process can start from
 * anywhere.
 */
const FIRMA = new URL('../samples/firma-1.jpg', import.meta.url);

/** Chapter, and what its articles say. */
const CAPITULOS = lines(`
  Objeto y alcance|Este reglamento rige para todos los trabajadores de Marovia Ltda en las sedes del país y hace parte de cada contrato de trabajo.|Sus disposiciones se aplican también en los puestos de los clientes.
  Admisión y período de prueba|Quien aspire a un cargo presenta su hoja de vida, los certificados de estudio y la credencial de vigilancia vigente.|El período de prueba consta por escrito y no pasa de dos meses.
  Jornada y turnos|Los turnos se publican en el portal del empleado con al menos tres días de anticipación.|Nadie deja el puesto antes de que llegue el relevo.
  Permisos y licencias|La empresa concede los permisos de ley: calamidad doméstica, luto, voto y citas médicas.|La solicitud se hace en el portal y se responde en dos días hábiles.
  Uso de armas y dotación|El arma de dotación solo la porta quien la tiene asignada, y solo en su turno.|Toda entrega queda registrada en un acta firmada.
  Faltas y sanciones|Antes de cualquier sanción se escucha al trabajador en descargos.|Las sanciones se gradúan según la tabla de este capítulo.
`);

/**
 * The cells of a row are the fault, the first time and the second time, in the order of the
 * table's header.
 */
const SANCIONES = lines(`
  Llegar hasta 15 minutos tarde|Llamado de atención|Suspensión de 1 día
  Dejar el puesto sin relevo|Suspensión de 3 días|Terminación con justa causa
  Presentarse sin el uniforme completo|Llamado de atención|Suspensión de 1 día
`);

/** The rules as the console makes them out of a Word document, with so many of the chapters. */
export function reglamentoHtml(chapters: number): string {
  // Read again on each call, and synchronously; if the image can't be read, the call throws.
  const signature = readFileSync(FIRMA).toString('base64');
  // A number above the count of chapters simply gives them all, and 0 gives none.
  const shown = CAPITULOS.slice(0, chapters);
  // Counts on across chapters and isn't reset: with two articles in the first, the second begins
  // at Artículo 3. This relies on the chapters being rendered in order, once each.
  let article = 0;
  const row = (cells: readonly string[]): string => `<tr>${cells.map((cell) => `<td><p>${cell}</p></td>`).join('')}</tr>`;
  // Links and headings both build _Toc from the index in the shown list, so they match only while
  // both walk the same list. The table of sanctions comes only with the full set: 5 of the 6
  // chapters leave it out.
  return [
    '<h1>Reglamento Interno de Trabajo</h1>',
    '<p style="text-align:center"><strong>MAROVIA LTDA</strong></p>',
    ...shown.map(([title = ''], index) => `<p><a href="#_Toc${index + 1}">Capítulo ${index + 1}. ${title}</a></p>`),
    ...shown.flatMap(([title = '', ...articles], index) => [
      `<h2><a id="_Toc${index + 1}"></a>Capítulo ${index + 1}. ${title}</h2>`,
      ...articles.map((text) => `<p style="text-align:justify"><strong>Artículo ${++article}.</strong> ${text}</p>`),
    ]),
    '<h3>Deberes de todos los días</h3>',
    '<ol><li>Recibir el puesto con su minuta.</li><li>Revisar las consignas:<ul><li>generales,</li><li>las del cliente.</li></ul></li><li>Entregar las novedades al relevo.</li></ol>',
    ...(chapters < CAPITULOS.length
      ? []
      : [
          '<table><thead><tr><th><p>Falta</p></th><th><p>Primera vez</p></th><th><p>Segunda vez</p></th></tr></thead>',
          `<tbody>${SANCIONES.map(row).join('')}</tbody></table>`,
        ]),
    `<p style="text-align:right"><img src="data:image/jpeg;base64,${signature}" style="max-width:100%;height:auto"></p>`,
    '<p style="text-align:right">Representante legal</p>',
  ].join('');
}
