import { todayInColombia } from '@core/days/colombia';
import { Sheet, writeWorkbook } from '@core/spreadsheets/workbook';
import { fechaHoraTexto } from '../caso-operacion';
import { camposDe, FormularioOperacion, mostrar, RespuestaFormulario } from '../formulario-operacion';

/** What was answered in words, by question. The same words are the same question, also once it was typed in anew. */
function enPalabras(respuesta: RespuestaFormulario, formularios: readonly FormularioOperacion[]): Map<string, string> {
  const celdas = new Map<string, string>();
  for (const { clave = '', etiqueta, tipo } of camposDe(respuesta, formularios)) {
    if (tipo === 'foto' || tipo === 'firma') continue;
    let pregunta = etiqueta;
    for (let vez = 2; celdas.has(pregunta); vez++) pregunta = `${etiqueta} (${vez})`;
    celdas.set(pregunta, mostrar(respuesta.valores?.[clave]));
  }
  return celdas;
}

/** Each form has a sheet of its own, with a column for each question that one of its answers had. */
export function hojasDeRespuestas(respuestas: readonly RespuestaFormulario[], formularios: readonly FormularioOperacion[]): Sheet[] {
  if (!respuestas.length) return [{ name: 'Respuestas', rows: [['Mensaje'], ['Sin respuestas']], headings: 1, widths: 'fit' }];
  return [...new Set(respuestas.map(({ formulario_id }) => formulario_id))].map((id) => {
    const grupo = respuestas
      .filter(({ formulario_id }) => formulario_id === id)
      .map((respuesta) => ({ ...respuesta, celdas: enPalabras(respuesta, formularios) }));
    const preguntas = [...new Set(grupo.flatMap(({ celdas }) => [...celdas.keys()]))];
    return {
      name: (grupo[0]?.formulario_nombre || id).replace(/[\\/?*[\]:]/g, ' '),
      headings: 1,
      widths: 'fit' as const,
      rows: [
        ['Fecha', 'Puesto', 'Autor', ...preguntas.map((pregunta) => pregunta.slice(0, 60)), 'Hallazgos'],
        ...grupo.map(({ at, un_nombre, autor, celdas, alertas = [] }) => [
          ...[fechaHoraTexto(at), un_nombre ?? '', autor ?? ''],
          ...preguntas.map((pregunta) => celdas.get(pregunta) ?? mostrar(null)),
          alertas.join(' · '),
        ]),
      ],
    };
  });
}

export const exportarRespuestas = (
  respuestas: readonly RespuestaFormulario[],
  formularios: readonly FormularioOperacion[],
): Promise<void> => writeWorkbook(`respuestas-${todayInColombia()}`, hojasDeRespuestas(respuestas, formularios));
