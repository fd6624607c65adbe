import { CODIGOS_MEDIOS } from '../../company/catalogo-medios';
import type { Demo } from '../../core/area';
import { isRecord, merge, pick, textOf } from '../../core/records';
import { Refusal, refuse } from '../../core/refusal';
import { medioNuevo, revisarMedio } from './inventario';

/** The columns of the template; state and owner's document come later. */
const COLUMNAS = [
  ...['sistema', 'tipo_elemento', 'codigo', 'marca', 'modelo', 'serial', 'ubicacion', 'propiedad', 'propietario_nombre'],
  ...['fecha_instalacion', 'garantia_hasta', 'mantenimiento_intervalo_dias', 'observaciones'],
];

/** The equipment of one site out of a spreadsheet: a row that can't be taken doesn't stop the others. */
export function importarRoutes({ api, company }: Demo): void {
  api.post('/medios-tecnologicos/importar', 'medios.create', ({ body }) => {
    const un_id = textOf(body['un_id']);
    const filas = Array.isArray(body['filas']) ? body['filas'].filter(isRecord) : [];
    if (!company.unidades.get(un_id)) throw refuse(422, 'La sede no existe.', { code: 'validation_error' });
    const errores: { fila: number; codigo: string; motivo: string }[] = [];
    for (const [index, fila] of filas.entries()) {
      try {
        if (!CODIGOS_MEDIOS.sistemas.some(({ code }) => code === fila['sistema'])) {
          throw refuse(422, `El sistema «${textOf(fila['sistema'])}» no existe.`);
        }
        // Each one is stored at once: a code that comes twice in the file is found the second time.
        company.mediosTecnologicos.put(revisarMedio(company, { ...merge(medioNuevo(), pick(fila, COLUMNAS)), un_id }));
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        // As in the sheet, where the titles stand first.
        errores.push({ fila: index + 2, codigo: textOf(fila['codigo']), motivo: error.message });
      }
    }
    return { creados: filas.length - errores.length, fallidos: errores.length, errores };
  });
}
