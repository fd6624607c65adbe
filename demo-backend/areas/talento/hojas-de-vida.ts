/*
 * Packs the files of chosen people into one zip. For each person a CV is drawn as PDF, the wanted
 * documents and certificates are gathered as names with addresses, and their bytes are read into
 * `paquete`, whose keys become the paths in the zip. One row per person goes into `indice`, which
 * is written last as a CSV. Everything is held in memory until the zip is made, which
 * `MAX_PERSONAS` keeps within bounds.
 */
import { Empleado } from '@company/empleado';
import { foldForMatch } from '@core/lists/word-filter';
import { CsvCell, csvText } from '@core/spreadsheets/csv';
import { studyArchivos } from '@pages/empleados/estudio-empleado';
import { strToU8, zipSync } from 'fflate';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { GREY, pdfFacts, pdfHeading, pdfTitle } from '../../core/pdf-parts';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';

const MAX_PERSONAS = 200;

/** Letters, digits and dashes: whatever somebody typed, it leads nowhere else. */
const seguro = (text: string): string =>
  foldForMatch(text)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 60) || 'sin-nombre';

/** The files of several people as one package: a folder for each, and an index. */
export function hojasDeVidaRoutes({ api, company, files }: Demo): void {
  const { documentos, empleados, estudios, inscripciones, tiposDocumento } = company;

  // A type counts as active unless it is switched off: one without the field is listed too.
  api.get('/talento/tipos-documento', 'talento.read', () => ({
    items: tiposDocumento.filter(({ activo }) => activo !== false).map(({ nombre }) => nombre),
  }));

  // Only the bytes are used; the file name given to `pdf` is dropped, and the route picks the path
  // inside the zip.
  const hojaDeVida = async (empleado: Empleado): Promise<Uint8Array> => {
    const formacion = estudios.filter(({ employee_id }) => employee_id === empleado._id);
    const { bytes } = await pdf('hoja-de-vida.pdf', {
      content: [
        ...pdfTitle(nombrePropio(empleado), 'Hoja de vida'),
        pdfFacts([
          ['Documento', empleado.cedula],
          ['Cargo', cargoDe(company, empleado)],
          ['Celular', empleado.celular ?? ''],
          ['Correo', empleado.email ?? ''],
        ]),
        pdfHeading('Estudios'),
        formacion.length
          ? { ul: formacion.map(({ titulo, institucion }) => [titulo, institucion].filter(Boolean).join(' · ')) }
          : { text: 'Sin registros.', color: GREY },
      ],
    });
    return bytes;
  };

  api.post('/talento/hv-zip', 'talento.read', async ({ body, user }) => {
    const ids = Array.isArray(body['employee_ids']) ? body['employee_ids'].map(textOf) : [];
    const tipos = Array.isArray(body['tipos']) ? body['tipos'].map(textOf) : [];
    // Repeated ids are merged, and people who are unknown or out of the user's reach are left out
    // without an error. The limit below counts those who remain.
    const personas = [...new Set(ids)].flatMap((id) => (seesEmployee(user, id, company) ? (empleados.get(id) ?? []) : []));
    if (!personas.length || personas.length > MAX_PERSONAS) throw refuse(422, `Escoja entre 1 y ${MAX_PERSONAS} personas.`);

    const paquete: Record<string, Uint8Array> = {};
    const indice: CsvCell[][] = [['Carpeta', 'Nombre', 'Cédula', 'Archivos']];
    for (const persona of personas) {
      // Names repeat; document numbers don't.
      const carpeta = `${seguro(persona.cedula)}-${seguro(nombrePropio(persona))}`;
      // Gathered first and read later, so that numbering and counting cover documents, studies and
      // courses together.
      const adjuntos: { nombre: string; url: string }[] = [];
      if (body['documentos'] === true) {
        // An empty list of types means every type, not none.
        const propios = documentos.filter(
          ({ employee_id, tipo }) => employee_id === persona._id && (!tipos.length || tipos.includes(tipo ?? '')),
        );
        adjuntos.push(...propios.map(({ tipo, url }) => ({ nombre: `documentos/${seguro(tipo ?? '')}`, url: url ?? '' })));
      }
      if (body['incluir_estudios'] === true) {
        for (const estudio of estudios.filter(({ employee_id }) => employee_id === persona._id)) {
          adjuntos.push(...studyArchivos(estudio).map((url) => ({ nombre: `estudios/${seguro(estudio.titulo ?? '')}`, url })));
        }
        for (const { certificado_url } of inscripciones.filter(({ employee_id }) => employee_id === persona._id)) {
          adjuntos.push({ nombre: 'cursos/certificado', url: certificado_url ?? '' });
        }
      }
      paquete[`${carpeta}/hoja-de-vida.pdf`] = await hojaDeVida(persona);
      // Entries without an address go before the numbering, so numbers have no gaps and the index
      // counts files that are really packed.
      const guardados = adjuntos.filter(({ url }) => url);
      for (const [index, { nombre, url }] of guardados.entries()) {
        // Taken from the path alone, so "/a/foto.PDF?v=2" gives ".PDF". `new URL` throws on a
        // relative address, so stored ones must be absolute.
        const ext = /\.[a-z0-9]{1,5}$/i.exec(new URL(url).pathname)?.[0] ?? '';
        // The number keeps two files of the same type apart; without it the second would overwrite
        // the first under the same key. It runs through the person's whole list:
        // "documentos/cedula-1.pdf", then "estudios/bachiller-2.pdf".
        paquete[`${carpeta}/${nombre}-${index + 1}${ext}`] = files.read(url);
      }
      // One more than the attachments, for the CV itself: two attachments give 3.
      indice.push([carpeta, nombrePropio(persona), persona.cedula, guardados.length + 1]);
    }
    paquete['indice.csv'] = strToU8(csvText(indice, ';'));
    // Level 1 is quick, light compression.
    return new FileAnswer(zipSync(paquete, { level: 1 }), 'application/zip', 'hojas-de-vida.zip');
  });
}
