/*
 * Handles the checklists of the sites: their design, the sites that still owe one, and the
 * answers. A design passes through leerFormulario, which gives each question the key under which
 * its answers are later stored. For what is pending, periodoDe says when the current period began,
 * and the answers since then are counted for each site that puestosDe names. An answer is checked
 * against its form, and findings in it may open a case through abrirCaso.
 */
import { MESES_COMPLETOS } from '@core/days/days';
import { todayInColombia } from '@core/days/colombia';
import { idOf } from '@core/names/references';
import type { Puesto } from '@pages/operacion/caso-operacion';
import {
  CampoFormulario,
  FormularioOperacion,
  PendienteFormulario,
  PERIODICIDADES,
  TIPOS_CAMPO,
  ValorCampo,
} from '@pages/operacion/formulario-operacion';
import { hallazgosDe, preguntasDe } from '../../company/formularios-operacion';
import { nombrePropio } from '../../company/names';
import { FormularioGuardado } from '../../company/operacion';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { answerList, Fields, isRecord, since, textOf, until } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { abrirCaso, puestosActivos } from './casos';

/** First day of the period that runs, and its name. */
function periodoDe({ periodicidad }: FormularioOperacion): { desde: string; periodo: string } {
  const today = todayInColombia();
  if (periodicidad === 'diaria') return { desde: today, periodo: 'Hoy' };
  if (periodicidad === 'mensual')
    return { desde: `${today.slice(0, 7)}-01`, periodo: `Mes de ${MESES_COMPLETOS[Number(today.slice(5, 7)) - 1] ?? ''}` };
  // What is left is treated as weekly; the list of pending forms takes out the free ones
  // beforehand. Steps back to Monday: Thursday 2026-03-05 has day 4, (4 + 6) % 7 is 3, so the week
  // began on March 2. Noon in UTC and the UTC methods keep the server's zone from shifting the
  // date.
  const monday = new Date(`${today}T12:00:00Z`);
  monday.setUTCDate(monday.getUTCDate() - ((monday.getUTCDay() + 6) % 7));
  const desde = monday.toISOString().slice(0, 10);
  return { desde, periodo: `Semana del ${Number(desde.slice(8))} de ${MESES_COMPLETOS[monday.getUTCMonth()] ?? ''}` };
}

/** What was designed, checked; each new question gets a key that none had before. */
function leerFormulario(body: Fields, stored?: FormularioGuardado): Omit<FormularioGuardado, '_id'> {
  const nombre = textOf(body['nombre']).trim();
  const campos = (Array.isArray(body['campos']) ? body['campos'] : []).filter(isRecord);
  const veces = Number(body['veces'] ?? 1);
  const periodicidad = textOf(body['periodicidad']) || 'libre';
  const un_ids = Array.isArray(body['un_ids']) ? body['un_ids'].flatMap((id) => idOf(id) ?? []) : [];
  const aplica = body['aplica'] === 'lista' ? 'lista' : 'todos';
  if (!nombre) throw refuse(400, 'Escriba el nombre del formulario.');
  if (!campos.length) throw refuse(400, 'Agregue al menos una pregunta.');
  if (!Object.hasOwn(PERIODICIDADES, periodicidad)) throw refuse(400, 'Escoja la periodicidad.');
  if (!(Number.isInteger(veces) && veces >= 1 && veces <= 50)) throw refuse(400, 'Las veces por período van de 1 a 50.');
  if (aplica === 'lista' && !un_ids.length) throw refuse(400, 'Escoja al menos un puesto.');

  // The number in a key such as p12; a key of any other shape counts as 0.
  const numberOf = (clave: unknown): number => Number(/^p(\d+)$/.exec(textOf(clave))?.[1] ?? 0);
  // The counter is stored with the form so that a deleted key does not return: if claves is 5 and
  // question p5 is removed, the next new one is p6. Otherwise old answers under p5 would seem to
  // belong to the new question.
  let claves = Math.max(stored?.claves ?? 0, ...campos.map(({ clave }) => numberOf(clave)));
  const taken = new Set<string>();
  const leidos = campos.map((campo, index): CampoFormulario => {
    const etiqueta = textOf(campo['etiqueta']).trim();
    const tipo = textOf(campo['tipo']);
    const opciones = (Array.isArray(campo['opciones']) ? campo['opciones'] : []).map(textOf).filter(Boolean);
    if (!etiqueta) throw refuse(400, `Escriba la pregunta ${index + 1}.`);
    // Own keys only, so that a name which every object inherits, such as toString, does not pass
    // for a type.
    if (!Object.hasOwn(TIPOS_CAMPO, tipo)) throw refuse(400, `Escoja el tipo de la pregunta ${index + 1}.`);
    if ((tipo === 'seleccion' || tipo === 'multiple') && !opciones.length) throw refuse(400, `Escriba las opciones de «${etiqueta}».`);
    const sent = textOf(campo['clave']);
    // A question keeps the key it was sent with; when two carry the same one, the first keeps it
    // and the second gets a new one.
    const clave = sent && !taken.has(sent) ? sent : `p${++claves}`;
    taken.add(clave);
    const alerta_si = textOf(campo['alerta_si']).trim();
    return { clave, etiqueta, tipo: tipo as CampoFormulario['tipo'], requerido: campo['requerido'] === true, alerta_si, opciones };
  });
  // Built after the questions have been read, because claves has to be the counter as they left
  // it.
  return {
    nombre,
    aplica,
    un_ids,
    veces,
    claves,
    campos: leidos,
    descripcion: textOf(body['descripcion']).trim(),
    categoria: textOf(body['categoria']).trim() || null,
    periodicidad: periodicidad as FormularioOperacion['periodicidad'],
    crea_caso: body['crea_caso'] === true,
    activo: body['activo'] !== false,
  };
}

