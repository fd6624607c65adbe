/*
 * Lays out a whole study as a PDF, section by section, with a grey note wherever nothing was
 * recorded, so that no heading stands over a blank. Level and score are not worked out here: the
 * route passes a study that already went through `complete`. Field names and labels come from the
 * same page modules and catalogue that the screens use.
 */
import {
  catDe,
  estadoEstudio,
  estDe,
  EstudioSeguridad,
  nivelDe,
  PuntoEstudio,
  riesgoDe,
  SECCIONES_PUNTOS,
} from '@pages/estudios-seguridad/estudio-seguridad';
import type { Content } from 'pdfmake/interfaces';
import { CAMPOS_AUTORIDADES, CAMPOS_SERVICIO } from '@pages/estudios-seguridad/estudio/campos-estudio';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { GREY, pdfDay, pdfFacts, pdfHeading, pdfTable, pdfTitle, right } from '../../core/pdf-parts';
import { CATALOGO } from './catalogo';

const texto = (text: string | null | undefined): Content => (text ? { text } : { text: 'Sin registros.', color: GREY });

const tabla = (
  campos: readonly { clave: string; label: string }[],
  valores: Readonly<Record<string, string | null | undefined>> = {},
): Content => {
  // Fields without a value are dropped; if none remains, the grey note takes the place of the
  // table.
  const filas = campos.filter(({ clave }) => valores[clave]);
  return filas.length ? pdfFacts(filas.map(({ clave, label }) => [label, valores[clave] ?? ''])) : texto('');
};

function punto(uno: PuntoEstudio): Content {
  // Only vulnerable points must carry probability and impact, so only they are asked for a risk.
  const riesgo = uno.tipo === 'vulnerable' ? riesgoDe(uno) : null;
  // Empty details fall out in the filter, including a photo count of 0; one photo reads "1 foto"
  // and three read "3 fotos".
  const detalles = [
    catDe(CATALOGO, uno),
    uno.ubicacion,
    uno.estado && estDe(CATALOGO, uno),
    riesgo && `${riesgo.banda.label.toLowerCase()} (${riesgo.valor} de 25)`,
    uno.fotos?.length && `${uno.fotos.length} ${uno.fotos.length === 1 ? 'foto' : 'fotos'}`,
  ].filter(Boolean);
  // A point whose two texts add up to fewer than 1500 characters stays together on one page; a
  // longer one may run on to the next.
  return {
    margin: [0, 0, 0, 8],
    unbreakable: (uno.descripcion ?? '').length + (uno.recomendacion ?? '').length < 1500,
    stack: [
      {
        text: [
          { text: uno.nombre ?? '', bold: true },
          { text: `  ${detalles.join(' · ')}`, color: GREY },
        ],
      },
      ...(uno.descripcion ? [uno.descripcion] : []),
      ...(uno.recomendacion ? [{ text: `Recomendación: ${uno.recomendacion}`, color: '#065F46' }] : []),
    ],
  };
}

/** The study as it is handed to the client. */
export function estudioPdf(estudio: EstudioSeguridad): Promise<FileAnswer> {
  const { datos, puntos = [], sitio, fecha_visita, elaborado_por } = estudio;
  // A score of 48 at the medium level reads "Riesgo medio: 48 de 100". Without a level, the state
  // stands alone in its row.
  const nivel = nivelDe(estudio, CATALOGO.niveles, (label, puntaje) => `Riesgo ${label.toLowerCase()}: ${puntaje} de 100`);
  // Unrated factors are left out, and the rest keep the order of the catalogue. Ratings start at
  // 1, so a valid one is never dropped as falsy.
  const factores = CATALOGO.factores.filter(({ clave }) => datos?.factores?.[clave]);
  return pdf(`${estudio.titulo || 'Estudio'}.pdf`, {
    info: { title: estudio.titulo || 'Estudio de seguridad' },
    content: [
      ...pdfTitle(estudio.titulo || 'Estudio de seguridad', sitio ?? ''),
      pdfFacts([
        ['Visita', pdfDay(fecha_visita)],
        ['Elaboró', elaborado_por ?? ''],
        ['Estado', [estadoEstudio(estudio.estado).label, nivel?.label].filter(Boolean).join(' · ')],
      ]),
      pdfHeading('1. Servicio'),
      tabla(CAMPOS_SERVICIO, datos?.servicio),
      pdfHeading('2. Autoridades y apoyos'),
      tabla(CAMPOS_AUTORIDADES, datos?.autoridades),
      pdfHeading('3. Entorno'),
      texto(datos?.entorno),
      ...SECCIONES_PUNTOS.flatMap(({ tipo, titulo: nombre }) => {
        // The headings around these sections are numbered 3 and 7 by hand, so adding or removing a
        // section means renumbering those that follow.
        const suyos = puntos.filter((uno) => uno.tipo === tipo);
        return [pdfHeading(nombre), ...(suyos.length ? suyos.map(punto) : [texto('')])];
      }),
      pdfHeading('7. Factores de riesgo (1 = favorable · 5 = crítico)'),
      factores.length
        ? pdfTable(
            ['Factor', 'Valor'],
            factores.map(({ clave, nombre }) => [nombre, right(String(datos?.factores?.[clave]), true)]),
            ['*', 'auto'],
          )
        : texto(''),
      pdfHeading('8. Amenazas y recomendaciones'),
      { text: 'Amenazas identificadas', bold: true },
      texto(datos?.amenazas),
      { text: 'Recomendaciones', bold: true, margin: [0, 8, 0, 0] },
      texto(datos?.recomendaciones),
    ],
  });
}
