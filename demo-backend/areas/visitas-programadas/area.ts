/*
 * Plans meetings at sites, lists them, calls them off and records them as held. A repeated meeting
 * is a single record: each time it is held, a signed entry joins its list and its date moves on,
 * while a one-off meeting is closed. That a meeting is overdue is worked out on reading and never
 * written by these routes. Each write ends by emitting an event and answering with the meeting as
 * it is read back.
 */
import { idOf } from '@core/names/references';
import { esCancelable, FrecuenciaVisita, VisitaProgramada } from '@pages/visitas-programadas/visita-programada';
import type { Area } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { answerList, embed, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { sitioYPersona } from '../novedades/casos';

const DAY = 86_400_000;

/** After how long the next meeting comes: in days, or in months. */
const PASOS: Readonly<Record<FrecuenciaVisita, { dias?: number; meses?: number }>> = {
  unica: {},
  semanal: { dias: 7 },
  quincenal: { dias: 15 },
  mensual: { meses: 1 },
  bimestral: { meses: 2 },
  trimestral: { meses: 3 },
  semestral: { meses: 6 },
  anual: { meses: 12 },
};

/** A month later is the same day there, or the last one that the month has. */
export function siguiente(fecha: string, frecuencia: FrecuenciaVisita): string {
  const { dias = 0, meses = 0 } = PASOS[frecuencia];
  const next = new Date(Date.parse(fecha) + dias * DAY);
  // Read after the days are added and before the month moves, to notice a month that is too short.
  // From 31 January 2026, one month on gives 3 March; 3 is not 31, so day 0 steps back to 28
  // February. All of it is reckoned in UTC.
  const day = next.getUTCDate();
  next.setUTCMonth(next.getUTCMonth() + meses);
  if (next.getUTCDate() !== day) next.setUTCDate(0);
  return next.toISOString();
}

export const area: Area = (demo) => {
  const { api, company, events, control, fotos, outbox } = inOwnSites(demo, demo.company.visitasProgramadas);
  const { visitasProgramadas: visitas, unidades } = company;
  const references = { un_id: sitioYPersona(company).sitio };

  /** The day of the meeting is over, and nobody signed anything. */
  const alDia = (visita: VisitaProgramada): VisitaProgramada =>
    visita.estado === 'pendiente' && Date.parse(visita.proxima_fecha) + DAY < Date.now() ? { ...visita, estado: 'vencida' } : visita;
  const told = (what: 'insert' | 'update', { _id }: VisitaProgramada): { item: VisitaProgramada } => {
    events.emit(`visitas_programadas:${what}`, { _id });
    // The meeting is read again, so the answer has the state of today and its site embedded.
    return { item: embed(alDia(visitas.need(_id)), references) };
  };

  // The state is worked out before filtering, so that a query for overdue meetings finds them
  // although they are stored as pending.
  api.get('/visitas-programadas', 'visitas-programadas.read', ({ query }) =>
    answerList(visitas.all().map(alDia), query, { references, sort: 'proxima_fecha' }),
  );

  api.post('/visitas-programadas', 'visitas-programadas.create', ({ body }) => {
    const un_id = idOf(body['un_id']);
    const [titulo, descripcion, primera] = [
      textOf(body['titulo']).trim(),
      textOf(body['descripcion']).trim(),
      textOf(body['primera_fecha']),
    ];
    const frecuencia = textOf(body['frecuencia']);
    // An unreadable date gives NaN and is refused with the rest. Own keys only, so that an
    // inherited name such as "toString" doesn't pass for a frequency.
    if (!unidades.get(un_id ?? '') || !titulo || !Date.parse(primera) || !Object.hasOwn(PASOS, frecuencia)) {
      throw refuse(400, 'Faltan la unidad, la frecuencia, la fecha o el título.', { code: 'incompleta' });
    }
    const plan = { un_id, titulo: titulo.slice(0, 120), descripcion: descripcion || null, frecuencia: frecuencia as FrecuenciaVisita };
    // Both dates start out equal; only the next one moves when a meeting is held.
    return told('insert', visitas.add({ ...plan, primera_fecha: primera, proxima_fecha: primera, estado: 'pendiente', actas: [] }));
  });

  api.post('/visitas-programadas/:id/cancelar', 'visitas-programadas.update', ({ params }) => {
    // Judged by its state of today, not by the stored one.
    const visita = alDia(visitas.need(params.id));
    if (!esCancelable(visita)) throw refuse(409, 'Esta reunión ya se hizo o se canceló.', { code: 'no_cancelable' });
    return told('update', visitas.update(visita._id, { estado: 'cancelada' }));
  });

  // A meeting was held and its record signed by both: { "titulo": "…", "observaciones": "…" }, each of them optional.
  control.action('acta', ({ titulo, observaciones }) => {
    // Takes the first meeting that can still be held, in stored order; a title, if given, must
    // match exactly.
    const visita = visitas
      .all()
      .map(alDia)
      .find((one) => esCancelable(one) && (!titulo || one.titulo === textOf(titulo)));
    if (!visita) throw refuse(404, 'There is no such meeting to come.');
    const now = new Date().toISOString();
    const { actas = [], frecuencia, proxima_fecha } = visita;
    // Versions count on from the last entry, starting at 1. The document is taken from the first
    // earlier entry that has one, and is undefined if none does.
    const acta = {
      version: (actas.at(-1)?.version ?? 0) + 1,
      fecha_ejecucion: now,
      mail_enviado_at: now,
      observaciones: textOf(observaciones) || null,
      firma_supervisor_url: fotos.firma[0],
      firma_admin_url: fotos.firma[1],
      pdf_url: actas.find(({ pdf_url }) => pdf_url)?.pdf_url,
    };
    // A site that can't be found gives an empty name, and the meeting is still recorded.
    const { nombre = '' } = unidades.get(idOf(visita.un_id) ?? '') ?? {};
    outbox.send({
      channel: 'email',
      to: nombre,
      subject: `Acta: ${visita.titulo}`,
      text: acta.observaciones ?? 'Adjuntamos el acta firmada.',
    });
    // Counted from the planned date and not from today, so a delay doesn't shift the series: a
    // monthly meeting due on 10 March and held on the 14th is next due on 10 April.
    const next = frecuencia === 'unica' ? { estado: 'ejecutada' as const } : { proxima_fecha: siguiente(proxima_fecha, frecuencia) };
    return told('update', visitas.update(visita._id, { actas: [...actas, acta], ...next }));
  });
};
