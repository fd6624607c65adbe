/*
 * Serves one worker's employment file and takes the changes made to it: the terms of the contract,
 * and background checks added or removed. Reading and writing the terms both go through a freshly
 * built revisor, whose Revision is reshaped for the client by fileOf. Each handler first passes
 * the worker through need, which applies the user's scope, then validates the body, stores, and
 * announces the change with tell. Input that fails is refused before anything is stored, so a
 * refused request leaves the records as they were.
 */
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { toIsoDay } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import type { ExpedienteEmpleado, TerminosContrato } from '@pages/expediente/expediente-empleado';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { reparoDePlazo, tipoDeContrato, TIPOS_CONTRATO } from './plazos';
import { Revision, revisor, TIPOS_ANTECEDENTE } from './revision';

/**
 * The keys double as the list of accepted results when a check is registered, so taking one out
 * also makes new checks with it fail.
 */
const RESULTADOS: Readonly<Record<string, string>> = {
  sin_antecedentes: 'Sin antecedentes',
  con_anotaciones: 'Con anotaciones',
  no_disponible: 'Consulta no disponible',
};

/**
 * An empty value comes back as null, which is how a date gets cleared; anything else has to be a
 * day as YYYY-MM-DD. The name goes into the message, so that the user knows which field was meant.
 */
function dayOf(value: unknown, name: string): string | null {
  const text = textOf(value);
  if (!text) return null;
  // The pattern checks the shape alone: 2026-13-01 fits it, and is stopped by Date.parse giving
  // NaN. The fixed shape also matters later, since days are compared as texts.
  if (!/^\d{4}-\d{2}-\d{2}$/.test(text) || Number.isNaN(Date.parse(text))) throw refuse(422, `${name}: la fecha no es válida.`);
  return text;
}

/** The terms that were sent, each checked by itself. */
function leerTerminos(body: Fields): Partial<TerminosContrato> {
  // A key that wasn't sent stays out of the result, while one sent empty is there as null. Spread
  // over the stored terms, the first leaves a term alone and the second clears it.
  const read: Partial<TerminosContrato> = {};
  if ('tipo' in body) {
    read.tipo = textOf(body['tipo']) || null;
    if (read.tipo && !Object.hasOwn(TIPOS_CONTRATO, read.tipo)) throw refuse(422, 'Ese tipo de contrato no existe.');
  }
  if ('fecha_fin' in body) read.fecha_fin = dayOf(body['fecha_fin'], 'Fecha de terminación');
  if ('preaviso_entregado' in body) read.preaviso_entregado = dayOf(body['preaviso_entregado'], 'Aviso de no prórroga');
  if ('prueba_dias' in body) {
    // Number turns both null and an empty text into 0, so these are caught first: no probation
    // recorded isn't the same as one of 0 days.
    const dias = body['prueba_dias'] === null || body['prueba_dias'] === '' ? null : Number(body['prueba_dias']);
    if (dias !== null && !(Number.isInteger(dias) && dias >= 0 && dias <= 60)) throw refuse(422, 'El período de prueba va de 0 a 60 días.');
    read.prueba_dias = dias;
  }
  return read;
}

/**
 * Builds the answer field by field. The notices lose their date, and each check loses its
 * employee_id and gains readable names, falling back to the bare key when a kind or result has no
 * name. The count vigentes serves just for the remark about several open contracts.
 */
const fileOf = ({ contrato, terminos, avisos, ...revision }: Revision, vigentes: number): ExpedienteEmpleado => ({
  empleado: { _id: revision._id, nombre: revision.nombre, cedula: revision.cedula, cargo: revision.cargo },
  completo: revision.completo,
  cumple: revision.cumple,
  obligatorios: revision.obligatorios,
  pct: revision.pct,
  items: revision.items,
  plazo: {
    tipos: TIPOS_CONTRATO,
    tipo: terminos.tipo,
    tipo_nombre: TIPOS_CONTRATO[terminos.tipo ?? ''],
    tipo_desde_contrato: !!tipoDeContrato(contrato?.contrato_tipo),
    contrato_tipo: contrato?.contrato_tipo,
    fecha_fin: terminos.fecha_fin,
    prueba_dias: terminos.prueba_dias,
    preaviso_entregado: terminos.preaviso_entregado,
    fecha_ingreso: toIsoDay(contrato?.fecha_ingreso) || null,
    contrato_terminado: toIsoDay(contrato?.fecha_retiro) || null,
    aviso_contrato: vigentes > 1 ? 'Tiene más de una vinculación abierta: los plazos son los de la más reciente.' : null,
    avisos: avisos.map(({ clave, detalle }) => ({ clave, detalle })),
  },
  resultados: RESULTADOS,
  antecedentes: revision.antecedentes.map(({ employee_id: _, ...consulta }) => ({
    ...consulta,
    tipo_nombre: TIPOS_ANTECEDENTE[consulta.tipo] ?? consulta.tipo,
    resultado_nombre: RESULTADOS[consulta.resultado] ?? consulta.resultado,
  })),
  antecedentes_faltantes: revision.antecedentes_faltantes,
});

