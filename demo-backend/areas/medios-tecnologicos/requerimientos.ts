/*
 * Takes maintenance requirements on a site's assets from request to closing. A sent form passes
 * through `datos`, which checks site, dates, technician, lines and photos, and
 * `abrirRequerimiento` stores it with its number and first event. Edits, state changes and closing
 * first go through `needOpen`, and each change of state adds an entry to `eventos`. The state
 * route refuses `cerrado`: a separate route does the closing, writes each line's result back to
 * its asset and then asks for the acta. The helpers that are exported take the company as an
 * argument, so they work outside these routes too.
 */
import { instantOf } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import type {
  KpisRequerimientos,
  LineaRequerimiento,
  RequerimientoMedio,
  TecnicoMedio,
} from '@pages/medios-tecnologicos/requerimiento-medio';
import { estaAbierto, siguientesEstados } from '@pages/medios-tecnologicos/requerimiento-medio';
import { CODIGOS_MEDIOS, estadoSegunResultado } from '../../company/catalogo-medios';
import type { Company } from '../../company/company';
import { copias, RequerimientoGuardado } from '../../company/medios-tecnologicos';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { answerList, embed, Fields, isRecord, ListOptions, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { nombreDe } from '../novedades/casos';
import { generarActa } from './acta-pdf';
import { cicloDe } from './ciclo';
import { contar, enInventario, medioLeido, nombreDeElemento } from './inventario';

const MAX_FOTOS = 10;
const MOMENTOS = ['antes', 'durante', 'despues'] as const;
const invalid = (text: string) => refuse(422, text, { code: 'validation_error' });
/**
 * What isn't an array becomes an empty list, and entries that aren't records are dropped without
 * an error.
 */
const list = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);
const texts = (body: Fields, fields: readonly string[]): Record<string, string> =>
  Object.fromEntries(fields.map((field) => [field, textOf(body[field])]));

/**
 * An empty value gives null and an unreadable one is refused with 422. The rest is stored as an
 * ISO string in UTC, a form whose text order is also its time order; closing relies on that when
 * it compares maintenance dates.
 */
function fecha(value: unknown): string | null {
  if (!value) return null;
  const instant = instantOf(value);
  if (!instant) throw invalid('Una de las fechas no es válida.');
  return instant.toISOString();
}

/** Who does the work; of the company's own people the file says name and document. */
export function tecnicoDe({ empleados }: Company, body: Fields): TecnicoMedio {
  // Read for outsiders only: for the company's own people the typed name and document are ignored
  // in favour of the employee's file.
  const externo = { ...texts(body, ['tecnico_nombre', 'tecnico_doc_numero']), tecnico_doc_tipo: textOf(body['tecnico_doc_tipo']) || null };
  // Whatever isn't exactly `interno`, a missing type included, counts as an outsider.
  if (body['tecnico_tipo'] !== 'interno') return { tecnico_tipo: 'externo', tecnico_employee_id: null, ...externo };
  // An employee who can't be found is not refused: the job stays internal with nobody named, so it
  // can be saved before someone is assigned.
  const persona = empleados.get(idOf(body['tecnico_employee_id']) ?? '');
  if (!persona)
    return { tecnico_tipo: 'interno', tecnico_employee_id: null, tecnico_nombre: '', tecnico_doc_tipo: null, tecnico_doc_numero: '' };
  const { _id, cedula } = persona;
  return {
    tecnico_tipo: 'interno',
    tecnico_employee_id: _id,
    tecnico_nombre: capitalizePersonName(fullNameOf(persona)),
    tecnico_doc_tipo: 'CC',
    tecnico_doc_numero: cedula,
  };
}

