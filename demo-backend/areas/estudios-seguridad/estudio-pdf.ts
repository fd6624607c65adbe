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
import { CATALOGO } from './catalogo';

const GREY = '#64748b';
const titulo = (text: string): Content => ({ text, bold: true, fontSize: 13, color: '#0F2A5C', margin: [0, 18, 0, 6] });
const texto = (text: string | null | undefined): Content => (text ? { text } : { text: 'Sin registros.', color: GREY });

const tabla = (
  campos: readonly { clave: string; label: string }[],
  valores: Readonly<Record<string, string | null | undefined>> = {},
): Content => {
  const filas = campos.filter(({ clave }) => valores[clave]);
  if (!filas.length) return texto('');
  return {
    layout: 'lightHorizontalLines',
    table: { widths: [150, '*'], body: filas.map(({ clave, label }) => [{ text: label, color: GREY }, valores[clave] ?? '']) },
  };
};

function punto(uno: PuntoEstudio): Content {
  const riesgo = uno.tipo === 'vulnerable' ? riesgoDe(uno) : null;
  const detalles = [
    catDe(CATALOGO, uno),
    uno.ubicacion,
    uno.estado && estDe(CATALOGO, uno),
    riesgo && `${riesgo.banda.label.toLowerCase()} (${riesgo.valor} de 25)`,
    uno.fotos?.length && `${uno.fotos.length} ${uno.fotos.length === 1 ? 'foto' : 'fotos'}`,
  ].filter(Boolean);
  return {
    margin: [0, 0, 0, 8],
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
  const nivel = nivelDe(estudio, CATALOGO.niveles, (label, puntaje) => `Riesgo ${label.toLowerCase()}: ${puntaje} de 100`);
  const factores = CATALOGO.factores.filter(({ clave }) => datos?.factores?.[clave]);
  return pdf(`${estudio.titulo || 'Estudio'}.pdf`, {
    info: { title: estudio.titulo || 'Estudio de seguridad' },
    content: [
      { text: estudio.titulo || 'Estudio de seguridad', bold: true, fontSize: 18, color: '#0F2A5C' },
      {
        text: [sitio, `visita del ${fecha_visita ?? '—'}`, `elaboró ${elaborado_por ?? '—'}`].join(' · '),
        color: GREY,
        margin: [0, 4, 0, 4],
      },
      { text: [estadoEstudio(estudio.estado).label, nivel?.label].filter(Boolean).join(' · '), bold: true },
      titulo('1. Servicio'),
      tabla(CAMPOS_SERVICIO, datos?.servicio),
      titulo('2. Autoridades y apoyos'),
      tabla(CAMPOS_AUTORIDADES, datos?.autoridades),
      titulo('3. Entorno'),
      texto(datos?.entorno),
      ...SECCIONES_PUNTOS.flatMap(({ tipo, titulo: nombre }) => {
        const suyos = puntos.filter((uno) => uno.tipo === tipo);
        return [titulo(nombre), ...(suyos.length ? suyos.map(punto) : [texto('')])];
      }),
      titulo('7. Factores de riesgo (1 = favorable · 5 = crítico)'),
      factores.length
        ? {
            layout: 'lightHorizontalLines',
            table: {
              widths: ['*', 30],
              body: factores.map(({ clave, nombre }) => [
                nombre,
                { text: String(datos?.factores?.[clave]), bold: true, alignment: 'right' },
              ]),
            },
          }
        : texto(''),
      titulo('8. Amenazas y recomendaciones'),
      { text: 'Amenazas identificadas', bold: true },
      texto(datos?.amenazas),
      { text: 'Recomendaciones', bold: true, margin: [0, 8, 0, 0] },
      texto(datos?.recomendaciones),
    ],
    footer: (page, pages) => ({ text: `${page} / ${pages}`, alignment: 'center', fontSize: 9, color: GREY }),
  });
}
