/*
 * Serves the phone of an escort, who is known only by the token in the link. Steps and reports go
 * through `paso`: it finds the escort, drops what was sent before, lets the step check and change
 * the service, stores one report and mails the office if it is urgent. Positions take a route of
 * their own and are told apart by time, not by fingerprint. What a link may still do depends on
 * the state of the service, on a hand-over and on the day after the end.
 */
import { positionOf } from '@core/maps/coordinates';
import { claveEscolta, enRuta } from '@pages/escoltas/servicio-escolta';
import { itemsDe } from '@pages/operacion/config-operacion';
import { createHash } from 'node:crypto';
import type { EscoltaGuardado, PosicionEscolta, ReporteGuardado, ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import { newToken } from '../../core/new-token';
import { Fields, isRecord, pick, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import type { ByLink } from '../../core/routes';
import { configDe, seguimientoDe } from './alarmas';
import { candidatos } from './candidatos';
import { conPasos } from './recorrido';

const MINUTE = 60_000;
/** The same sent again within so many minutes counts once: its answer got lost. Whoever calls for help twice means it sooner. */
const OTRA_VEZ = { panico: 1, others: 10 } as const;
/** What is due again and again, and often says the same: after half its time it is the next one. */
const PERIODICOS = ['transito', 'temperatura'];
/** What takes back one another: the same again after another one of them is something new. */
const VUELTAS: readonly (readonly string[])[] = [['detencion', 'reanuda', 'final', 'aprobacion'], ['relevo'], ['preoperativo']];
/** What may differ when the same is sent again. */
const SITUACION = ['t', 'lat', 'lng', 'precision', 'at'];
/**
 * The refusal in `fotosDe` spells this number out as a word, so both have to change together.
 */
const MAX_FOTOS = 6;

/**
 * What a token leads to, read anew for each request.
 */
interface Quien {
  servicio: ServicioGuardado;
  yo: EscoltaGuardado;
}

/** Whoever calls for help is heard, however often the phone has sent something else. */
const porEnlace: ByLink = { token: ({ body }) => [body['t'], body['tipo'] === 'panico'] };

/**
 * Makes identity numbers comparable however they were typed: `1.234.567` and `1234567` are the
 * same.
 */
const digits = (value: unknown): string => textOf(value).replace(/\D/g, '');

/** What an escort does on the road, by the link that the office gave out. */
export function escoltaRoutes(demo: Demo): void {
  const { api, company, files, outbox, link } = demo;
  const { serviciosEscolta, reportesEscolta, trazasEscolta } = company;

  // Searches all services, finished and cancelled ones too, so finding one says nothing about its
  // state: each step has to check that itself.
  const quien = (token: unknown): Quien => {
    for (const servicio of serviciosEscolta.all()) {
      const yo = servicio.escoltas.find((escolta) => escolta.token === token);
      if (yo) return { servicio, yo };
    }
    throw refuse(404, 'Este enlace no existe o ya no sirve. Pida uno nuevo a la central.', { code: 'enlace' });
  };
  // Writes the whole list of escorts back, replacing only the row with the same token, so the
  // others stay as they were.
  const cambiarme = ({ servicio, yo }: Quien, change: Partial<EscoltaGuardado>, more: Partial<ServicioGuardado> = {}): void => {
    const escoltas = servicio.escoltas.map((escolta) => (escolta.token === yo.token ? { ...escolta, ...change } : escolta));
    serviciosEscolta.update(servicio._id, { escoltas, ...more });
  };

  /** Sent before, and nothing has happened since that would give it another meaning. */
  const esRepetido = ({ yo, servicio }: Quien, tipo: string, huella: string): boolean => {
    // Temperatures have an interval of their own, if one is set; a 0 or nothing falls through to
    // the service's and then to 30.
    const due = (tipo === 'temperatura' && servicio.temperatura?.cada_min) || servicio.reporte_cada_min || 30;
    // Due every 10 minutes, the same `transito` is a repeat for 5; due every 60, for 10, since the
    // general limit caps it.
    const others = PERIODICOS.includes(tipo) ? Math.min(OTRA_VEZ.others, due / 2) : OTRA_VEZ.others;
    const minutes = tipo === 'panico' ? OTRA_VEZ.panico : others;
    // Goes by when the server received the report, because the phone's own time may be wrong.
    const known = reportesEscolta
      .all()
      .findLast(
        (reporte) =>
          reporte.token === yo.token && reporte.huella === huella && Date.parse(reporte.recibido_at) > Date.now() - minutes * MINUTE,
      );
    // Outside these groups a match is enough. Within one, the match must also be the latest of its
    // group in the service, whoever sent it: after stop and resume, an equal stop is a new one.
    const turns = VUELTAS.find((tipos) => tipos.includes(tipo));
    if (!known || !turns) return !!known;
    return reportesEscolta.all().findLast((one) => one.servicio_id === servicio._id && turns.includes(one.tipo))?._id === known._id;
  };

  const fotosDe = (body: Fields): string[] => {
    // The pictures are kept last, once all of them have passed, so a refused report leaves none
    // behind.
    const fotos = (Array.isArray(body['fotos']) ? body['fotos'] : []).map(textOf);
    if (fotos.length > MAX_FOTOS) throw refuse(400, 'Máximo seis fotos por reporte');
    if (!fotos.every((foto) => foto.startsWith('data:image/'))) throw refuse(400, 'Una de las fotos no llegó bien. Tómela de nuevo.');
    return files.keepPictures('escoltas', fotos);
  };
  const cuando = (body: Fields): string => {
    // A missing or unreadable time becomes NaN, fails both comparisons and gives now.
    const [at, now] = [Date.parse(textOf(body['at'])), Date.now()];
    // A phone's clock may be wrong: neither ahead of now nor from another day.
    return new Date(at <= now && at > now - 24 * 60 * MINUTE ? at : now).toISOString();
  };

  /** One step or report: `act` says what it changes, and what the timeline keeps of it. */
  const paso = (path: string, act: (quien: Quien, body: Fields) => Partial<ReporteGuardado> & { tipo: string }): void => {
    api.post(path, porEnlace, ({ body }) => {
      const who = quien(body['t']);
      // What is left decides whether two requests are the same. The token isn't in it because
      // `esRepetido` compares it separately.
      const said = Object.fromEntries(Object.entries(body).filter(([name]) => !SITUACION.includes(name)));
      // The path is part of it, so equal bodies sent to two steps stay different. The hash keeps
      // it short even with photos in the body.
      const huella = createHash('sha256')
        .update(JSON.stringify([path, said]))
        .digest('base64');
      // Reports name their type in the body; for the other steps the last part of the path serves,
      // such as `final` or `relevo`, as the groups above spell it. A repeat ends here as a
      // success, so the phone can stop sending it.
      if (esRepetido(who, textOf(said['tipo']) || path.split('/').at(-1) || '', huella)) return;
      // A refusal thrown in here comes before the report is stored, so the same request can be
      // tried again later.
      const entry = act(who, body);
      // The position comes as longitude first; `lugar` names both parts, which keeps them from
      // being mixed up.
      const lugar = positionOf(body);
      const now = new Date().toISOString();
      // `entry` is spread last, so its photos replace the empty list.
      const reporte = reportesEscolta.add({
        servicio_id: who.servicio._id,
        token: who.yo.token,
        externo_id: who.yo.externo_id,
        autor: who.yo.nombre,
        huella,
        at: cuando(body),
        recibido_at: now,
        fotos: [],
        lugar: lugar && { lat: lugar[1], lng: lugar[0] },
        ...entry,
      });
      // Taken at 10:00 and received at 10:05, a report counts as sent without signal. One whose
      // time was replaced by now doesn't.
      if (Date.parse(now) - Date.parse(reporte.at) > 2 * MINUTE) reportesEscolta.update(reporte._id, { sin_senal: true });
      avisar(who.servicio, reporte);
    });
  };

  /** What can't wait until somebody looks at the board also goes out by mail. */
  const avisar = ({ numero, cliente_nombre }: ServicioGuardado, { tipo, subtipo, texto, autor }: ReporteGuardado): void => {
    // Without a configured address nothing is sent, and the report still stands in the timeline.
    const to = configDe(company).correo_central;
    if (!to || (tipo !== 'panico' && tipo !== 'novedad')) return;
    const what = tipo === 'panico' ? 'PÁNICO' : 'Novedad';
    const text = [cliente_nombre, autor, subtipo, texto].filter(Boolean).join(' · ');
    outbox.send({ channel: 'email', to, subject: `${what} en el servicio ${numero}`, text, link: link('/escoltas') });
  };

  /**
   * A link stays good for positions and expenses that come late. To whoever handed over, and to everybody a day after
   * the end, it says nothing of other people and of the cargo.
   */
  const yaNoLeIncumbe = ({ servicio, yo }: Quien): boolean => {
    // The delivery comes before the end set by the office. With neither, the date is invalid and
    // the comparison false, so the link stays open while the service runs.
    const end = Date.parse(servicio.entrega_at ?? servicio.fin_at ?? '');
    return !!yo.relevado_at || end < Date.now() - 24 * 60 * MINUTE;
  };

  // The hand-over is checked first: whoever gave the service away is refused even while it is
  // still on the road.
  const enServicio = ({ servicio, yo }: Quien): void => {
    if (yo.relevado_at) throw refuse(409, 'Usted ya entregó este servicio a otro escolta.', { code: 'relevado' });
    if (enRuta(servicio.estado)) return;
    throw refuse(409, FUERA_DE_RUTA[servicio.estado] ?? 'El servicio no está en curso.', { code: 'estado' });
  };

  api.get('/public/escolta/servicio', 'anyone', ({ query }) => {
    const { servicio, yo } = quien(query['t']);
    const cerrado = yaNoLeIncumbe({ servicio, yo });
    const config = configDe(company);
    const seguimiento = seguimientoDe(company, servicio);
    const { estado, vehiculo, escoltas, reporte_cada_min, inicio_at } = servicio;
    // Before the first report, the interval runs from the start: started at 10:00 with 30 minutes,
    // the next one is due at 10:30.
    const since = seguimiento.ultimo_reporte_at ?? inicio_at;
    const fields = ['numero', 'tipo', 'origen', 'destino', 'estado', 'salida_programada'] as const;
    const { carga, precintos, devuelto } = servicio;
    // Once `cerrado`, the phone gets no cargo, seals, reason of return, driver or phone number,
    // and only its own name and reports. Pay is given for the caller alone, and of the other
    // escorts no more than name and lead.
    return {
      servicio: {
        ...Object.fromEntries(fields.map((name) => [name, servicio[name]])),
        ...(cerrado ? {} : { carga, precintos, devuelto }),
        cliente: servicio.cliente_nombre,
        vehiculo: vehiculo && only(vehiculo, ['placa', 'descripcion', ...(cerrado ? [] : ['conductor', 'celular'])]),
        proximo_reporte_at:
          enRuta(estado) && since ? new Date(Date.parse(since) + (reporte_cada_min || 30) * MINUTE).toISOString() : undefined,
        puntos: conPasos(servicio.puntos, seguimiento.line).map(({ nombre, pasado_at }) => ({ nombre, pasado_at })),
        escoltas: escoltas
          .filter(({ relevado_at, token }) => !relevado_at && (!cerrado || token === yo.token))
          .map(({ nombre, lider }) => ({ nombre, lider: !!lider })),
        temperatura: { activo: !!servicio.temperatura?.activo },
      },
      yo: { valor: yo.valor, preoperativo: yo.preoperativo_at, relevado: !!yo.relevado_at },
      pide_aceptar: !!config.aceptar_orden && !yo.acepto_at && estado === 'programado',
      listas: {
        preoperativo: itemsDe(config.preoperativo),
        detencion: itemsDe(config.tipos_detencion),
        novedad: itemsDe(config.tipos_novedad),
        gasto: itemsDe(config.tipos_gasto),
      },
      // The newest first: on the phone they stand below everything else.
      reportes: [...seguimiento.reportes]
        .reverse()
        .filter(({ token }) => !cerrado || token === yo.token)
        .map((reporte) => pick(reporte, ['tipo', 'subtipo', 'at', 'texto'])),
    };
  });

  paso('/public/escolta/aceptar', (who) => {
    // Accepting changes the escort's row, not the state of the service, which stays `programado`
    // until somebody starts.
    if (who.servicio.estado !== 'programado') throw refuse(409, 'Esta orden ya no espera su aceptación.', { code: 'estado' });
    cambiarme(who, { acepto_at: new Date().toISOString() });
    return { tipo: 'aceptacion' };
  });

  paso('/public/escolta/preoperativo', (who, body) => {
    if (who.servicio.estado !== 'programado') throw refuse(409, 'El preoperativo se envía antes de iniciar.', { code: 'estado' });
    const rows = Array.isArray(body['checklist']) ? body['checklist'].filter(isRecord) : [];
    // Only a real `true` passes an item; a missing or different value counts as not fulfilled.
    const checklist = rows.map((row) => ({ item: textOf(row['item']), cumple: row['cumple'] === true }));
    // Read before `cambiarme`, so a bad photo doesn't leave the checklist marked as done.
    const fotos = fotosDe(body);
    cambiarme(who, { preoperativo_at: new Date().toISOString() });
    return { tipo: 'preoperativo', checklist, fotos, texto: textOf(body['texto']) };
  });

  paso('/public/escolta/iniciar', (who, body) => {
    const { servicio, yo } = who;
    // Escorts who ride together each start with a photo of their own.
    if (servicio.estado !== 'programado') enServicio(who);
    if (configDe(company).aceptar_orden && !yo.acepto_at) throw refuse(409, 'Acepte la orden antes de iniciar.', { code: 'aceptar' });
    const fotos = fotosDe(body);
    if (!fotos.length) throw refuse(400, 'Agregue la foto del vehículo y la carga.', { code: 'foto_required' });
    // Only the first start sets the state and `inicio_at`; later ones add just their report.
    if (servicio.estado === 'programado') {
      serviciosEscolta.update(servicio._id, { estado: 'en_curso', inicio_at: new Date().toISOString() });
    }
    return { tipo: 'inicio', fotos, texto: textOf(body['texto']) };
  });

  paso('/public/escolta/relevo', (who, body) => {
    enServicio(who);
    const { servicio, yo } = who;
    const cedula = digits(body['cedula']);
    // Without digits nothing matches, not even a candidate whose own number is blank.
    const next = candidatos(company).find((candidate) => !!cedula && digits(candidate.cedula) === cedula);
    if (!next) throw refuse(400, 'No hay un escolta con esa cédula. Verifíquela con la central.', { code: 'cedula' });
    // Compares just the kind of id that the candidate has. The other one is null, and null would
    // equal null for unrelated escorts.
    const same = (escolta: EscoltaGuardado): boolean =>
      next.externo_id ? escolta.externo_id === next.externo_id : escolta.employee_id === next.employee_id;
    if (same(yo)) throw refuse(400, 'Escriba la cédula del escolta que recibe, no la suya.', { code: 'cedula' });
    if (configDe(company).exigir_requisitos && next.requisitos && !next.requisitos.ok) {
      throw refuse(409, `${next.nombre} tiene requisitos vencidos. Llame a la central.`, { code: 'requisitos' });
    }
    const now = new Date().toISOString();
    // Keeps the row, with its token and pay, and names who took over: by that key the office can
    // later undo the hand-over.
    const entregado = { ...yo, relevado_at: now, relevado_por: claveEscolta(next), lider: false };
    const others = servicio.escoltas.map((escolta) => (escolta.token === yo.token ? entregado : escolta));
    // Somebody who rode before, or rides along, goes on with the same link and pay.
    const known = others.find(same);
    const { employee_id, externo_id, tipo, nombre, celular, placa, valor } = next;
    // Taking over counts as accepting, so no separate acceptance is needed. Clearing the two
    // `relevado` fields lets somebody who once handed over come back, and the lead passes on if
    // either of the two had it.
    const taking: EscoltaGuardado = {
      ...(known ?? { employee_id, externo_id, tipo, nombre, celular, placa, valor: valor ?? null, token: newToken() }),
      acepto_at: known?.acepto_at ?? now,
      lider: !!yo.lider || !!known?.lider,
      relevado_at: null,
      relevado_por: null,
    };
    // Comparing by reference works because `known` was found in `others` itself.
    const escoltas = known ? others.map((escolta) => (escolta === known ? taking : escolta)) : [...others, taking];
    serviciosEscolta.update(servicio._id, { escoltas });
    return { tipo: 'relevo', texto: `${yo.nombre} entregó el servicio a ${nombre}.` };
  });

  paso('/public/escolta/final', (who, body) => {
    enServicio(who);
    const [nombre, documento] = [textOf(body['nombre']).trim(), textOf(body['documento']).trim()];
    if (!nombre || !documento) throw refuse(400, 'Escriba el nombre y el documento de quien recibe.', { code: 'recibe_required' });
    const firma = textOf(body['firma']);
    // Name, document and signature are all checked before any picture is kept or the state
    // changes.
    if (!firma.startsWith('data:image/')) throw refuse(400, 'Falta la firma de quien recibe', { code: 'firma_required' });
    const fotos = fotosDe(body);
    const now = new Date().toISOString();
    const seRevisa = !!configDe(company).aprobar_cierre;
    // Under review there is no `fin_at` yet, so positions are still accepted and the office can
    // send the delivery back. `devuelto` is cleared because this delivery answers an earlier
    // return.
    serviciosEscolta.update(who.servicio._id, {
      estado: seRevisa ? 'por_aprobar' : 'finalizado',
      entrega_at: now,
      fin_at: seRevisa ? null : now,
      devuelto: null,
      recibe: { nombre, documento, at: now, firma_url: files.keepPictures('escoltas/firmas', firma) },
    });
    // Seals count as intact unless the phone says `false`; a missing answer is taken as a yes.
    return { tipo: 'final', texto: textOf(body['observacion']), fotos, precintos_ok: body['precintos_ok'] !== false };
  });

  paso('/public/escolta/reporte', (who, body) => {
    const { servicio } = who;
    const tipo = textOf(body['tipo']);
    // Only a JSON number counts: `"25"` as text becomes null and is refused where a value is
    // required.
    const valor = typeof body['valor'] === 'number' ? body['valor'] : null;
    const entry = { tipo, subtipo: textOf(body['subtipo']) || null, texto: textOf(body['texto']) || null };
    if (tipo === 'panico') {
      // Whoever calls for help is heard, whatever the order says, as long as the journey is his or hers.
      if (!yaNoLeIncumbe(who)) return entry;
      throw refuse(409, 'Este enlace ya no avisa a la central. Si necesita ayuda, llame al 123.', { code: 'cerrado' });
    }
    if (tipo === 'gasto') {
      // Doesn't go through `enServicio`: expenses are still taken while the delivery is under
      // review, and from whoever already handed over.
      if (servicio.estado !== 'por_aprobar' && !enRuta(servicio.estado)) {
        throw refuse(409, 'Ya no se pueden registrar gastos en este servicio.', { code: 'estado' });
      }
      // Refuses null, 0 and negative amounts alike.
      if (!valor || valor < 0) throw refuse(400, 'Escriba el valor del gasto.', { code: 'valor_required' });
      const fotos = fotosDe(body);
      if (!fotos.length) throw refuse(400, 'Agregue la foto del recibo.', { code: 'foto_required' });
      // Starts as `pendiente`, to be decided by the office.
      return { ...entry, valor, fotos, gasto: { estado: 'pendiente' } };
    }
    // From here on the service must be on the road, and the caller still riding.
    enServicio(who);
    const fotos = fotosDe(body);
    switch (tipo) {
      case 'transito':
      case 'detencion':
        // A stopped service takes no `transito` and no second stop; only `reanuda` sets it moving
        // again. A resent stop doesn't get here, because `paso` has already dropped it.
        if (servicio.estado === 'detenido') throw refuse(409, 'El servicio está detenido. Reanude la marcha primero.', { code: 'estado' });
        if (tipo === 'detencion') serviciosEscolta.update(servicio._id, { estado: 'detenido' });
        return { ...entry, fotos, minutos: typeof body['minutos'] === 'number' ? body['minutos'] : null };
      case 'reanuda':
        if (servicio.estado !== 'detenido') throw refuse(409, 'El servicio ya está en marcha.', { code: 'estado' });
        serviciosEscolta.update(servicio._id, { estado: 'en_curso' });
        return entry;
      case 'temperatura':
        // Compared with null, because 0 degrees is a valid reading.
        if (valor === null) throw refuse(400, 'Escriba la temperatura.', { code: 'valor_required' });
        return { ...entry, valor, fotos };
      case 'novedad':
        return { ...entry, fotos };
      default:
        throw refuse(400, 'Ese reporte no existe.');
    }
  });

  // Leaves no report in the timeline: a batch of positions only extends the trace of this escort.
  api.post('/public/escolta/posicion', porEnlace, ({ body }) => {
    const { servicio, yo } = quien(body['t']);
    // Once nothing can be reopened, where somebody rides afterwards is nobody's business.
    const last = [yo.relevado_at, servicio.fin_at].filter((at): at is string => !!at).sort()[0] ?? '9';
    // A row without a position or a readable time is skipped, not refused, so one bad fix doesn't
    // hold up the rest of the batch.
    const sent = (Array.isArray(body['puntos']) ? body['puntos'] : []).filter(isRecord).flatMap((punto): PosicionEscolta[] => {
      const [position, at] = [positionOf(punto), Date.parse(textOf(punto['at']))];
      if (!position || Number.isNaN(at)) return [];
      const number = (name: string): number | null => (typeof punto[name] === 'number' ? punto[name] : null);
      const [lng, lat] = position;
      return [{ lat, lng, at: new Date(at).toISOString(), precision: number('precision'), vel: number('vel') }];
    });
    // The trace is kept by token, so each escort of a service has one of their own.
    const known = trazasEscolta.get(yo.token)?.puntos ?? [];
    const times = new Set(known.map(({ at }) => at));
    // ISO times compare as text, and the `9` used when there is no limit sorts after any year of
    // today. `add` returns the set, which is truthy, so a time that comes twice in one batch is
    // also dropped.
    const fresh = sent.filter(({ at }) => at <= last && !times.has(at) && !!times.add(at));
    // A clock that runs ahead would hide for hours that the phone has fallen silent.
    const now = new Date().toISOString();
    // The limit above was checked against the phone's own time; only afterwards is a time ahead of
    // now pulled back. Points stand in order of arrival, so late ones follow newer ones, and
    // whoever reads the trace must go by `at`.
    const puntos = [...known, ...fresh.map((punto) => (punto.at > now ? { ...punto, at: now } : punto))];
    trazasEscolta.put({ _id: yo.token, servicio_id: servicio._id, puntos });
  });
}

/**
 * Read only when a request comes in, so it may stand below `enServicio`. A state without a text
 * here gets the general message.
 */
const FUERA_DE_RUTA: Readonly<Partial<Record<string, string>>> = {
  programado: 'El servicio todavía no ha iniciado.',
  por_aprobar: 'La entrega ya está registrada. La central la está revisando.',
  finalizado: 'El servicio ya terminó.',
  cancelado: 'La central canceló este servicio.',
};

/**
 * Keeps just the named fields that the record has; absent ones aren't added.
 */
const only = (record: object, names: readonly string[]): object =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)));
