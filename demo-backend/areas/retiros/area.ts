/*
 * Registers the routes that list, open, edit, sign, close and annul terminations. A request about
 * one termination goes through `need`, which hides records outside the user's scope, and a change
 * to it goes through `needOpen`, which also demands the state en_proceso. Those changes are stored
 * by `change`, so listeners hear of them, while records go out through `vista`, which adds names
 * and counts from other collections. Closing ends the contracts first and sets the state last.
 * Closed and annulled are both final here, since `needOpen` lets neither through again.
 */
import { monthInColombia } from '@core/days/colombia';
import { toIsoDay } from '@core/days/days';
import { idOf } from '@core/names/references';
import { ESTADOS_CONCEPTO, EstadoConcepto, Retiro } from '@pages/retiros/retiro';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import { CONFIG_RETIROS, MOTIVOS_DE_RETIRO, RetiroGuardado } from '../../company/retiros';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { answerList, Fields, isRecord, textOf } from '../../core/records';
import { enPalabras } from '../../core/pdf-parts';
import { notFound, refuse } from '../../core/refusal';
import { seesEmployee } from '../../core/scope';
import { readOptional } from '../../core/typed';
import { nombreDe, retirarSolicitudes } from '../ausencias/registrar';
import { terminarContratos } from '../empleados/contratos';
import { anotar } from '../empleados/empleados';
import { anularEnvios, enviarAFirma } from '../firma-electronica/enviar';
import { abrirRetiro, diaDeRetiro } from './abrir-retiro';
import { cartaPdf, cartaSugerida, pazYSalvoPdf } from './carta';
import { pendientesDe } from './pendientes';

const read = 'retiros.read';
const write = 'retiros.update';

/**
 * The keys serve twice: as the last part of the PDF path and as the name sent when a document goes
 * out for signature. `nombre` also becomes the name of the kept file.
 */
const DOCUMENTOS = {
  carta: { make: cartaPdf, tipo: 'carta_retiro', nombre: 'Comunicación de retiro' },
  'paz-y-salvo': { make: pazYSalvoPdf, tipo: 'paz_y_salvo', nombre: 'Paz y salvo' },
} as const;

/** Lines that come without an identifier are new. */
const lineasDe = (value: unknown): RetiroGuardado['paz_y_salvo'] =>
  (Array.isArray(value) ? value.filter(isRecord) : []).map(({ _id, item, estado, obs }) => ({
    _id: textOf(_id) || newId(),
    item: textOf(item).trim(),
    estado: Object.hasOwn(ESTADOS_CONCEPTO, textOf(estado)) ? (textOf(estado) as EstadoConcepto) : 'pendiente',
    obs: textOf(obs),
  }));

