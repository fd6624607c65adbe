import { nowInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { labelOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import { labelDe } from '@pages/medios-tecnologicos/catalogo-medios';
import type { LineaRequerimiento } from '@pages/medios-tecnologicos/requerimiento-medio';
import type { Content } from 'pdfmake/interfaces';
import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import type { RequerimientoGuardado } from '../../company/medios-tecnologicos';
import type { Demo } from '../../core/area';
import { pdf } from '../../core/pdf';

const dia = (fecha: string | null | undefined): string => (fecha ? nowInColombia(Date.parse(fecha)).slice(0, 10) : '—');
const dato = (label: string, value: string | null | undefined): Content => ({
  text: [{ text: `${label}: `, bold: true }, value || '—'],
  margin: [0, 1, 0, 1],
});

function intervencion(linea: LineaRequerimiento, index: number): Content {
  const { actividades = [], actividades_otro, resultado, resultado_otro, repuestos = [] } = linea;
  const hechas = actividades.map((code) => (code === 'otro' && actividades_otro) || labelDe(CODIGOS_MEDIOS.actividades, code));
  const usados = repuestos.map(({ elemento, cantidad, unidad }) =>
    [elemento, cantidad && `× ${groupedNumber(cantidad)}`, unidad].filter(Boolean).join(' '),
  );
  return {
    margin: [0, 10, 0, 0],
    stack: [
      { text: [`${index + 1}. ${linea.medio_tipo_label ?? 'Equipo'}`, linea.medio_codigo].filter(Boolean).join(' · '), bold: true },
      dato('Ubicación', linea.medio_ubicacion),
      dato('Actividades', hechas.join(', ')),
      dato('Diagnóstico', linea.diagnostico),
      dato('Trabajo realizado', linea.trabajo_realizado),
      dato('Resultado', (resultado === 'otro' && resultado_otro) || labelDe(CODIGOS_MEDIOS.resultados, resultado)),
      dato('Repuestos', usados.join(', ')),
    ],
  };
}

/** Keeps the acta of a closed requirement, and gives its address. */
export async function generarActa({ company, files }: Demo, requerimiento: RequerimientoGuardado): Promise<string> {
  const { consecutivo, un_id, lineas, observaciones, fecha_solicitud, fecha_ejecucion, fecha_cierre } = requerimiento;
  const { bytes } = await pdf(`${consecutivo}.pdf`, {
    content: [
      { text: 'Marovia Ltda', color: '#0f2a5c', bold: true },
      { text: 'Acta de mantenimiento de seguridad electrónica', fontSize: 17, bold: true, margin: [0, 8, 0, 2] },
      { text: `${consecutivo} · ${capitalizeUnitName(labelOf(company.unidades.get(un_id)))}`, color: '#64748b', margin: [0, 0, 0, 14] },
      dato('Solicitud', dia(fecha_solicitud)),
      dato('Ejecución', dia(fecha_ejecucion)),
      dato('Cierre', dia(fecha_cierre)),
      dato('Técnico', requerimiento.tecnico_nombre),
      ...lineas.map(intervencion),
      observaciones ? { text: `\n${observaciones}` } : '',
    ],
  });
  return files.keep('medios-tecnologicos/actas', bytes, `${consecutivo}.pdf`).url;
}