/** One worker's file: its papers, the terms of the contract, and the background checks. */
export function empleadosRoutes({ api, company, events }: Demo): void {
  const { antecedentes, contratos, empleados, plazosContrato } = company;
  // Someone outside the user's scope is answered as not found, not as forbidden. The handlers
  // below call this before they touch anything.
  const need = (id: string, user: SignedIn): Empleado => {
    const empleado = empleados.need(id);
    if (!seesEmployee(user, id, company)) throw notFound();
    return empleado;
  };
  const tell = (_id: string): void => {
    events.emit('expediente:changed', { _id });
  };

  api.get('/expediente/empleados/:id', 'expediente.read', ({ params, user }) => {
    // The revision works with one main contract, so the open ones are counted here separately.
    const vigentes = contratos.filter(({ employee_id, fecha_retiro }) => employee_id === params.id && !fecha_retiro);
    return fileOf(revisor(company)(need(params.id, user)), vigentes.length);
  });

  api.put('/expediente/empleados/:id/plazo', 'expediente.update', ({ params, body, user }) => {
    const { contrato, terminos } = revisor(company)(need(params.id, user));
    // Terms are stored under the contract's own id, so there has to be one, and it must still be
    // open.
    if (!contrato || contrato.fecha_retiro) throw refuse(409, 'La vinculación ya terminó: los plazos se registran sobre la vigente.');
    const read = leerTerminos(body);
    // The employee's record says of which kind the contract is.
    if (tipoDeContrato(contrato.contrato_tipo)) delete read.tipo;
    // What was sent wins over what was stored. The check below looks at the merged terms, because
    // the end may come from either side.
    const next = { ...terminos, ...read };
    // Days written as YYYY-MM-DD sort as texts in the order of time. An end on the very day of
    // entry passes.
    if (next.fecha_fin && next.fecha_fin < toIsoDay(contrato.fecha_ingreso)) {
      throw refuse(422, 'El contrato no puede terminar antes del ingreso.');
    }
    // The _id comes after the spread so that the row is keyed by this contract, whatever the terms
    // carried.
    plazosContrato.put({ ...next, _id: contrato._id });
    tell(params.id);
    // The objection is worked out after saving and goes back as a remark; it doesn't stop the
    // terms from being recorded.
    return { aviso: reparoDePlazo(contrato, next) };
  });

  api.post('/expediente/empleados/:id/antecedentes', 'expediente.update', ({ params, body, user }) => {
    need(params.id, user);
    const [tipo, resultado] = [textOf(body['tipo']), textOf(body['resultado'])];
    const fecha_consulta = dayOf(body['fecha_consulta'], 'Fecha de la consulta');
    if (!Object.hasOwn(TIPOS_ANTECEDENTE, tipo)) throw refuse(422, 'Escoja qué se consultó.');
    if (!Object.hasOwn(RESULTADOS, resultado)) throw refuse(422, 'Escoja el resultado de la consulta.');
    if (!fecha_consulta) throw refuse(422, 'Falta la fecha de la consulta.');
    // Today in Colombia is the limit, whatever the time zone of the machine; a check made today is
    // accepted.
    if (fecha_consulta > todayInColombia()) throw refuse(422, 'La consulta no puede tener una fecha futura.');
    const { nombres, apellidos } = user.employee;
    antecedentes.add({
      employee_id: params.id,
      tipo,
      resultado,
      fecha_consulta,
      observacion: textOf(body['observacion']).trim(),
      soporte_url: textOf(body['soporte_url']),
      registrado_por: capitalizePersonName(`${nombres} ${apellidos}`),
    });
    tell(params.id);
    return { ok: true };
  });

  api.delete('/expediente/empleados/:id/antecedentes/:antecedente', 'expediente.update', ({ params, user }) => {
    need(params.id, user);
    // Scope was tested for the worker in the path, so the check has to belong to that same worker
    // before it may be removed.
    if (antecedentes.need(params.antecedente).employee_id !== params.id) throw notFound();
    antecedentes.remove(params.antecedente);
    tell(params.id);
    return { ok: true };
  });
}
