/*
 * Keeps the list of people and plates that must not come in, compares new visits with it, and sums
 * up the visits of one organisation over a range of days. The timer and the control action both
 * run the same comparison, which turns a match into an alert, a mail and a case; the alert routes
 * then list the alerts and mark them as attended. What has been compared is remembered only in
 * memory, in the closure of the area. Days and hours are those of a clock five hours behind UTC.
 */
import type { ResumenVisitantes } from '@pages/domus-control/restriccion';
import type { VisitaDomus } from '../../company/domus';
import type { Area } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { answerList, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { abrirCaso } from '../operacion/casos';

const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;
const OFFSET_MS = 5 * HOUR_MS;
/** "QQQ-111" and "qqq111" are the same plate. */
const plain = (value: unknown): string =>
  textOf(value)
    .replace(/[^\p{L}\d]/gu, '')
    .toUpperCase();

/** Who must not be let in, the visits that matched, and who comes to see whom. */
export const area: Area = (demo) => {
  const { api, company, control, outbox, timers } = demo;
  const { empresasDomus, restricciones, alertasRestriccion, visitasDomus, unidadesDomus } = company;
  const references = { company_id: only(empresasDomus, ['nombre']) };

  api.get('/domus-extra/companias', 'domus.manage', () => ({
    items: empresasDomus.all().map(({ _id, nombre }) => ({ _id, nombre })),
  }));

  // With activos=0 the filter passes every restriction; another value keeps those whose activo
  // isn't false, so a record without the field counts as active.
  collectionRoutes(demo, {
    path: '/domus-extra/restricciones',
    records: restricciones,
    read: 'domus.manage',
    write: 'domus.manage',
    references,
    sort: '-created_at',
    fixed: ['hasta_txt'],
    filters: { activos: ({ activo }, value) => value === '0' || activo !== false },
    check: (next) => {
      if (!empresasDomus.get(textOf(next.company_id)))
        throw refuse(400, 'Escoja la copropiedad o el edificio.', { code: 'company_required' });
      if (![next.nombre, next.doc, next.placa].some((value) => textOf(value).trim()))
        throw refuse(400, 'Escriba el nombre, el documento o la placa.', { code: 'quien_required' });
      return next;
    },
    checkRemoval: () => {
      throw refuse(409, 'Las restricciones no se borran: se desactivan.', { code: 'not_removed' });
    },
  });

  api.get('/domus-extra/alertas', 'domus.manage', ({ query }) =>
    answerList(alertasRestriccion.all(), query, {
      references,
      sort: '-at',
      filters: { pendientes: ({ atendida }, value) => value !== '1' || !atendida },
    }),
  );
  // The first answer stands: a second one gets a 409, so it can't overwrite the note already
  // written.
  api.post('/domus-extra/alertas/:id/atender', 'domus.manage', ({ params, body }) => {
    if (alertasRestriccion.need(params.id).atendida) throw refuse(409, 'Otra persona ya atendió esta alerta.', { code: 'atendida' });
    return { item: alertasRestriccion.update(params.id, { atendida: true, nota: textOf(body['nota']) }) };
  });

  api.get('/domus-extra/visitantes', 'domus.manage', ({ query }): ResumenVisitantes => {
    const { company_id = '', desde = '', hasta = '' } = query;
    // The last day counts whole, because its midnight is moved on by a day: 2024-03-01 for both
    // dates covers 24 hours, from 05:00 UTC on the 1st to 05:00 UTC on the 2nd.
    const [first, last] = [Date.parse(`${desde}T00:00:00-05:00`), Date.parse(`${hasta}T00:00:00-05:00`) + DAY_MS];
    // Written as a negation so that an empty or malformed date is refused too: it parses to NaN,
    // and no comparison with NaN is true.
    if (!(first < last)) throw refuse(400, 'Revise las fechas: la primera va antes de la segunda.', { code: 'rango' });
    const visitas = visitasDomus.filter((visita) => {
      const at = Date.parse(visita.created_at);
      return visita.company_id === company_id && at >= first && at < last;
    });
    return resumen(visitas, first, last, (id) => unidadesDomus.get(id)?.etiqueta ?? 'Sin unidad');
  });

  /** Each visit is compared once, from now on. An empty document or plate is nobody's. */
  const compared = new Set<string>();
  // Compared with created_at as text, which gives the order in time as long as both are ISO
  // strings in UTC of the same form.
  const start = new Date().toISOString();
  const cruzar = (): { alertas: number } => {
    // A restriction without an end date stays in force until it is switched off.
    const vigentes = restricciones.filter(({ activo, hasta }) => activo !== false && (!hasta || Date.parse(hasta) > Date.now()));
    let count = 0;
    for (const { _id, company_id, visitor, created_at } of visitasDomus.filter(
      (visita) => visita.created_at >= start && !compared.has(visita._id),
    )) {
      // Marked before the match is known, so a visit that matched nothing isn't tried again when a
      // restriction is added later.
      compared.add(_id);
      const matches = (one: unknown, other: unknown): boolean => plain(one) !== '' && plain(one) === plain(other);
      // The first restriction that fits is enough, so a visit raises at most one alert; one of
      // another organisation never fits.
      const found = vigentes.find(
        (una) => textOf(una.company_id) === company_id && (matches(una.doc, visitor?.doc) || matches(una.placa, visitor?.placa)),
      );
      if (!found) continue;
      count++;
      const { nombre = '' } = empresasDomus.get(company_id) ?? {};
      const visitante = visitor?.nombre ?? '';
      const { doc, placa } = { doc: visitor?.doc ?? '', placa: visitor?.placa ?? '' };
      // The alert bears the time of the visit, not that of the comparison, which may run later.
      alertasRestriccion.add({ at: created_at, visitante, doc, placa, company_id, motivo: found.motivo, atendida: false });
      const titulo = `Visitante en lista restrictiva: ${visitante || placa}`;
      outbox.send({ channel: 'email', to: 'central@example.com', subject: titulo, text: `${nombre}. ${found.motivo ?? ''}` });
      abrirCaso(demo, { origen: 'manual', severidad: 'alta', titulo, descripcion: `${nombre}. Motivo: ${found.motivo ?? '—'}` });
    }
    return { alertas: count };
  };
  timers.every(180, cruzar);
  // A reception registers a visit: { "doc": "94301255", "placa": "", "nombre": "…", "company_id": "…" }. Then the list is compared.
  control.action('domus-visita', ({ doc, placa, nombre, company_id }) => {
    // Without a company_id the visit goes to the first organisation, and in either case to the
    // first unit found there.
    const id = textOf(company_id) || (empresasDomus.all()[0]?._id ?? '');
    const office_id = unidadesDomus.find((unidad) => unidad.company_id === id)?._id ?? '';
    const visitor = { nombre: textOf(nombre) || 'VISITANTE', doc: textOf(doc), placa: textOf(placa) };
    visitasDomus.add({ company_id: id, office_id, visitor, estado: 'adentro', created_at: new Date().toISOString() });
    // Run at once rather than left to the timer, so the answer counts the alert of this visit,
    // along with those of other visits still waiting.
    return cruzar();
  });
};

/**
 * Moves the instant back five hours and reads it as UTC: 2024-03-02T03:00Z becomes 22:00 of the
 * day before and gives 2024-03-01.
 */
const dayOf = (at: number): string => new Date(at - OFFSET_MS).toISOString().slice(0, 10);

function resumen(visitas: readonly VisitaDomus[], first: number, last: number, nombreDe: (id: string) => string): ResumenVisitantes {
  // Groups keep the order in which their keys first appear. The key is worked out twice for each
  // visit, so it must depend on the visit alone.
  const por = <Key>(key: (visita: VisitaDomus) => Key): Map<Key, VisitaDomus[]> => {
    const groups = new Map<Key, VisitaDomus[]>();
    for (const visita of visitas) groups.set(key(visita), [...(groups.get(key(visita)) ?? []), visita]);
    return groups;
  };
  const dias = por(({ created_at }) => dayOf(Date.parse(created_at)));
  const horas = por(({ created_at }) => new Date(Date.parse(created_at) - OFFSET_MS).getUTCHours());
  const personas = por(({ visitor }) => visitor?.doc ?? '');
  // Averages only the visits that have an exit, and gives null when there are none: stays of 30
  // and 45 minutes make 37.5, rounded to 38.
  const minutos = (group: readonly VisitaDomus[]): number | null => {
    const stays = group.flatMap(({ created_at, salida_at }) => (salida_at ? [Date.parse(salida_at) - Date.parse(created_at)] : []));
    return stays.length ? Math.round(stays.reduce((sum, stay) => sum + stay, 0) / stays.length / 60_000) : null;
  };
  // Sorts in place, which is fine for the freshly built arrays it gets here; rows with equal
  // counts keep their order.
  const most = <Row extends { n: number }>(rows: Row[]): Row[] => rows.sort((a, b) => b.n - a.n);

  // Visits without an exit are counted back 48 hours from now, not from the end of the range, so a
  // range that ended earlier gives 0. Days and hours without visits still get their row with 0.
  return {
    total: visitas.length,
    sin_salida: visitas.filter(({ created_at, salida_at }) => !salida_at && Date.parse(created_at) > Date.now() - 48 * HOUR_MS).length,
    por_dia: Array.from({ length: Math.round((last - first) / DAY_MS) }, (_, index) => {
      const dia = dayOf(first + index * DAY_MS);
      return { dia, n: dias.get(dia)?.length ?? 0 };
    }),
    por_oficina: most(
      [...por(({ office_id }) => office_id)].map(([office, group]) => ({
        oficina: nombreDe(office),
        n: group.length,
        distintos: new Set(group.map(({ visitor }) => visitor?.doc)).size,
        minutos: minutos(group),
      })),
    ),
    por_hora: Array.from({ length: 24 }, (_, hora) => ({ hora, n: horas.get(hora)?.length ?? 0 })),
    frecuentes: most(
      [...personas].map(([doc, group]) => ({
        doc,
        n: group.length,
        nombre: group[0]?.visitor?.nombre ?? '',
        ultima:
          group
            .map(({ created_at }) => created_at)
            .sort()
            .at(-1) ?? '',
        oficinas: [...new Set(group.map(({ office_id }) => nombreDe(office_id)))],
      })),
    ).slice(0, 20),
  };
}