/** The lines of the site's assets, each with what is shown of it. One that was retired or moved since may stay. */
export function lineasDe(company: Company, un_id: string, sent: unknown, before: readonly LineaRequerimiento[] = []): LineaRequerimiento[] {
  // The assets met so far in this request, to catch one that is sent twice.
  const ids = new Set<string>();
  return list(sent).map((linea) => {
    const id = idOf(linea['medio_id']) ?? '';
    const medio = company.mediosTecnologicos.get(id);
    // A line that was already on the requirement skips the checks on site and retirement. The
    // asset itself must still exist, or the line is refused all the same.
    const known = before.some(({ medio_id }) => idOf(medio_id) === id);
    if (!medio || (!known && (medio.un_id !== un_id || medio.baja))) {
      throw refuse(409, 'Uno de los equipos no es de la sede.', { code: 'medio_de_otra_sede' });
    }
    // The left side is read before `add` runs, so equal sizes mean that the id was there already:
    // with one id stored, adding it again compares 1 with 1 and is refused, while a new one
    // compares 1 with 2.
    if (ids.size === ids.add(id).size) throw invalid('Un equipo está dos veces.');
    // A line may be saved without a result, kept as null; closing is what insists on one. A result
    // that is given must be in the catalogue.
    const resultado = textOf(linea['resultado']) || null;
    if (resultado && !CODIGOS_MEDIOS.resultados.some(({ code }) => code === resultado)) throw invalid('Ese resultado no existe.');
    // What a line shows of its asset is taken from the asset's own record at each save, not from
    // what was sent. For spare parts a negative quantity becomes 0, and one that isn't a number
    // becomes null.
    return {
      ...copias(medio, nombreDeElemento(company, medio) ?? medio.tipo_elemento),
      ...texts(linea, ['actividades_otro', 'diagnostico', 'trabajo_realizado', 'resultado_otro', 'observaciones']),
      actividades: Array.isArray(linea['actividades']) ? linea['actividades'].map(textOf) : [],
      resultado,
      repuestos: list(linea['repuestos']).map((repuesto) => ({
        elemento: textOf(repuesto['elemento']),
        cantidad: typeof repuesto['cantidad'] === 'number' ? Math.max(0, repuesto['cantidad']) : null,
        ...texts(repuesto, ['unidad', 'observacion']),
      })),
    };
  });
}

/**
 * A photo with an unknown moment is filed under `antes`. The limit holds for each moment by
 * itself: ten before, ten during and ten after pass, but eleven of one moment are refused.
 */
function fotosDe(sent: unknown): RequerimientoMedio['fotos'] {
  const fotos = list(sent).map(({ url, momento }) => ({
    url: textOf(url),
    momento: MOMENTOS.find((one) => one === momento) ?? ('antes' as const),
  }));
  if (MOMENTOS.some((one) => fotos.filter(({ momento }) => momento === one).length > MAX_FOTOS)) throw invalid('Son demasiadas fotos.');
  return fotos;
}

/** Begins a requirement; with a day it is scheduled already. */
export function abrirRequerimiento(
  { requerimientosMedios }: Company,
  user: SignedIn,
  data: Partial<RequerimientoGuardado> & { un_id: string },
) {
  // The next number is the highest in use plus one: after `MT-00041`, `slice(3)` leaves `00041`,
  // which reads as 41 and gives `MT-00042`. The 0 covers an empty collection, where the first is
  // `MT-00001`.
  const ultimo = Math.max(0, ...requerimientosMedios.all().map(({ consecutivo }) => Number(consecutivo.slice(3))));
  const estado = data.fecha_programada ? 'programado' : 'pendiente';
  const en = new Date().toISOString();
  // The order of the spread matters: the fields before `data` are defaults it may replace, while
  // those after it, such as the number, the state and the first event, are set here whatever the
  // caller passes.
  return requerimientosMedios.put({
    fecha_solicitud: en,
    lineas: [],
    fotos: [],
    acta_url: null,
    ...data,
    _id: newId(),
    consecutivo: `MT-${String(ultimo + 1).padStart(5, '0')}`,
    estado,
    eventos: [{ estado, en, por_nombre: nombreDe(user) }],
    created_at: en,
  });
}

