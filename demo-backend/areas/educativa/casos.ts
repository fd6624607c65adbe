/*
 * Registers the staff routes for cases: listing, counting, opening, annotating, assigning,
 * reprioritising, escalating and closing. A case holds no list of its reports and no risk index:
 * the reports carry caso_id, and both are worked out anew whenever a case is shown. Opening stores
 * the case first and links the reports to it afterwards. Later changes pass through one wrapper,
 * which turns down closed cases and adds one entry to the history per command. Deadlines come from
 * the settings that reglas holds at the moment of the request.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import { CasoEducativo, EstadoCaso, estaVencido, EventoCaso, MOTIVOS_CIERRE } from '@pages/educativa/caso-educativo';
import { estaTerminado, Prioridad, PRIORIDADES } from '@pages/educativa/reporte-educativo';
import { destino, DESTINOS } from '@pages/educativa/tipo-hecho';
import { codigoDeCaso } from '../../company/codigos';
import type { CasoGuardado, ReporteGuardado } from '../../company/educativa';
import { horasDe } from '../../company/riesgo-educativo';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { embed, Fields, filterRecords, ListOptions, only, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import type { Call } from '../../core/routes';
import { grupoDe, vincular } from './grupo-de-reportes';
import type { ReglasCanal } from './reglas-canal';
import { nombreDe, porUrgencia, vistaDeReporte } from './reportes';

const [read, update] = ['educativa.read', 'educativa.update'] as const;
/**
 * One hour in milliseconds, so 2 hours of sla_horas add 7,200,000 to a timestamp.
 */
const HOUR = 3_600_000;

