/*
 * Runs the cases of the operations board, from opening to closing and reopening, with the mails
 * about late ones. A case goes from abierto to en_gestion with its first action and to cerrado
 * when closed, and each of these steps adds a line made by entrada to its acciones. The routes
 * read the body with leer, let abierto stop work on closed cases, store the change and answer
 * through completo. A case and the report behind it are tied by origen_id, and closing either one
 * leaves a note in the other without closing it.
 */
import { alphabetically } from '@core/names/alphabet';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import {
  AccionCaso,
  CasoOperacion,
  fechaHoraTexto,
  Puesto,
  RegistroOrigen,
  SEVERIDADES_CASO,
  SeveridadCaso,
} from '@pages/operacion/caso-operacion';
import { ConfigOperacion, itemsDe } from '@pages/operacion/config-operacion';
import { reportanteName } from '@shared/casos/caso';
import type { Incidencia } from '@shared/casos/incidencia';
import { esGrave, Novedad } from '@shared/casos/novedad';
import { nombrePropio } from '../../company/names';
import { CasoGuardado, casoDeReporte, CONFIG_ID, horasDe, numeroDeCaso } from '../../company/operacion';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { embed, Fields, filterRecords, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

type Company = Demo['company'];

/**
 * The author when nobody is named; abrirCaso also compares with it to choose the wording of the
 * first line of the history.
 */
const SISTEMA = 'Sistema';

export const configDe = ({ configOperacion }: Company): ConfigOperacion => configOperacion.need(CONFIG_ID);

/**
 * What the opener of a case may say. Number, state, creation time and history are missing here
 * because abrirCaso sets them itself.
 */
interface CasoNuevo extends Pick<CasoGuardado, 'titulo' | 'origen'> {
  severidad?: SeveridadCaso;
  descripcion?: string | null;
  categoria?: string | null;
  un_id?: string | null;
  responsable_id?: string | null;
  /** Left out, the hours of the settings decide. */
  plazo?: string | null;
  /** The record from which it comes. */
  origen_id?: string;
}

/**
 * Opens a case on the operations board. Other areas open theirs with this, too:
 *
 *   const { numero } = abrirCaso(demo, { origen: 'ronda', origen_id: ronda._id, un_id, titulo: 'Ronda sin terminar' });
 */
export function abrirCaso({ company }: Pick<Demo, 'company'>, nuevo: CasoNuevo, por = SISTEMA): CasoGuardado {
  const now = new Date();
  const { casosOperacion } = company;
  const severidad = nuevo.severidad ?? 'media';
  // Numbers start again each year, and the next one follows the highest, not the count: with 1, 2
  // and 5 taken it is 6. The third piece between hyphens has to be numeric, or the maximum becomes
  // NaN; the 0 makes the first case of a year number 1.
  const ofYear = casosOperacion.filter(({ numero }) => numero.startsWith(`OP-${now.getFullYear()}`));
  const last = Math.max(0, ...ofYear.map(({ numero }) => Number(numero.split('-')[2])));
  const plazo = new Date(now.getTime() + horasDe(configDe(company), severidad) * 3_600_000).toISOString();
  // The spread comes first so that the lines after it win: a severity left out, or a deadline of
  // null, is replaced by the value worked out above instead of being stored as it came.
  return casosOperacion.add({
    ...nuevo,
    severidad,
    plazo: nuevo.plazo ?? plazo,
    numero: numeroDeCaso(now.getFullYear(), last + 1),
    estado: 'abierto',
    created_at: now.toISOString(),
    created_by_nombre: por,
    acciones: [entrada('creado', por, por === SISTEMA ? 'Caso abierto por el sistema.' : 'Caso abierto.')],
  });
}

/** Opens the case of a serious shift report or of an incident, where the settings say so. Each has one case at most. */
export function casoPorReporte(
  demo: Pick<Demo, 'company'>,
  origen: 'novedad' | 'incidencia',
  reporte: Novedad & Incidencia,
): CasoGuardado | null {
  const { auto_graves, auto_incidencias } = configDe(demo.company);
  const opens = origen === 'novedad' ? auto_graves && esGrave(reporte) : auto_incidencias;
  // Looked up before the settings count, so a case that exists is returned even if they no longer
  // open new ones, and a closed one also keeps its report from getting a second. Null means that
  // there is no case and none was called for.
  const known = demo.company.casosOperacion.find(({ origen_id }) => origen_id === reporte._id);
  return known ?? (opens ? abrirCaso(demo, casoDeReporte(origen, reporte)) : null);
}

/** The case that a report opened has an end of its own: its history only says that the report was closed. */
export function anotarCierreDeOrigen({ casosOperacion }: Company, reporte: { _id: string }, por: string, comentario: string): void {
  const caso = casosOperacion.find(({ origen_id }) => origen_id === reporte._id);
  if (!caso) return;
  const que = caso.origen === 'incidencia' ? 'la incidencia' : 'la novedad';
  const accion = entrada('origen', por, `Se cerró ${que} que abrió este caso: ${comentario}`);
  // Only the history grows; state and deadline of the case stay as they are.
  casosOperacion.update(caso._id, { acciones: [...(caso.acciones ?? []), accion] });
}

/** The other way round: the report stays open, and its thread says how the case ended. */
function anotarEnOrigen({ company, events }: Pick<Demo, 'company' | 'events'>, { numero, origen_id = '', cierre }: CasoGuardado): void {
  // The id alone does not tell which of the two lists holds the report. When neither does, as with
  // a case from a checklist, nothing is written.
  const records = [company.novedades, company.incidencias].find((one) => one.get(origen_id));
  if (!records || !cierre) return;
  const { at: fecha, por: autor_nombre } = cierre;
  const linea = { autor_nombre, texto: `Se cerró el caso ${numero}: ${cierre.texto ?? ''}`, fecha, estado: 'respondida' };
  // The state respondida belongs to this line of the thread; the report's own state is not
  // touched.
  records.update(origen_id, { respuestas_historial: [...(records.need(origen_id).respuestas_historial ?? []), linea] });
  // Sent after the update, so that whoever reads the report on hearing it finds the new line.
  events.emit('actividad:cambio');
}

/**
 * One line of a case's history, stamped with the present moment; adjuntos is left out altogether
 * when there are no pictures.
 */
const entrada = (tipo: string, por: string, texto: string, adjuntos: string[] = []): AccionCaso => ({
  _id: newId(),
  tipo,
  at: new Date().toISOString(),
  por,
  texto,
  ...(adjuntos.length ? { adjuntos } : {}),
});

/**
 * Worked out at each call and not kept as a state, so a case becomes late without anybody writing
 * to it. Closed cases and those without a deadline are never late.
 */
export const vencido = ({ estado, plazo }: Pick<CasoGuardado, 'estado' | 'plazo'>): boolean =>
  estado !== 'cerrado' && !!plazo && Date.parse(plazo) < Date.now();

/** Mails about the cases whose time has run out, once for each. */
export function avisarVencidos({ company, outbox, link }: Pick<Demo, 'company' | 'outbox' | 'link'>): void {
  const { avisar_vencidos, correo_central } = configDe(company);
  if (!avisar_vencidos) return;
  // The avisado mark is what keeps the next run of the timer from sending the same mail again.
  for (const { _id, numero, titulo, responsable_id } of company.casosOperacion.filter((caso) => vencido(caso) && !caso.avisado)) {
    const to = company.empleados.get(responsable_id ?? '')?.email ?? correo_central;
    // Skipped without the mark, so the case is tried again on later runs and its mail goes out
    // once there is an address.
    if (!to) continue;
    const text = `El caso ${numero}, «${titulo}», pasó su plazo de cierre.`;
    outbox.send({ channel: 'email', to, subject: `Caso vencido ${numero}`, text, link: link('/operacion') });
    company.casosOperacion.update(_id, { avisado: true });
  }
}

/** The sites in service, by name. */
export const puestosActivos = ({ unidades }: Company): Puesto[] =>
  unidades
    .filter(({ estado }) => estado === 'activa')
    .map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre) }))
    .sort((one, other) => alphabetically(one.nombre, other.nombre));