/** Terminations: from the letter to the day on which the worker is inactive. */
export const area: Area = (demo) => {
  const { api, company, events, files } = demo;
  const { empleados, retiros, configRetiros } = company;

  // Derives what the record does not hold, and copes with an employee or motive that is not found:
  // a dash for the name, the bare key for the motive. A clearance line counts as settled in
  // whatever state other than pendiente, so five lines with two pending give 3 of 5.
  const vista = (retiro: RetiroGuardado): Retiro => {
    const empleado = empleados.get(retiro.employee_id);
    const motivo = MOTIVOS_DE_RETIRO[retiro.motivo];
    return {
      ...retiro,
      employee_nombre: empleado ? nombrePropio(empleado) : '—',
      employee_cedula: empleado?.cedula ?? '',
      cargo_texto: empleado ? cargoDe(company, empleado) : '',
      fecha_ingreso: toIsoDay(empleado?.fecha_ingreso) || null,
      motivo_nombre: motivo?.nombre ?? retiro.motivo,
      indemniza: !!motivo?.indemniza,
      paz_salvo_ok: retiro.paz_y_salvo.filter(({ estado }) => estado !== 'pendiente').length,
      paz_salvo_total: retiro.paz_y_salvo.length,
    };
  };
  const seenBy = (user: SignedIn): RetiroGuardado[] => retiros.filter(({ employee_id }) => seesEmployee(user, employee_id, company));
  // A termination outside the user's scope is answered as not found rather than forbidden, so the
  // answer does not tell that it exists.
  const need = (id: string, user: SignedIn): RetiroGuardado => {
    const retiro = retiros.need(id);
    if (!seesEmployee(user, retiro.employee_id, company)) throw notFound();
    return retiro;
  };
  const needOpen = (id: string, user: SignedIn): RetiroGuardado => {
    const retiro = need(id, user);
    if (retiro.estado !== 'en_proceso') throw refuse(409, 'Este retiro ya terminó: no se puede modificar.', { code: 'estado' });
    return retiro;
  };
  // The event goes out after the update, so a listener that reads the record finds the new values.
  const change = (_id: string, changes: Partial<RetiroGuardado>): void => {
    retiros.update(_id, changes);
    events.emit('retiros:changed', { _id });
  };
  const documento = (name: string): (typeof DOCUMENTOS)[keyof typeof DOCUMENTOS] => {
    // Looks at own keys alone, because the name comes from the request: 'toString' would otherwise
    // be found on the prototype.
    if (!Object.hasOwn(DOCUMENTOS, name)) throw notFound();
    return DOCUMENTOS[name as keyof typeof DOCUMENTOS];
  };

  api.get('/retiros/motivos', read, () => ({
    motivos: Object.entries(MOTIVOS_DE_RETIRO).map(([clave, { nombre }]) => ({ clave, nombre })),
  }));
  api.get('/retiros/kpis', read, ({ user }) => {
    const seen = seenBy(user);
    // Months are compared in Colombian time, while cerrado_en is stored in UTC: a closing at
    // 2027-01-01T03:00Z still falls on 31 December there and counts for December. sin_pago also
    // takes in closed terminations, as long as they have no payment date.
    const mes = monthInColombia();
    return {
      kpis: {
        en_proceso: seen.filter(({ estado }) => estado === 'en_proceso').length,
        sin_pago: seen.filter(({ estado, pago_fecha }) => estado !== 'anulado' && !pago_fecha).length,
        cerrados_mes: seen.filter(({ cerrado_en }) => cerrado_en && monthInColombia(Date.parse(cerrado_en)) === mes).length,
      },
    };
  });
  api.get('/retiros/documentos/config', read, () => ({ config: { ...configRetiros.need(CONFIG_RETIROS), _id: undefined } }));
  api.put('/retiros/documentos/config', write, ({ body }) => {
    // Fields absent from the body are not passed on and keep their value, while one sent as blank
    // text is stored empty.
    const names = ['empresa', 'nit', 'ciudad', 'representante', 'cargo_firma'].filter((name) => name in body);
    configRetiros.update(CONFIG_RETIROS, Object.fromEntries(names.map((name) => [name, textOf(body[name]).trim()])));
  });

  api.get('/retiros', read, ({ query, user }) =>
    answerList(seenBy(user).map(vista), query, { search: ['employee_nombre', 'employee_cedula'], sort: '-created_at' }),
  );
  api.post('/retiros', 'retiros.create', ({ body, user }) => {
    const employee_id = idOf(body['employee_id']) ?? '';
    // An unknown employee and one outside the user's scope get the same refusal, so the two cannot
    // be told apart.
    if (!empleados.get(employee_id) || !seesEmployee(user, employee_id, company)) {
      throw refuse(422, 'Elija el colaborador.', { code: 'validation_error' });
    }
    const nuevo = { motivo: textOf(body['motivo']), fecha_retiro: textOf(body['fecha_retiro']), hechos: textOf(body['hechos']) };
    return { item: vista(abrirRetiro(demo, { employee_id, ...nuevo, fecha_notificacion: toIsoDay(body['fecha_notificacion']) })) };
  });
  api.get('/retiros/:id', read, ({ params, user }) => ({ item: vista(need(params.id, user)) }));

  api.put('/retiros/:id', write, ({ params, body, user }) => {
    const retiro = needOpen(params.id, user);
    if (!Object.hasOwn(MOTIVOS_DE_RETIRO, textOf(body['motivo'])))
      throw refuse(422, 'Escoja el motivo del retiro.', { code: 'validation_error' });
    // A save replaces the whole form instead of merging it: a body without paz_y_salvo empties the
    // clearance, so callers send back the full record. The dates and the amount are read before
    // `change` runs, so a value refused there leaves the stored record as it was.
    const texts = ['motivo', 'hechos', 'carta_texto', 'observaciones', 'pago_medio'].map((name) => [name, textOf(body[name])]);
    change(retiro._id, {
      ...(Object.fromEntries(texts) as Fields),
      fecha_retiro: diaDeRetiro(body['fecha_retiro'], 'el último día laborado'),
      fecha_notificacion: toIsoDay(body['fecha_notificacion']) || null,
      pago_fecha: toIsoDay(body['pago_fecha']) || null,
      pago_valor: readOptional(body['pago_valor'], 'Valor pagado'),
      paz_y_salvo: lineasDe(body['paz_y_salvo']),
    });
  });

  api.get('/retiros/:id/carta-sugerida', read, ({ params, user }) => ({ texto: cartaSugerida(company, need(params.id, user)) }));
  api.get('/retiros/:id/pdf/:documento', read, ({ params, user }) => documento(params.documento).make(company, need(params.id, user)));
  // The letter becomes a file once, now: that file is what the worker reads and signs.
  api.post('/retiros/:id/firma', write, async ({ params, body, user }) => {
    const retiro = needOpen(params.id, user);
    // Just the first name of the list is used. An empty list or something that is no list gives
    // '', which matches no document and ends as not found.
    const [name = ''] = Array.isArray(body['documentos']) ? body['documentos'].map(textOf) : [];
    const { make, tipo, nombre } = documento(name);
    const { bytes } = await make(company, retiro);
    // `origen` ties the request for signature to this termination. Annulling passes the same area
    // and id to `anularEnvios`, so the two places must agree.
    return enviarAFirma(demo, {
      employee_id: retiro.employee_id,
      documentos: [{ tipo, nombre, url: files.keep('retiros', bytes, `${nombre}.pdf`).url }],
      creado_por: nombreDe(user),
      origen: { area: 'retiros', id: retiro._id, documento: name },
    });
  });

  api.post('/retiros/:id/soporte', write, ({ params, body, user }) => {
    const retiro = needOpen(params.id, user);
    const url = textOf(body['url']);
    // The content is not used. The call stands before `change`, so that an error while reading
    // leaves the record without the new address.
    files.read(url);
    // Whatever is not marked as 'pago' is stored as the resignation letter.
    change(retiro._id, body['tipo'] === 'pago' ? { pago_soporte_url: url } : { renuncia_url: url });
  });

  api.post('/retiros/:id/cerrar', write, ({ params, body, user }) => {
    const retiro = needOpen(params.id, user);
    // The list goes back with the refusal, so the caller can show what is open and ask again with
    // `forzar`. That must be the boolean true; the text 'true' does not count.
    const pendientes = pendientesDe(company, retiro);
    if (pendientes.length && body['forzar'] !== true) {
      const detail = 'Faltan conceptos del paz y salvo.';
      throw refuse(422, detail, { code: 'paz_y_salvo', detail: { detail, pendientes } });
    }
    // Comes before the other effects because it can refuse, for instance when the last day lies
    // before the start of the contract. The termination then stays en_proceso and its date can be
    // corrected.
    terminarContratos(company, retiro.employee_id, {
      fecha_retiro: diaDeRetiro(retiro.fecha_retiro, 'el último día laborado'),
      motivo_retiro: MOTIVOS_DE_RETIRO[retiro.motivo]?.enContrato ?? 'OTRO',
    });
    const motivo = MOTIVOS_DE_RETIRO[retiro.motivo]?.nombre ?? retiro.motivo;
    anotar(company, user, retiro.employee_id, 'Retiro', `Último día: ${enPalabras(retiro.fecha_retiro)}. ${motivo}.`);
    // Whoever has the next contract already stays.
    if (empleados.get(retiro.employee_id)?.estado === 'inactivo') {
      // The employee's state has just been read anew, after the contracts ended, since that step
      // settles it. With another contract still to come the state stays activo, and both requests
      // and sessions are left alone.
      retirarSolicitudes(demo, user, retiro.employee_id);
      demo.auth.endAll(retiro.employee_id);
    }
    // Set last, because from here on `needOpen` rejects the record: had it been closed earlier and
    // a later step failed, the closing could not be repeated.
    change(retiro._id, { estado: 'cerrado', cerrado_por_nombre: nombreDe(user), cerrado_en: new Date().toISOString() });
  });

  api.post('/retiros/:id/anular', write, ({ params, body, user }) => {
    const retiro = needOpen(params.id, user);
    const motivo_anulacion = textOf(body['motivo']).trim();
    // Counted after trimming, so ' abc ' has three characters and is refused.
    if (motivo_anulacion.length < 5) throw refuse(422, 'Escriba el motivo de la anulación.', { code: 'validation_error' });
    const anulado = { anulado_por_nombre: nombreDe(user), anulado_en: new Date().toISOString(), motivo_anulacion };
    // Contracts and employee are not touched, as nothing before the closing changes them. What was
    // sent for signature is withdrawn afterwards.
    change(retiro._id, { estado: 'anulado', ...anulado });
    anularEnvios(demo, { area: 'retiros', id: retiro._id });
  });
};
