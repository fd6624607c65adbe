import { todayInColombia } from '@core/days/colombia';
import { Sheet, writeWorkbook } from '@core/spreadsheets/workbook';
import { fechaHoraTexto } from '../caso-operacion';
import { camposDe, FormularioOperacion, mostrar, RespuestaFormulario } from '../formulario-operacion';

/** Each form has a sheet of its own, with a column for each question that is answered in words. */
export function hojasDeRespuestas(respuestas: readonly RespuestaFormulario[], formularios: readonly FormularioOperacion[]): Sheet[] {
  if (!respuestas.length) return [{ name: 'Respuestas', rows: [['Mensaje'], ['Sin respuestas']], headings: 1, widths: 'fit' }];
  return [...new Set(respuestas.map(({ formulario_id }) => formulario_id))].map((id) => {
    const grupo = respuestas.filter(({ formulario_id }) => formulario_id === id);
    const { formulario_nombre, valores } = grupo[0] ?? {};
    const campos = camposDe({ formulario_id: id, valores }, formularios).filter(({ tipo }) => tipo !== 'foto' && tipo !== 'firma');
    return {
      name: (formulario_nombre || id).replace(/[\\/?*[\]:]/g, ' '),
      headings: 1,
      widths: 'fit' as const,
      rows: [
        ['Fecha', 'Puesto', 'Autor', ...campos.map(({ etiqueta }) => etiqueta.slice(0, 60)), 'Hallazgos'],
        ...grupo.map(({ at, un_nombre, autor, valores = {}, alertas = [] }) => [
          ...[fechaHoraTexto(at), un_nombre ?? '', autor ?? ''],
          ...campos.map(({ clave = '' }) => mostrar(valores[clave])),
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