export function casoRoutes(demo: Demo): void {
  const { api, company, files } = demo;
  const { casosOperacion, empleados, unidades } = company;
  const de = ({ employee }: SignedIn): string => nombrePropio(employee);

  // Adds to a stored case what is derived from other records and from the clock. Names are looked
  // up at each reading, so a renamed site or employee shows at once; an empty site name becomes
  // null.
  const completo = (caso: CasoGuardado): CasoOperacion => ({
    ...caso,
    un_nombre: capitalizeUnitName(unidades.get(caso.un_id ?? '')?.nombre) || null,
    responsable_nombre: caso.responsable_id ? nombrePropio(empleados.get(caso.responsable_id) ?? {}) : null,
    vencido: vencido(caso),
  });

  /** The record behind a case, as the board shows it. */
  const origenDe = ({ origen, origen_id = '' }: CasoGuardado): RegistroOrigen | undefined => {
    // For these cases origen_id points at an answer to a checklist, not at a report.
    if (origen === 'formulario') return company.respuestasOperacion.get(origen_id);
    const reporte = company.novedades.get(origen_id) ?? company.incidencias.get(origen_id);
    if (!reporte) return undefined;
    // The employee is embedded for the name only, so no more than these three fields is asked for.
    const persona = only(empleados, ['nombres', 'apellidos', 'cedula']);
    const nombre = reportanteName(embed(reporte, { reportante_employee_id: persona }));
    const { fecha, estado, descripcion, fotos } = reporte;
    return { fecha, estado, descripcion, fotos, reportante_legacy_hint: { nombre: nombrePropio({ nombres: nombre }) } };
  };

  /** What people may set, read out of a body: unknown people and sites are refused, unless they were there before. */
  const leer = (body: Fields, stored?: CasoGuardado): Partial<CasoGuardado> => {
    const severidad = textOf(body['severidad']);
    const [responsable, un] = [idOf(body['responsable_id']), idOf(body['un_id'])];
    const plazo = textOf(body['plazo']);
    if (severidad && !Object.hasOwn(SEVERIDADES_CASO, severidad)) throw refuse(400, 'Escoja una severidad de la lista.');
    // The person already on the case passes even when no longer in the list; otherwise a case
    // whose responsible has left could not be saved again without changing that person. The site
    // below follows the same rule.
    if (responsable && responsable !== stored?.responsable_id && !empleados.get(responsable))
      throw refuse(400, 'El responsable ya no está en la lista de empleados.');
    if (un && un !== stored?.un_id && !unidades.get(un)) throw refuse(400, 'El puesto ya no está en la lista.');
    if (plazo && Number.isNaN(Date.parse(plazo))) throw refuse(400, 'El plazo no es una fecha.');
    // A field absent from the body stays out of the result, so the update leaves it alone. Site,
    // responsible and category can be emptied by sending them empty, while an empty severity or
    // deadline is ignored. The deadline is turned into UTC, 2026-03-05T18:00-05:00 into
    // 2026-03-05T23:00:00.000Z, because enOrden and the analysis compare deadlines as text.
    return {
      ...(severidad ? { severidad: severidad as SeveridadCaso } : {}),
      ...('responsable_id' in body ? { responsable_id: responsable } : {}),
      ...('un_id' in body ? { un_id: un } : {}),
      ...('categoria' in body ? { categoria: textOf(body['categoria']) || null } : {}),
      ...(plazo ? { plazo: new Date(plazo).toISOString() } : {}),
    };
  };

  // Guards whatever works on an open case: if somebody else closed it in the meantime, the answer
  // is a 409 and nothing is stored.
  const abierto = (id: string): CasoGuardado => {
    const caso = casosOperacion.need(id);
    if (caso.estado === 'cerrado')
      throw refuse(409, 'Este caso ya está cerrado. Recárguelo para ver cómo terminó.', { code: 'caso_cerrado' });
    return caso;
  };

  /** "Severidad: alta · Plazo: 2026-03-05 18:00", for the history. */
  const cambios = (before: CasoGuardado, change: Partial<CasoGuardado>): string => {
    const nombre = (id: string | null | undefined): string => (id ? nombrePropio(empleados.get(id) ?? {}) : 'sin asignar');
    const words = {
      responsable_id: ['Responsable', nombre(change.responsable_id)],
      plazo: ['Plazo', fechaHoraTexto(change.plazo)],
      severidad: ['Severidad', change.severidad],
      categoria: ['Categoría', change.categoria ?? 'ninguna'],
    } as const;
    // Only fields that were sent and differ are named. Missing and null count as equal, so sending
    // an empty category for a case that has none leaves no trace; moving severity from media to
    // alta gives "Severidad: alta".
    return Object.entries(words)
      .filter(
        ([field]) => field in change && (change[field as keyof typeof words] ?? null) !== (before[field as keyof typeof words] ?? null),
      )
      .map(([, [word, value]]) => `${word}: ${value ?? ''}`)
      .join(' · ');
  };

  // Open cases stand before closed ones. The text '9' in place of a missing deadline sorts after
  // any date that begins with 2, so open cases without one come last among the open.
  const enOrden = (one: CasoGuardado, other: CasoGuardado): number => {
    if ((one.estado === 'cerrado') !== (other.estado === 'cerrado')) return one.estado === 'cerrado' ? 1 : -1;
    // What is due first comes first; of the closed ones the latest.
    return one.estado === 'cerrado'
      ? (other.cierre?.at ?? '').localeCompare(one.cierre?.at ?? '')
      : (one.plazo ?? '9').localeCompare(other.plazo ?? '9');
  };

  api.get('/operacion/catalogos', 'operacion.read', () => {
    const { categorias, causas } = configDe(company);
    return { categorias: itemsDe(categorias), causas: itemsDe(causas) };
  });

  /** Every console may need to name a site. */
  api.get('/operacion/puestos', 'signed in', () => ({ items: puestosActivos(company) }));

  api.get('/operacion/casos', 'operacion.read', ({ query, user }) => {
    const { texto, ...others } = query;
    // Completed before filtering, because the search looks at un_nombre and one filter at vencido,
    // which the stored case does not have. In the filters, activos means whatever is not closed,
    // and yo the person signed in.
    const items = filterRecords(
      casosOperacion.all().sort(enOrden).map(completo),
      { ...others, search: texto },
      {
        search: ['numero', 'titulo', 'un_nombre'],
        filters: {
          estado: (caso, estado) => (estado === 'activos' ? caso.estado !== 'cerrado' : caso.estado === estado),
          responsable: (caso, who) => caso.responsable_id === (who === 'yo' ? user.employee._id : who),
          vencidos: (caso) => !!caso.vencido,
        },
      },
    );
    // The list goes without history and description, which the route of a single case gives.
    return { items: items.map((caso) => ({ ...caso, acciones: undefined, descripcion: undefined })), total: items.length };
  });

  api.get('/operacion/casos/:id', 'operacion.read', ({ params }) => {
    const caso = casosOperacion.need(params.id);
    return { item: completo(caso), origen: origenDe(caso) };
  });

  api.post('/operacion/casos', 'operacion.update', ({ body, user }) => {
    const titulo = textOf(body['titulo']).trim();
    if (!titulo) throw refuse(400, 'Escriba el título del caso.', { code: 'titulo_required' });
    const descripcion = textOf(body['descripcion']).trim();
    const caso = abrirCaso(demo, { titulo, descripcion, ...leer(body), origen: 'manual' }, de(user));
    return { item: completo(caso), numero: caso.numero };
  });

  api.post('/operacion/casos/:id/adjunto', 'operacion.update', ({ params, body }) => {
    // Checked before the picture is kept, so a closed case leaves no file behind.
    abierto(params.id);
    const data = textOf(body['data']);
    if (!data.startsWith('data:image/')) throw refuse(400, 'La foto no llegó.', { code: 'bad_picture' });
    // The case itself does not change here: the picture becomes part of it when its url comes back
    // in the adjuntos of an action.
    return { url: files.keepPictures('operacion', data) };
  });

  api.post('/operacion/casos/:id/accion', 'operacion.update', ({ params, body, user }) => {
    const reopens = body['estado'] === 'en_gestion';
    // Reopening needs a closed case, which abierto would refuse, so it reads the record directly
    // and the next line checks the opposite.
    const stored = reopens ? casosOperacion.need(params.id) : abierto(params.id);
    if (reopens && stored.estado !== 'cerrado') throw refuse(409, 'Este caso ya está abierto.', { code: 'caso_abierto' });
    // Reopening does nothing else: text, pictures and changes sent along are not read. The closing
    // data is emptied, though its line stays in the history.
    if (reopens) {
      const acciones = [...(stored.acciones ?? []), entrada('reapertura', de(user), 'Caso reabierto.')];
      return { item: completo(casosOperacion.update(stored._id, { estado: 'en_gestion', cierre: null, acciones })) };
    }
    const change = leer(body, stored);
    const adjuntos = Array.isArray(body['adjuntos']) ? body['adjuntos'].map(textOf).filter(Boolean) : [];
    // What was typed and what was changed become one text, each on its own line; a change alone is
    // therefore enough for an action, and so is a picture.
    const texto = [textOf(body['texto']).trim(), cambios(stored, change)].filter(Boolean).join('\n');
    if (!texto && !adjuntos.length)
      throw refuse(400, 'Escriba qué se hizo, agregue una foto o cambie algún dato.', { code: 'accion_vacia' });
    const acciones = [...(stored.acciones ?? []), entrada('gestion', de(user), texto, adjuntos)];
    // Taking avisado back lets a case be mailed about again if it is still past its deadline, or
    // passes a new one.
    return { item: completo(casosOperacion.update(stored._id, { ...change, estado: 'en_gestion', acciones, avisado: false })) };
  });

  api.post('/operacion/casos/:id/cerrar', 'operacion.update', ({ params, body, user }) => {
    const stored = abierto(params.id);
    const [causa, texto] = [textOf(body['causa']), textOf(body['texto']).trim()];
    if (!causa) throw refuse(400, 'Escoja la causa del cierre.', { code: 'causa_required' });
    if (!texto) throw refuse(400, 'Escriba cómo se resolvió.', { code: 'texto_required' });
    const accion = entrada('cierre', de(user), texto);
    // Time and author are taken from the line of the history, so that both records of the closing
    // agree to the millisecond.
    const cierre = { at: accion.at, por: accion.por, texto, causa, cliente_informado: body['cliente_informado'] === true };
    const acciones = [...(stored.acciones ?? []), accion];
    const cerrado = casosOperacion.update(stored._id, { estado: 'cerrado', cierre, acciones });
    // Comes after the update and gets its result, since the note in the report is built from the
    // stored cierre.
    anotarEnOrigen(demo, cerrado);
    return { item: completo(cerrado) };
  });
}
