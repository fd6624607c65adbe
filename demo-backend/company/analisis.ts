/*
 * Fills a Collection with vulnerability analyses for a demo: five finished cycles and one still in
 * progress. A table of ages, versions and finding counts drives the cycles. For each row the code
 * builds a PDF report and supporting papers, hands their bytes to the FileStore and puts the url,
 * key, size and mimetype it gets back into the record. Dates are offsets from the `now` passed in.
 * The running analysis is made last but returned first.
 */
import {
  AnalisisVulnerabilidad,
  analisisNuevo,
  ArchivoAnalisis,
  Hallazgos,
  TITULO_ANALISIS,
  totalHallazgos,
} from '@pages/vulnerabilidades/analisis';
import { Collection } from '../core/collection';
import type { FileStore } from '../core/files';
import { samplePdf } from '../core/sample-pdf';
import { Chance } from './chance';
import { dayFrom } from './days';

export const CARPETA_ANALISIS = 'sistemas/vulnerabilidades';

/**
 * Newest first, which the mapping below relies on: row 0 becomes the current analysis, the others
 * history. The ages lie about 183 days apart, the span used for `proximo_analisis`, so the cycle
 * of 231 days ago points to 231 - 183 = 48 days ago, when v5.0 ran.
 */
const CICLOS: readonly [daysAgo: number, version: string, hallazgos: Hallazgos][] = [
  [48, 'v5.0', { criticos: 0, altos: 1, medios: 4, bajos: 7, informativos: 12 }],
  [231, 'v4.0', { criticos: 0, altos: 2, medios: 6, bajos: 9, informativos: 8 }],
  [414, 'v3.1', { criticos: 1, altos: 3, medios: 8, bajos: 5, informativos: 10 }],
  [598, 'v2.0', { criticos: 2, altos: 5, medios: 9, bajos: 11, informativos: 6 }],
  [780, 'v1.0', { criticos: 2, altos: 7, medios: 12, bajos: 8, informativos: 3 }],
];

/** A cycle every six months, each closed after its retest, and the next one being prepared. */
export function seedAnalisis(now: Date, files: FileStore): Collection<AnalisisVulnerabilidad> {
  return new Collection(() => {
    const chance = new Chance('analisis');
    const archivo = (categoria: ArchivoAnalisis['categoria'], nombre: string, bytes: Uint8Array): ArchivoAnalisis => {
      const { url, key, size, mimetype } = files.keep(CARPETA_ANALISIS, bytes, nombre);
      return { nombre, url, key, size, mimetype, categoria };
    };
    // Turns the joined lines into bytes, since the store is given bytes for text as well as for
    // PDFs.
    const texto = (nombre: string, ...lines: string[]): ArchivoAnalisis => archivo('soporte', nombre, Buffer.from(lines.join('\n')));

    const ciclos = CICLOS.map(([daysAgo, version, hallazgos], index): AnalisisVulnerabilidad => {
      const total = totalHallazgos(hallazgos);
      const informe = samplePdf(
        `${TITULO_ANALISIS} ${version}`,
        ...['Marovia Ltda — informe de la empresa de demostración', '', `Hallazgos: ${total}`],
        ...Object.entries(hallazgos).map(([severidad, count]) => `   ${severidad}: ${count ?? 0}`),
        ...['', `Cerrados en el retest: ${total}`],
      );
      // For v5.0, run 48 days ago, the report date falls 36 days ago and the next analysis 135
      // days ahead. `total` is also the closed count, so that record, report and retest minutes
      // agree.
      return {
        _id: chance.id(),
        titulo: TITULO_ANALISIS,
        version,
        fecha_ejecucion: dayFrom(now, -daysAgo),
        fecha_informe: dayFrom(now, -daysAgo + 12),
        proximo_analisis: dayFrom(now, -daysAgo + 183),
        periodicidad: 'semestral',
        ejecutado_por: index % 2 ? 'Julián Echeverri Cano' : 'Natalia Forero Ríos',
        proveedor: index % 2 ? 'Cauca Ciberdefensa SAS' : 'Nodo Seguro Consultores',
        solicitante: 'Dirección de Operaciones',
        aprobado_por: 'DIANA CAROLINA MOSQUERA DE LA TORRE',
        alcance: 'Consola web, interfaz de datos, aplicación de campo y servidor de base de datos.',
        metodologia: 'Caja gris: reconocimiento, pruebas manuales sobre la interfaz y revisión de configuración.',
        resumen: 'Los hallazgos altos se corrigieron durante el ciclo y el retest confirmó el cierre de todos.',
        riesgo_residual: 'Bajo. Quedan recomendaciones de endurecimiento sin impacto directo.',
        estado: index ? 'historico' : 'vigente',
        hallazgos,
        hallazgos_cerrados: total,
        informe: archivo('informe', `informe-${version}.pdf`, informe),
        notas: '',
        soportes: [
          texto(
            'matriz-de-hallazgos.csv',
            'hallazgo;severidad;estado',
            'Cabecera ausente;baja;cerrado',
            'Límite de intentos;media;cerrado',
          ),
          archivo(
            'soporte',
            'acta-de-retest.pdf',
            samplePdf('Acta de retest', `Ciclo ${version}: ${total} hallazgos verificados y cerrados.`),
          ),
          ...(index ? [] : [texto('diff-de-remediacion.txt', '- sesiones sin vencimiento', '+ sesiones de 30 minutos')]),
        ],
      };
    });
    // The spread comes first so that the fields below win over its values; at the end it could
    // overwrite them.
    const enCurso: AnalisisVulnerabilidad = {
      ...analisisNuevo(),
      _id: chance.id(),
      titulo: 'Prueba de la aplicación de campo',
      version: 'borrador',
      fecha_ejecucion: dayFrom(now, -3),
      periodicidad: 'eventual',
      ejecutado_por: 'Natalia Forero Ríos',
      alcance: 'Aplicación de campo: almacenamiento en el teléfono y envío de la cola sin señal.',
      estado: 'en_curso',
      soportes: [],
    };
    return [enCurso, ...ciclos];
  });
}