/**
 * Zero and false are answers, so a required question accepts them; an empty list is not.
 */
const isEmpty = (valor: ValorCampo): boolean =>
  valor === null || valor === undefined || valor === '' || (Array.isArray(valor) && !valor.length);

/** Checklists, where they are due, and their answers. */
export function formularioRoutes(demo: Demo): void {
  const { api, auth, company, files } = demo;
  const { formulariosOperacion, respuestasOperacion } = company;

  // Begins from the sites in service, so one that was closed drops out even if the form still
  // lists it.
  const puestosDe = ({ aplica, un_ids = [] }: FormularioOperacion): Puesto[] =>
    puestosActivos(company).filter(({ _id }) => aplica === 'todos' || un_ids.includes(_id));

  api.get('/operacion/formularios', 'operacion.read', ({ query, user }) => {
    // Asking for the inactive forms without the right to configure is not refused; the answer
    // simply holds the active ones.
    const everything = query['todos'] === '1' && auth.allows(user, 'operacion.config');
    const items = formulariosOperacion.filter(({ activo }) => everything || activo);
    return { items, total: items.length };
  });

  api.get('/operacion/formularios/pendientes', 'operacion.read', () => ({
    items: formulariosOperacion
      .filter(({ activo, periodicidad }) => activo && periodicidad !== 'libre')
      .map((formulario): PendienteFormulario => {
        const { desde, periodo } = periodoDe(formulario);
        const veces = formulario.veces ?? 1;
        const answers = respuestasOperacion.filter((one) => one.formulario_id === formulario._id && since('at')(one, desde));
        const puestos = puestosDe(formulario).map(({ _id, nombre }) => ({
          un_id: _id,
          nombre,
          hechas: answers.filter(({ un_id }) => un_id === _id).length,
        }));
        // A site complies once it has as many answers in the period as veces asks for: with veces
        // at 2, a site with one answer is still listed. Forms that no site owes are then dropped,
        // also those that apply to no site in service.
        const faltan = puestos.filter(({ hechas }) => hechas < veces);
        const { _id: formulario_id, nombre } = formulario;
        return { formulario_id, nombre, periodo, veces, puestos: puestos.length, cumplen: puestos.length - faltan.length, faltan };
      })
      .filter(({ faltan }) => faltan?.length),
  }));

  api.get('/operacion/formularios/:id/puestos', 'operacion.read', ({ params }) => ({
    items: puestosDe(formulariosOperacion.need(params.id)),
  }));

  api.post('/operacion/formularios', 'operacion.config', ({ body }) => ({ item: formulariosOperacion.add(leerFormulario(body)) }));
  api.put('/operacion/formularios/:id', 'operacion.config', ({ params, body }) => ({
    item: formulariosOperacion.update(params.id, leerFormulario(body, formulariosOperacion.need(params.id))),
  }));

  api.post('/operacion/formularios/:id/responder', 'operacion.update', ({ params, body, user }) => {
    const formulario = formulariosOperacion.need(params.id);
    if (!formulario.activo) throw refuse(409, 'Este formulario ya no está activo.', { code: 'formulario_inactivo' });
    // Searched among the sites of this form, so a site that exists but to which the form does not
    // apply is answered as not found.
    const puesto = puestosDe(formulario).find(({ _id }) => _id === body['un_id']);
    if (!puesto) throw notFound();
    const sent = isRecord(body['valores']) ? (body['valores'] as Record<string, ValorCampo>) : {};
    const falta = formulario.campos.find(({ clave = '', requerido }) => requerido && isEmpty(sent[clave]));
    if (falta) throw refuse(400, `Falta responder «${falta.etiqueta}».`, { code: 'campo_required' });
    // Built from the form's questions, so values sent under other keys are dropped.
    const known = formulario.campos.map(({ clave = '' }) => [clave, sent[clave]] as const);
    // Comes after the checks, so that a refused answer leaves no pictures stored.
    const valores = files.keepPictures('operacion', Object.fromEntries(known));
    const alertas = hallazgosDe(formulario.campos, valores);
    // The id is made before anything is stored because case and answer point at each other: the
    // case needs it as origen_id, and the answer then takes the case's id as caso_id.
    const respuesta = { _id: newId(), at: new Date().toISOString(), autor: nombrePropio(user.employee), valores, alertas };
    const caso =
      alertas.length && formulario.crea_caso
        ? abrirCaso(
            demo,
            {
              origen: 'formulario',
              origen_id: respuesta._id,
              un_id: puesto._id,
              categoria: formulario.categoria,
              titulo: `Hallazgos en ${formulario.nombre}`,
              descripcion: alertas.join('\n'),
            },
            respuesta.autor,
          )
        : null;
    // Questions, form name and site name are stored with the answer, so reading it does not depend
    // on the form or the site.
    respuestasOperacion.put({
      ...respuesta,
      campos: preguntasDe(formulario.campos),
      formulario_id: formulario._id,
      formulario_nombre: formulario.nombre,
      un_id: puesto._id,
      un_nombre: puesto.nombre,
      ...(caso ? { caso_id: caso._id } : {}),
    });
    return { alertas, ...(caso ? { caso_id: caso._id } : {}) };
  });

  // Newest first. The alertas filter does not look at the value asked for; it lets through the
  // answers with at least one finding.
  api.get('/operacion/respuestas', 'operacion.read', ({ query }) =>
    answerList(respuestasOperacion.all(), query, {
      sort: '-at',
      filters: { desde: since('at'), hasta: until('at'), alertas: ({ alertas }) => !!alertas?.length },
    }),
  );
}
