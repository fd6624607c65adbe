/*
 * Answers the live map, past routes, presences and alerts of tracked people, and offers demo
 * actions that play the part of their phones. Positions are computed from a person and a moment,
 * by the same function for the live map and for a route, so the two agree unless a phone reported
 * something else. What a phone says is kept in dicho and its silence in callado, and report reads
 * both. Two timers keep events coming, for those who may read gps.
 */
import type { PosicionEnVivo } from '@pages/tracking-gps/persona-en-vivo';
import { AlertaRastreo, lugarEn, Rastreado, sitioEn } from '../../company/tracking';
import type { Area } from '../../core/area';
import { answerList, embed, Fields, only, Query, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { perfilRoutes } from './perfiles';

/** Whoever said nothing for longer is no longer "live". */
const LIVE_MS = 15 * 60_000;
const MINUTE_MS = 60_000;

export const area: Area = (demo) => {
  perfilRoutes(demo);
  const { api, company, control, events, fotos, timers } = demo;
  const { rastreados, alertasRastreo, empleados, unidades } = company;
  // Answers carry these fields of a person or a site, not the whole stored record.
  const persona = only(empleados, ['nombres', 'apellidos', 'foto_url']);
  const sitio = only(unidades, ['nombre', 'direccion', 'gps_punto']);
  /** Where people are is told to those who may read it. */
  const tell = (event: string, data: unknown): void => {
    events.emit(event, data, 'gps.read');
  };

  // The moment of the last report. Silence freezes it at callado; otherwise the last four hex
  // digits of the _id give an age below the reporting interval and below a minute, so that people
  // don't all report at once. Digits 000a with cada 30 give 10 * 997 = 9970, which is under 30000,
  // so 9.97 seconds ago.
  const timeOf = ({ _id, cada, callado }: Rastreado, now: number): number =>
    callado ? Date.parse(callado) : now - ((parseInt(_id.slice(-4), 16) * 997) % (Math.min(cada, 60) * 1000));

  /** The phones of those who work here: whoever has left sends no more positions. */
  const presentes = (): Rastreado[] => rastreados.filter(({ _id }) => empleados.get(_id)?.estado !== 'inactivo');
  // The spread of dicho comes last, so whatever a phone said replaces the computed place, time or
  // battery. A person without an employee record gets empty names instead of an error.
  const report = (one: Rastreado, now = Date.now()): PosicionEnVivo => {
    const ts = timeOf(one, now);
    const { nombres, apellidos, foto_url } = empleados.get(one._id) ?? { nombres: '', apellidos: '', foto_url: null };
    // These digits also choose the portrait for people without a photo of their own: remainders 0
    // to 2 of five get one, 3 and 4 get null. 000d is 13, and 13 % 5 = 3, so no portrait.
    const number = parseInt(one._id.slice(-4), 16);
    const moving = one.role !== 'Portero';
    return {
      employee_id: one._id,
      ...lugarEn(one, ts),
      ts: new Date(ts).toISOString(),
      nombre: nombres,
      apellidos,
      role: one.role,
      // Not everybody has a photo.
      avatar_url: foto_url ?? (number % 5 < 3 ? fotos.retrato[number % fotos.retrato.length] : null) ?? null,
      battery: one.battery / 100,
      is_moving: moving,
      speed: moving ? (one.role === 'Supervisor' ? 8.2 : 1.1) : 0,
      un_id: sitioEn(one, ts) ?? null,
      mock: false,
      accuracy: 9,
      ...one.dicho,
    };
  };

  api.get('/gps/live', 'gps.read', () => {
    // One moment serves the whole list, for computing the reports and for judging their age. A
    // silent person stays for up to fifteen minutes and then drops out; a time that can't be read
    // gives NaN, which fails the comparison too.
    const now = Date.now();
    const items = presentes().map((one) => report(one, now));
    return { items: items.filter(({ ts }) => now - Date.parse(ts ?? '') < LIVE_MS) };
  });
  api.get('/gps/un-pins', 'gps.read', () => ({
    items: unidades
      .filter(({ estado, gps_punto }) => estado === 'activa' && !!gps_punto)
      .map(({ _id, nombre, tipo, direccion, ciudad_centro_trabajo, gps_punto }) => {
        // GeoJSON puts longitude before latitude.
        const [lng, lat] = gps_punto?.coordinates ?? [];
        return { _id, nombre, tipo, direccion, ciudad: ciudad_centro_trabajo, lat, lng };
      }),
  }));

  const range = (query: Query): { one: Rastreado | undefined; from: number; to: number } => {
    // The end is cut at the present, so no route runs into the future. Adding both dates gives NaN
    // when either is missing or unreadable, so one test covers the two. An unknown person is no
    // error here: the callers answer an empty list.
    const [from, to] = [Date.parse(query['from'] ?? ''), Math.min(Date.parse(query['to'] ?? ''), Date.now())];
    if (!query['employee_id'] || Number.isNaN(from + to)) throw refuse(400, 'Falta la persona o el rango.', { code: 'bad_range' });
    return { one: rastreados.get(query['employee_id']), from, to };
  };
  api.get('/gps/historic', 'gps.read', ({ query }) => {
    const { one, from, to } = range(query);
    if (!one) return { items: [], total: 0 };
    const step = one.cada * 1000;
    const [limit, page] = [Number(query['limit']) || 5000, Number(query['page']) || 1];
    // One point per reporting interval. With cada 3, a day has 86400 / 3 = 28800 points; page 5 of
    // 5000 begins after 20000, so 5000 of the 8800 left are sent. A page past the end, or a range
    // that ends before it begins, gives none.
    const total = Math.max(0, Math.floor((to - from) / step));
    const count = Math.min(limit, Math.max(0, total - (page - 1) * limit));
    const items = Array.from({ length: count }, (_, index) => {
      // The index counts from the start of the whole range, so pages join without gaps or repeated
      // points.
      const time = from + ((page - 1) * limit + index) * step;
      return { ...lugarEn(one, time), ts: new Date(time).toISOString(), accuracy: 9 };
    });
    return { items, total };
  });

  /** The stays of somebody in sites, found minute by minute. */
  const stays = (one: Rastreado, from: number, to: number): { un_id: string; desde: number; hasta: number }[] => {
    const found: { un_id: string; desde: number; hasta: number }[] = [];
    for (let time = from; time <= to; time += MINUTE_MS) {
      const un_id = sitioEn(one, time);
      // A stay grows while the next minute finds the same site; a minute away opens a new one on
      // return. Inside at 10:00 and 10:01, outside at 10:02 and inside at 10:03 gives two stays,
      // the second with a length of zero so far.
      const last = found.at(-1);
      if (last && last.un_id === un_id && time - last.hasta <= MINUTE_MS) last.hasta = time;
      else if (un_id) found.push({ un_id, desde: time, hasta: time });
    }
    return found;
  };
  api.get('/presencias/historial', 'gps.read', ({ query }) => {
    const { one, from, to } = range(query);
    // A stay is still open when its last sample is under a minute old, because the next sample
    // would lie in the future.
    const items = (one ? stays(one, from, to) : []).map(({ un_id, desde, hasta }) => ({
      un_id: sitio.get(un_id),
      recorte_desde: new Date(desde).toISOString(),
      recorte_hasta: new Date(hasta).toISOString(),
      segundos_en_rango: Math.round((hasta - desde) / 1000),
      sigue_abierta: hasta + MINUTE_MS > Date.now(),
    }));
    return { items, total: items.length };
  });

  /* A presence is opened by the phone that enters a site. The first dozen people at gates have one. */
  const presencia = (one: Rastreado, causa: string): Fields => ({
    _id: `presencia-${one._id}`,
    employee_id: persona.get(one._id),
    role: one.role,
    un_id: sitio.get(one.sitios[0]?._id ?? ''),
    abierta_en: new Date(Date.now() - 95 * MINUTE_MS).toISOString(),
    causa_apertura: causa,
  });
  // Filled on first use and kept from then on. Entries and exits change this same map, so it must
  // not be rebuilt from the plan later.
  let opened: Map<string, Fields> | undefined;
  const abiertas = (): Map<string, Fields> => {
    const porteros = presentes()
      .filter(({ role }) => role === 'Portero')
      .slice(0, 12);
    // The right side of the assignment counts only while opened is empty. Causes rotate by
    // position: gps_auto, qr, manual, then gps_auto again for the fourth person.
    return (opened ??= new Map(porteros.map((one, index) => [one._id, presencia(one, ['gps_auto', 'qr', 'manual'][index % 3] ?? 'qr')])));
  };
  api.get('/presencias/activas', 'gps.read', () => ({ items: [...abiertas().values()], total: abiertas().size }));

  // Shared by the list and by raise, so an alert has the same embedded person and site in both.
  const references = { employee_id: persona, un_id: sitio };
  // Stores the alert as open and dated now, then tells it under a name made from its tipo:
  // 'desconexion' goes out as 'alerta:desconexion'.
  const raise = (alerta: Omit<AlertaRastreo, '_id' | 'estado' | 'detectada_at'>): { item: AlertaRastreo } => {
    const stored = alertasRastreo.add({ ...alerta, estado: 'abierta', detectada_at: new Date().toISOString() });
    const item = embed(stored, references);
    tell(`alerta:${alerta.tipo}`, item);
    return { item };
  };
  api.get('/alertas-operacion', 'gps.read', ({ query }) => answerList(alertasRastreo.all(), query, { references, sort: '-detectada_at' }));
  api.put('/alertas-operacion/:id/atender', 'gps.read', ({ params, body }) => {
    // This test comes before the update, so a second attempt neither overwrites the first note nor
    // tells anybody.
    if (alertasRastreo.need(params.id).estado !== 'abierta') throw refuse(409, 'Esta alerta ya fue atendida.', { code: 'alerta_atendida' });
    const item = alertasRastreo.update(params.id, { estado: 'atendida', nota: textOf(body['nota']) });
    tell('alerta:atendida', { _id: item._id });
    return { item };
  });

  /* The phones. Each takes `empleado`, a document number, or means the first one. */
  const meant = (cedula: unknown): Rastreado => {
    const id = empleados.find((one) => one.cedula === textOf(cedula))?._id;
    const one = id ? rastreados.get(id) : rastreados.all()[0];
    // Reached when the employee is found but isn't tracked, or when nobody is tracked at all.
    if (!one) throw refuse(404, 'Nobody who is tracked has that document number.');
    return one;
  };
  // A phone reports: { "lat": 3.45, "lng": -76.53, "battery": 0.2, "mock": true }, whatever it says wins over the day's plan.
  control.action('gps', ({ empleado, ...dicho }) => {
    const { _id } = meant(empleado);
    // A ts in the request wins over the present moment, because dicho is spread after it. Clearing
    // callado ends an earlier silence, or else timeOf would stay frozen.
    const item = report(rastreados.update(_id, { dicho: { ts: new Date().toISOString(), ...dicho }, callado: undefined }));
    tell('gps:update', item);
    // A simulated position is stored and told like any other; the alert comes on top of it.
    if (dicho['mock']) raise({ tipo: 'gps_simulado', employee_id: _id });
    return { item };
  });
  // A phone falls silent.
  control.action('gps-silencio', ({ empleado, minutos }) => {
    const one = meant(empleado);
    // Read before callado is set, so the alert carries the place of the last report and not that
    // of the moment of silence.
    const { lat, lng, battery } = report(one);
    const place = { ultima_lat: lat ?? undefined, ultima_lng: lng ?? undefined, ultima_bateria: battery ?? undefined };
    rastreados.update(one._id, { callado: new Date().toISOString() });
    return raise({ tipo: 'desconexion', employee_id: one._id, minutos_sin_reportar: Number(minutos) || 10, ...place });
  });
  // Somebody enters a site, or leaves it: { "sale": true }
  control.action('presencia', ({ empleado, sale }) => {
    const one = meant(empleado);
    // presencia dates an entry 95 minutes back; somebody who enters now needs the present moment
    // instead.
    const entry: Fields = { ...presencia(one, 'qr'), abierta_en: new Date().toISOString() };
    if (sale) {
      abiertas().delete(one._id);
      // The identifier is built from the person's _id, so it matches the one told when the
      // presence was opened.
      tell('presencia:cerrada', { presencia_id: entry['_id'], employee_id: one._id });
    } else {
      abiertas().set(one._id, entry);
      tell('presencia:abierta', entry);
    }
  });

  /* The company's own life: everybody reports about once a minute, and now and then somebody comes or goes. */
  let turn = 0;
  // Each tick takes a sixtieth of the people, rounded up, and turn goes on where the last tick
  // stopped. With 130 people that is 3 per tick, so a full round takes 44 ticks. Silent phones are
  // left out.
  timers.every(1, () => {
    const all = presentes().filter(({ callado }) => !callado);
    const share = Math.ceil(all.length / 60);
    for (let count = 0; count < share; count++) {
      const one = all[turn++ % all.length];
      // The event is itself the report, so it carries the present moment and not the age from
      // timeOf.
      if (one) tell('gps:update', { ...report(one), ts: new Date().toISOString() });
    }
  });
  timers.every(45, () => {
    const gates = presentes().filter(({ role }) => role === 'Portero');
    const one = gates[Math.floor(Math.random() * gates.length)];
    // Uses the same action as a phone. Whoever has an open presence leaves and whoever has none
    // enters, so a person alternates between the two. With nobody at a gate, nothing happens.
    if (one) control.act('presencia', { empleado: empleados.get(one._id)?.cedula, sale: abiertas().has(one._id) });
  });
};