export function casosRoutes({ api, company }: Demo, reglas: ReglasCanal): void {
  const { casosEducativos: casos, reportesEducativos: reportes, instituciones, unidades, empleados, tiposHecho } = company;
  const references = { institucion_id: only(instituciones, ['nombre']), un_id: only(unidades, ['nombre']) };
  const reporteDe = vistaDeReporte(company);
  const options: ListOptions<CasoGuardado> = {
    search: ['codigo', 'titulo'],
    filters: { vencidos: (caso) => estaVencido(caso) },
  };

  // The link stands on the report alone, so finding a case's reports means going through the
  // collection for its id.
  const reportesDe = (caso: CasoGuardado): ReporteGuardado[] => reportes.filter(({ caso_id }) => caso_id === caso._id).sort(porUrgencia);
  const vista = (caso: CasoGuardado): CasoEducativo => {
    const suyos = reportesDe(caso);
    // The case is as risky as its worst report: 20 and 75 give 75. The leading 0 covers a case
    // without reports, where Math.max would otherwise yield -Infinity.
    const indice_riesgo = Math.max(0, ...suyos.map(({ indice_riesgo }) => indice_riesgo));
    return embed({ ...caso, reportes_count: suyos.length, indice_riesgo, vencido: estaVencido(caso) }, references);
  };

  /** Those that still run first, by their deadline; then the closed ones, the last closed first. */
  const porPlazo = (one: CasoGuardado, other: CasoGuardado): number => {
    const [cerrado, otro] = [one, other].map(({ estado }) => estado === 'cerrado');
    // Number turns false and true into 0 and 1, so a closed case compared with a running one gives
    // 1 and goes behind it.
    if (cerrado !== otro) return Number(cerrado) - Number(otro);
    // From here on both cases are closed or both are running, so cerrado speaks for the two. A
    // missing date parses to NaN, which would upset the sort; as 0 it puts a running case first
    // and a closed one last.
    const at = (caso: CasoGuardado): number => Date.parse((cerrado ? caso.cerrado_at : caso.vence_at) ?? '') || 0;
    return cerrado ? at(other) - at(one) : at(one) - at(other);
  };

  api.get('/educativa/casos', read, ({ query }) => {
    // Filtering and sorting work on the stored records, and only what remains is turned into
    // views. There is no paging: total is the length of the list sent.
    const items = filterRecords(casos.all(), query, options).sort(porPlazo).map(vista);
    return { items, total: items.length };
  });
  api.get('/educativa/casos/kpis', read, ({ query }) => {
    // The same filters as the list, so the figures fit what the list shows for the same query.
    // They overlap and need not add up to total: an overdue case also counts under its state, and
    // closed ones have no figure of their own.
    const found = filterRecords(casos.all(), query, options);
    const count = (wanted: EstadoCaso): number => found.filter(({ estado }) => estado === wanted).length;
    return {
      kpis: {
        total: found.length,
        abiertos: count('abierto'),
        en_atencion: count('en_atencion'),
        escalados: count('escalado'),
        vencidos: found.filter((caso) => estaVencido(caso)).length,
        sin_responsable: found.filter(({ estado, responsable_employee_id }) => estado !== 'cerrado' && !responsable_employee_id).length,
      },
    };
  });
  api.get('/educativa/casos/:id', read, ({ params }) => {
    const caso = casos.need(params.id);
    return { item: vista(caso), reportes: reportesDe(caso).map(reporteDe) };
  });

  const evento = (user: SignedIn, tipo: string, accion: string, texto: string): EventoCaso => {
    return { fecha: new Date().toISOString(), tipo, texto, employee_nombre: nombreDe(user), accion, detalle: texto };
  };

  api.post('/educativa/casos', update, ({ body, user }) => {
    // Anything that is not a list counts as no reports, which the check on primero then refuses
    // with 422.
    const ids = Array.isArray(body['reportes_ids']) ? body['reportes_ids'].map(textOf) : [];
    const pedidos = ids.map((id) => reportes.need(id));
    // Sorted in a copy, because sort works in place and pedidos must keep the order asked for: the
    // history entry names the codes in it. The most urgent report gives the case its campus, type
    // and priority.
    const [primero] = [...pedidos].sort(porUrgencia);
    const institucion_id = textOf(body['institucion_id']);
    if (!primero || pedidos.some((reporte) => reporte.institucion_id !== institucion_id)) {
      throw refuse(422, 'Un caso se abre con reportes de una misma institución.', { code: 'validation_error' });
    }
    // One report that already has a case refuses the whole request, before anything is written.
    const vinculado = pedidos.find(({ caso_id }) => !!caso_id);
    if (vinculado) {
      const { codigo = '' } = casos.get(vinculado.caso_id ?? '') ?? {};
      throw refuse(409, `El reporte ${vinculado.codigo} ya está en el caso ${codigo}.`, { code: 'conflict' });
    }
    const tipo = tiposHecho.get(primero.tipo_hecho_id ?? '');
    const sla_horas = horasDe(tipo, primero.prioridad, reglas.config);
    // Read once for both created_at and vence_at, so that they lie exactly sla_horas apart.
    const now = Date.now();
    const caso = casos.put({
      _id: newId(),
      codigo: codigoDeCaso(casos.size + 1),
      titulo: textOf(body['titulo']).trim() || 'Caso sin título',
      institucion_id,
      un_id: primero.un_id,
      tipo_hecho_nombre: tipo?.nombre ?? '',
      prioridad: primero.prioridad,
      estado: 'abierto',
      responsable_employee_id: null,
      responsable_nombre: '',
      sla_horas,
      vence_at: new Date(now + sla_horas * HOUR).toISOString(),
      escalamientos: [],
      timeline: [evento(user, 'abierto', 'Apertura', `Se abrió con el reporte ${pedidos.map(({ codigo }) => codigo).join(', ')}.`)],
      created_at: new Date(now).toISOString(),
    });
    // The reports related to each chosen one come along, and the Set visits a report once even if
    // two groups contain it. The case must already be stored, since the reports will point to its
    // id.
    for (const reporte of new Set(pedidos.flatMap((pedido) => grupoDe(company, pedido)))) vincular(company, reglas.config, reporte, caso);
    // Read again after the linking, so that the answer shows the case as it now stands.
    return { item: vista(casos.need(caso._id)) };
  });

  /** What a command changes, and what the case's history says of it: kind, action and words. */
  type Paso = readonly [change: Partial<CasoGuardado>, tipo: string, accion: string, texto: string];

  /** For cases that still run: a closed one takes no command. */
  const command =
    (act: (caso: CasoGuardado, body: Fields) => Paso) =>
    ({ params, body, user }: Pick<Call<'/:id'>, 'params' | 'body' | 'user'>): object => {
      const caso = casos.need(params.id);
      if (caso.estado === 'cerrado') throw refuse(409, `El caso ${caso.codigo} ya está cerrado.`, { code: 'conflict' });
      // Runs before the case is written: a refusal thrown in act leaves both the case and its
      // history as they were.
      const [change, tipo, accion, texto] = act(caso, body);
      // The timeline comes after the spread, so no change can replace the history; it only grows
      // by one entry.
      return { item: vista(casos.update(caso._id, { ...change, timeline: [...caso.timeline, evento(user, tipo, accion, texto)] })) };
    };
  // Blanks alone count as missing, but the text comes back untrimmed; a caller that wants it
  // trimmed does that itself, as anotar does.
  const required = (body: Fields, field: string, missing: string): string => {
    const texto = textOf(body[field]);
    if (!texto.trim()) throw refuse(422, missing, { code: 'validation_error' });
    return texto;
  };
  // Looks at own keys only, so an inherited name such as "toString" is not taken for a valid
  // choice.
  const oneOf = (table: object, clave: string, missing: string): string => {
    if (!Object.hasOwn(table, clave)) throw refuse(422, missing, { code: 'validation_error' });
    return clave;
  };

  const anotar = command((_, body) => [{}, 'nota', 'Nota', required(body, 'texto', 'Escribe la nota.').trim()]);
  const repeats = new Repeats(10);
  api.post('/educativa/casos/:id/nota', update, (call) => {
    // Case, author and body form the key: the same words from another person or on another case
    // are a different note. The answer is read from the collection, not taken from anotar, so it
    // doesn't depend on whether the note was written this time.
    repeats.once([call.params.id, call.user.employee._id, call.body], () => anotar(call));
    return { item: vista(casos.need(call.params.id)) };
  });
  api.post(
    '/educativa/casos/:id/asignar',
    update,
    command(({ estado }, body) => {
      // No employee_id, or an empty one, takes the responsible person off the case.
      const _id = textOf(body['employee_id']);
      const change = { responsable_employee_id: _id || null };
      if (!_id) {
        // Only a case in attention goes back to open; an escalated one stays escalated without
        // anybody in charge.
        const back = estado === 'en_atencion' ? 'abierto' : estado;
        return [{ ...change, responsable_nombre: '', estado: back }, 'asignado', 'Responsable', 'Queda sin responsable.'];
      }
      const { nombres, apellidos } = empleados.need(_id);
      const responsable_nombre = capitalizePersonName(`${nombres} ${apellidos}`);
      // Likewise, naming somebody moves only an open case forward and never undoes an escalation.
      const next = estado === 'abierto' ? 'en_atencion' : estado;
      return [{ ...change, responsable_nombre, estado: next }, 'asignado', 'Responsable', `Queda a cargo de ${responsable_nombre}.`];
    }),
  );
  api.put(
    '/educativa/casos/:id',
    update,
    command((caso, body) => {
      const prioridad = oneOf(PRIORIDADES, textOf(body['prioridad']), 'Esa prioridad no existe.') as Prioridad;
      // The case keeps the name of its type, not its id, so the type is looked up by name and may
      // come out undefined.
      const tipo = tiposHecho.find(({ nombre }) => nombre === caso.tipo_hecho_nombre);
      const sla_horas = horasDe(tipo, prioridad, reglas.config);
      // Counted from the opening, not from now: a case opened at 10:00 that gets 4 hours is due at
      // 14:00 whenever the priority changes, and may thus be overdue at once.
      const vence_at = new Date(Date.parse(caso.created_at) + sla_horas * HOUR).toISOString();
      return [{ prioridad, sla_horas, vence_at }, 'prioridad', 'Prioridad', `La prioridad pasó a ${PRIORIDADES[prioridad].toLowerCase()}.`];
    }),
  );
  api.post(
    '/educativa/casos/:id/escalar',
    update,
    command(({ escalamientos }, body) => {
      const escalado = {
        _id: newId(),
        destino: oneOf(DESTINOS, textOf(body['destino']), 'Elige a quién se escaló.'),
        motivo: textOf(body['motivo']),
        medio: textOf(body['medio']),
        fecha: new Date().toISOString(),
      };
      // Reason and medium may be empty; filtering them out leaves no stray separators in the
      // history.
      const texto = [`Se escaló a ${destino(escalado.destino)}.`, escalado.motivo, escalado.medio].filter(Boolean).join(' · ');
      return [{ estado: 'escalado', escalamientos: [...escalamientos, escalado] }, 'escalado', 'Escalamiento', texto];
    }),
  );
  api.post(
    '/educativa/casos/:id/cerrar',
    update,
    command((caso, body) => {
      // Both fields are checked before the loop touches a report, so a closing without a note
      // changes no report.
      const cierre_motivo = oneOf(MOTIVOS_CIERRE, textOf(body['motivo']), 'Elige el motivo del cierre.');
      const cierre_nota = required(body, 'nota', 'Explica qué se hizo.');
      // One that was discarded stays so.
      for (const reporte of reportesDe(caso)) if (!estaTerminado(reporte)) reportes.update(reporte._id, { estado: 'atendido' });
      const cierre = { cierre_motivo, cierre_nota, cerrado_at: new Date().toISOString() };
      return [{ estado: 'cerrado', ...cierre }, 'cerrado', 'Cierre', `${MOTIVOS_CIERRE[cierre_motivo] ?? ''}. ${cierre_nota}`];
    }),
  );
}
