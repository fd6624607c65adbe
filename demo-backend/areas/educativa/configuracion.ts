/*
 * Serves the settings of the reporting channel: types of event, weights of the risk index, data
 * policy, and whether a school's channel is open. The weights and the policy sit in the shared
 * reglas object and are replaced whole, so routes that read reglas on each request work with the
 * new values at once. What is sent as weights is first brought into the shape of DE_FABRICA;
 * saving then refuses gaps, while simulating accepts them.
 */
import type { EstadoCanal } from '@pages/educativa/canal-educativo';
import type { Agravantes, ConfigPriorizacion } from '@pages/educativa/priorizacion';
import { estaTerminado } from '@pages/educativa/reporte-educativo';
import { DE_FABRICA, priorizar } from '../../company/riesgo-educativo';
import type { Demo } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import type { ReglasCanal } from './reglas-canal';

const [read, write] = ['config.read', 'config.update'] as const;

/** The settings as they were sent, with each field that they have; what is no number is empty. */
function configDe(sent: unknown): ConfigPriorizacion {
  // Walks the model, not the input: unknown fields drop out and absent ones become null. A weight
  // of 0 stays 0, while -1, "9" or a missing value becomes null.
  const like = (model: unknown, value: unknown): unknown => {
    if (!isRecord(model)) return typeof value === 'number' && Number.isFinite(value) && value >= 0 ? value : null;
    const fields = isRecord(value) ? value : {};
    return Object.fromEntries(Object.entries(model).map(([name, inner]) => [name, like(inner, fields[name])]));
  };
  return like(DE_FABRICA, sent) as ConfigPriorizacion;
}

/**
 * Looks for null at any depth; 0 is a value and passes.
 */
const estaCompleta = (value: unknown): boolean => (isRecord(value) ? Object.values(value).every(estaCompleta) : value !== null);

export function configuracionRoutes(demo: Demo, reglas: ReglasCanal): void {
  const { api, company, link } = demo;
  const { tiposHecho, instituciones, reportesEducativos } = company;

  collectionRoutes(demo, {
    path: '/educativa/tipos-hecho',
    records: tiposHecho,
    sort: 'orden',
    read,
    write,
    pickerFields: ['nombre', 'activo'],
    check: (next) => {
      if (!textOf(next.nombre).trim()) throw refuse(422, 'El tipo de hecho necesita un nombre.', { code: 'validation_error' });
      return next;
    },
    checkRemoval: ({ _id }) => {
      // Reports refer to their type by id, so a type in use can't be removed, only deactivated.
      const count = reportesEducativos.filter(({ tipo_hecho_id }) => tipo_hecho_id === _id).length;
      if (count) throw refuse(409, `Este tipo de hecho ya clasifica ${count} reporte(s). Desactívalo para que no se use más.`);
    },
  });

  api.get('/educativa/priorizacion', read, () => ({ config: reglas.config, defaults: DE_FABRICA }));
  api.put('/educativa/priorizacion', write, ({ body }) => {
    const config = configDe(body['config']);
    if (!estaCompleta(config)) throw refuse(422, 'Hay valores vacíos: todos los campos llevan un número.', { code: 'validation_error' });
    // Zero is falsy, so a single weight above 0 is enough. Gaps were refused just before, which
    // leaves only numbers here.
    if (!Object.values(config.pesos).some(Boolean)) {
      throw refuse(422, 'Al menos un factor tiene que pesar: con todos los pesos en 0 no hay índice.', { code: 'validation_error' });
    }
    reglas.config = config;
    return { config };
  });
  api.post('/educativa/priorizacion/simular', read, ({ body }) => {
    const sent = isRecord(body['reporte']) ? body['reporte'] : {};
    const agravantes: Agravantes = {
      involucra_menores: !!sent['involucra_menores'],
      hay_arma: !!sent['hay_arma'],
      hay_lesionados: !!sent['hay_lesionados'],
      en_curso: !!sent['en_curso'],
    };
    const tipo = tiposHecho.get(textOf(body['tipo_hecho_id']));
    // Uses the settings sent, saves nothing, and lets nulls through to the calculation. A
    // recurrence that is no number counts as 0.
    return { resultado: priorizar(configDe(body['config']), tipo, agravantes, Number(body['recurrencia']) || 0) };
  });

  api.get('/educativa/politica-datos', read, () => ({ politica: reglas.politica }));
  api.put('/educativa/politica-datos', write, ({ body }) => {
    // Replaced whole: a field left out ends up as textOf reads a missing value, and only a literal
    // true publishes.
    reglas.politica = {
      version: textOf(body['version']),
      titulo: textOf(body['titulo']),
      texto: textOf(body['texto']),
      publicada: body['publicada'] === true,
      actualizada_at: new Date().toISOString(),
    };
    return { politica: reglas.politica };
  });

  api.get('/educativa/canal/:id', read, ({ params }): EstadoCanal => {
    const institucion = instituciones.need(params.id);
    const reportes = reportesEducativos.filter(({ institucion_id }) => institucion_id === institucion._id);
    // The reasons also decide the state: the channel is open exactly when the list is empty.
    const motivos = reglas.motivosDeCierre(institucion);
    return {
      nombre: institucion.nombre,
      convenio: institucion.convenio ?? null,
      abierto: !motivos.length,
      motivos,
      url: link(`/canal/${institucion._id}`),
      reportes: reportes.length,
      reportes_abiertos: reportes.filter((reporte) => !estaTerminado(reporte)).length,
    };
  });
}