/** Every job at a site, from its request to its acta. */
export function requerimientosRoutes(demo: Demo): void {
  const { api, company } = demo;
  const { requerimientosMedios: requerimientos, mediosTecnologicos: medios, empleados, unidades } = company;
  // Only names are taken from the site and the employee, so the rest of their records stays out of
  // the answers.
  const references = { un_id: only(unidades, ['nombre']), tecnico_employee_id: only(empleados, ['nombres', 'apellidos']) };
  const leido = (requerimiento: RequerimientoGuardado) => ({ item: embed(requerimiento, references) });
  // The `sistema` filter keeps a requirement as soon as one of its lines is of that system, even
  // if the others are not.
  const options: ListOptions<RequerimientoGuardado> = {
    references,
    search: ['consecutivo', 'tecnico_nombre', 'descripcion', 'un_id.nombre', 'lineas.medio_tipo_label', 'lineas.medio_codigo'],
    sort: '-created_at',
    filters: { sistema: ({ lineas }, wanted) => lineas.some(({ medio_sistema }) => medio_sistema === wanted) },
  };
  // Guards the routes that change a requirement. Closed is tested first to get its own code;
  // whatever else isn't open is answered as cancelled.
  const needOpen = (id: string): RequerimientoGuardado => {
    const requerimiento = requerimientos.need(id);
    if (requerimiento.estado === 'cerrado') throw refuse(409, 'El requerimiento está cerrado.', { code: 'requerimiento_cerrado' });
    if (!estaAbierto(requerimiento)) throw refuse(409, 'El requerimiento está cancelado.', { code: 'requerimiento_cancelado' });
    return requerimiento;
  };
  /** What the form sends, checked. */
  const datos = (body: Fields, before?: RequerimientoGuardado) => {
    const un_id = idOf(body['un_id']) ?? '';
    if (!unidades.get(un_id)) throw invalid('Falta la sede.');
    // The request date falls back to the stored one and then to now. The earlier lines are handed
    // over only while the site stays the same: once it changes, each line must belong to the new
    // site and not be retired.
    return {
      un_id,
      ...texts(body, ['descripcion', 'observaciones']),
      fecha_solicitud: fecha(body['fecha_solicitud']) ?? before?.fecha_solicitud ?? new Date().toISOString(),
      fecha_programada: fecha(body['fecha_programada']),
      fecha_ejecucion: fecha(body['fecha_ejecucion']),
      ...tecnicoDe(company, body),
      lineas: lineasDe(company, un_id, body['lineas'], before?.un_id === un_id ? before.lineas : []),
      fotos: fotosDe(body['fotos']),
    };
  };

  api.get('/mt-requerimientos', 'medios.read', ({ query }) => answerList(requerimientos.all(), query, options));
  api.get('/mt-requerimientos/kpis', 'medios.read', (): KpisRequerimientos => {
    const todos = requerimientos.all();
    // Requirements without a technician are counted under an empty name, which the filter below
    // removes, so the counts by technician may add up to less than `total`.
    const porTecnico = Object.entries(contar(todos, ({ tecnico_nombre }) => tecnico_nombre ?? ''));
    return {
      total: todos.length,
      abiertos: todos.filter(estaAbierto).length,
      equipos_fuera_de_servicio: enInventario(company).filter(({ estado }) => estado === 'fuera_de_servicio').length,
      por_estado: contar(todos, ({ estado }) => estado),
      por_tecnico: porTecnico
        .filter(([tecnico]) => tecnico)
        .map(([tecnico, n]) => ({ tecnico, n }))
        .sort((a, b) => b.n - a.n),
    };
  });
  api.get('/mt-requerimientos/preventivos-pendientes', 'medios.read', ({ query }) => {
    // Assets on a requirement that is still open are left out, so that the same maintenance isn't
    // proposed twice.
    const ocupados = new Set(requerimientos.filter(estaAbierto).flatMap(({ lineas }) => lineas.map(({ medio_id }) => idOf(medio_id))));
    const hasta = Number(query['dias'] ?? 15);
    // An asset without a count of days is taken as infinitely far off, which keeps it out under a
    // finite limit. With the default of 15, assets at 3 and 12 days are listed in that order, and
    // one at 20 is not.
    const dias = (medio: Parameters<typeof cicloDe>[0]): number => cicloDe(medio).dias_para_mantenimiento ?? Infinity;
    const items = enInventario(company)
      .filter((medio) => dias(medio) <= hasta && !ocupados.has(medio._id))
      .sort((a, b) => dias(a) - dias(b))
      .map((medio) => medioLeido(company, medio));
    return { items, total: items.length };
  });
  api.get('/mt-requerimientos/:id', 'medios.read', ({ params }) => leido(requerimientos.need(params.id)));

  api.post('/mt-requerimientos', 'medios.create', ({ body, user }) =>
    leido(abrirRequerimiento(company, user, { ...datos(body), origen: 'oficina' })),
  );
  api.put('/mt-requerimientos/:id', 'medios.update', ({ params, body }) => {
    // The body is laid over the stored record, so a field that wasn't sent keeps its value, and
    // the merged whole is checked again. `datos` returns no state, so an edit can't change it.
    const before = needOpen(params.id);
    return leido(requerimientos.update(params.id, datos({ ...before, ...body }, before)));
  });

  api.patch('/mt-requerimientos/:id/estado', 'medios.update', ({ params, body, user }) => {
    const { estado: desde, eventos } = needOpen(params.id);
    const estado = textOf(body['estado']);
    // Trimmed, so a reason made of blanks counts as missing.
    const [nota, motivo] = [textOf(body['nota']).trim(), textOf(body['motivo_cancelacion']).trim()];
    const programada = fecha(body['fecha_programada']);
    // `cerrado` is refused here even if it could follow: closing needs the checks and the asset
    // updates of its own route.
    if (estado === 'cerrado' || !siguientesEstados(desde).includes(estado)) {
      throw refuse(409, `De «${desde}» no se pasa a «${estado}».`, { code: 'estado_invalido' });
    }
    if (estado === 'programado' && !programada) throw invalid('Falta la fecha.');
    if (estado === 'cancelado' && !motivo) throw invalid('Falta el motivo.');
    // An empty note spreads nothing, so the event then has no `nota` at all.
    const evento = { estado, en: new Date().toISOString(), por_nombre: nombreDe(user), ...(nota && { nota }) };
    return leido(
      requerimientos.update(params.id, {
        estado,
        eventos: [...eventos, evento],
        // The console always sends both, from a row that may be old.
        ...(estado === 'programado' && { fecha_programada: programada }),
        ...(estado === 'cancelado' && { motivo_cancelacion: motivo }),
      }),
    );
  });

  // All checks come before the first update, so a refused closing leaves both the requirement and
  // its assets as they were.
  api.post('/mt-requerimientos/:id/cerrar', 'medios.update', async ({ params, user }) => {
    const requerimiento = needOpen(params.id);
    const { estado, lineas, eventos, fecha_ejecucion } = requerimiento;
    if (estado !== 'finalizado') throw refuse(409, 'Solo se cierra lo que está finalizado.', { code: 'estado_invalido' });
    if (!lineas.length) throw refuse(409, 'El requerimiento no tiene equipos.', { code: 'sin_lineas_de_intervencion' });
    const sinResultado = lineas.filter(({ resultado }) => !resultado);
    if (sinResultado.length) {
      // Label and code of each asset without a result go along in `detail`, so that whoever closes
      // can tell which ones are missing.
      const equipos = sinResultado.map(({ medio_tipo_label, medio_codigo }) => [medio_tipo_label, medio_codigo].filter(Boolean).join(' '));
      throw refuse(409, 'Hay equipos sin resultado.', { code: 'lineas_sin_resultado', detail: { equipos } });
    }
    const en = new Date().toISOString();
    const evento = { estado: 'cerrado', en, por_nombre: nombreDe(user) };
    requerimientos.update(params.id, { estado: 'cerrado', fecha_cierre: en, eventos: [...eventos, evento] });
    for (const { medio_id, resultado } of lineas) {
      const medio = medios.get(idOf(medio_id) ?? '');
      // What was retired meanwhile doesn't come back.
      if (!medio || medio.baja) continue;
      // The work counts from its execution date, or from the moment of closing when none was
      // given.
      const hecho = fecha_ejecucion ?? en;
      const ultimo = medio.ultimo_mantenimiento_fecha ?? '';
      // The later date wins, so closing an old job doesn't set an asset back: with a last
      // maintenance on 10 May, work done on 2 May leaves 10 May. An asset without a date takes the
      // new one. A result that maps to no state keeps the current one.
      medios.update(medio._id, {
        estado: estadoSegunResultado(resultado) ?? medio.estado,
        ultimo_mantenimiento_fecha: hecho > ultimo ? hecho : ultimo,
      });
    }
    return conActa(params.id);
  });
  // Makes the acta again, or for the first time if that failed at closing. Here a failure reaches
  // the caller, since the acta is all that was asked for.
  api.post('/mt-requerimientos/:id/acta', 'medios.update', ({ params }) => {
    if (requerimientos.need(params.id).estado !== 'cerrado') {
      throw refuse(409, 'El acta se genera al cerrar.', { code: 'estado_invalido' });
    }
    return conActa(params.id, true);
  });
  api.delete('/mt-requerimientos/:id', 'medios.delete', ({ params }) => {
    // Only closed requirements are kept from deletion; open and cancelled ones can go.
    if (requerimientos.need(params.id).estado === 'cerrado') {
      throw refuse(409, 'El requerimiento está cerrado.', { code: 'requerimiento_cerrado' });
    }
    requerimientos.remove(params.id);
    return { ok: true };
  });

  /** A requirement stays closed also where no acta came of it: it can be made later. */
  async function conActa(id: string, mustBe = false) {
    // The record is read again because closing has just changed it, and the acta must be made from
    // the closed state. On success the address is stored and also returned beside `item`.
    try {
      const acta_url = await generarActa(demo, requerimientos.need(id));
      return { ...leido(requerimientos.update(id, { acta_url })), acta_url };
    } catch (error) {
      // After closing, the error is only logged and the closed requirement is answered without a
      // new acta.
      if (mustBe) throw error;
      console.error(error);
      return leido(requerimientos.need(id));
    }
  }
}
