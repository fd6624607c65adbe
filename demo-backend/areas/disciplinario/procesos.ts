/*
 * Runs disciplinary processes from opening to closing or annulment. Routes find a process through
 * need or needOpen, which check the user's scope, and most changes go through paso, which adds a
 * history line, derives the state, stores the process and emits an event. What can be deduced,
 * such as deadlines and available documents, is worked out for each answer by vista. Closing also
 * carries out the decision that stands, by opening a retirement or recording an absence. An ended
 * process accepts no more changes to its stages, evidence or receipt.
 */
import { todayInColombia } from '@core/days/colombia';
import { toIsoDay } from '@core/days/days';
import { matchesAllWords } from '@core/lists/word-filter';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, labelOf } from '@core/names/references';
import {
  CierreProceso,
  DocumentoProceso,
  EtapasProceso,
  estaTerminado,
  FaltaImputada,
  FilaProceso,
  VistaProceso,
} from '@pages/disciplinario/proceso-disciplinario';
import { CONFIG_DISCIPLINARIO, consecutivoDe, ProcesoGuardado } from '../../company/disciplinario';
import { cargoDe } from '../../company/employees';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { seesEmployee } from '../../core/scope';
import { readWhole } from '../../core/typed';
import { nombreDe, registrarAusencia } from '../ausencias/registrar';
import { anotar } from '../empleados/empleados';
import { anularEnvios, enviarAFirma } from '../firma-electronica/enviar';
import { abrirRetiro, retiroEnProceso } from '../retiros/abrir-retiro';
import { documentoPdf, TITULOS } from './documentos';
import { marcarRecibida } from './citacion-recibida';
import {
  decisionEnFirme,
  deducir,
  diaDespues,
  esLaMismaDiligencia,
  estadoSegun,
  ETAPAS_GUARDADAS,
  hayRecurso,
  inicioDeSuspension,
  NOMBRES_ESTADO,
  RESULTADOS,
} from './reglas';

const read = 'disciplinario.read';
const write = 'disciplinario.update';

/**
 * Lines for the history, keyed by the name of the stage in the request body, so a new stage needs
 * an entry here too.
 */
const GUARDADO = {
  cargos: 'Se guardaron los cargos.',
  citacion: 'Se guardó la citación.',
  descargos: 'Se guardaron los descargos.',
  decision: 'Se guardó la decisión.',
  recurso: 'Se guardó el recurso.',
} as const;

/** Disciplinary processes, from the facts to what follows from the decision. */
export function procesosRoutes(demo: Demo): void {
  const { api, company, events, files } = demo;
  const { empleados, procesos, normasRit, unidades, configDisciplinario } = company;

  // A process outside the user's scope is answered as not found, so the answer does not reveal
  // that it exists.
  const need = (id: string, user: SignedIn): ProcesoGuardado => {
    const proceso = procesos.need(id);
    if (!seesEmployee(user, proceso.employee_id, company)) throw notFound();
    return proceso;
  };
  // For routes that change a process. Reading and sending for signature use need instead, because
  // documents are still wanted after the end.
  const needOpen = (id: string, user: SignedIn): ProcesoGuardado => {
    const proceso = need(id, user);
    if (estaTerminado(proceso.estado)) throw refuse(409, 'Este proceso ya terminó: no se puede modificar.', { code: 'estado' });
    return proceso;
  };

  // The worker is looked up leniently, so a process whose worker is no longer on record can still
  // be shown, with a dash for the name. All processes go into the deduction because earlier ones
  // of the same worker bear on it.
  const vista = (proceso: ProcesoGuardado): VistaProceso => {
    const empleado = empleados.get(proceso.employee_id);
    const puesto = unidades.get(idOf(empleado?.un_id) ?? '');
    const config = configDisciplinario.need(CONFIG_DISCIPLINARIO);
    return {
      proceso,
      estado_nombre: NOMBRES_ESTADO[proceso.estado],
      empleado: {
        nombre: empleado ? nombrePropio(empleado) : '—',
        cedula: empleado?.cedula ?? '',
        cargo: empleado ? cargoDe(company, empleado) : '',
        puesto: puesto ? capitalizeUnitName(labelOf(puesto)) : null,
      },
      ...deducir(proceso, { normas: normasRit.all(), config, todos: procesos.all() }),
      resultados: RESULTADOS,
    };
  };
  const fila = (proceso: ProcesoGuardado): FilaProceso => {
    const { empleado, estado_nombre } = vista(proceso);
    const { _id, consecutivo, created_at, hechos = '', citacion, estado } = proceso;
    // The outcome shown is the one after any appeal. An annulled process shows none, even if a
    // decision was saved before.
    const { resultado } = decisionEnFirme(proceso);
    return {
      _id,
      consecutivo,
      created_at,
      hechos,
      estado,
      estado_nombre,
      nombre: empleado.nombre,
      cedula: empleado.cedula,
      cargo: empleado.cargo,
      fecha_diligencia: citacion?.fecha_diligencia,
      resultado: estado !== 'anulado' && resultado ? RESULTADOS[resultado] : '',
    };
  };
  /** Stores a step with its line in the history, and the state to which it leads. */
  const paso = (proceso: ProcesoGuardado, user: SignedIn, texto: string, change: Partial<ProcesoGuardado>): ProcesoGuardado => {
    const entrada = { texto, fecha: new Date().toISOString(), autor: nombreDe(user) };
    // The newest line comes first. The whole process is written back, so the one passed in must be
    // current: anything stored since it was read would be lost.
    const next = { ...proceso, ...change, historial: [entrada, ...(proceso.historial ?? [])] };
    // The state is derived from the merged process, so saving a stage can move it on: a citation
    // leads to 'citado' and a revoking appeal to 'archivado'.
    const stored = procesos.put({ ...next, estado: estadoSegun(next) });
    events.emit('disciplinario:changed', { _id: proceso._id });
    return stored;
  };

  api.get('/disciplinario', read, ({ query: { estado, q }, user }) => {
    // The figures count everything within the user's scope; the state filter and the search narrow
    // only the items.
    const seen = procesos.filter(({ employee_id }) => seesEmployee(user, employee_id, company));
    const open = seen.filter((proceso) => !estaTerminado(proceso.estado));
    const [hoy, year] = [todayInColombia(), todayInColombia().slice(0, 4)];
    // The coming Sunday, or today if it is one. On Wednesday 30 December 2026 getDay gives 3, so
    // four days are added and the week ends on 3 January. Noon keeps clear of the edges of the
    // day.
    const domingo = diaDespues(hoy, (7 - new Date(`${hoy}T12:00`).getDay()) % 7);
    // 'abiertos' is no stored state but stands for every process that has not ended. Without a
    // filter all of them pass.
    const inState = (proceso: ProcesoGuardado): boolean =>
      estado === 'abiertos' ? !estaTerminado(proceso.estado) : !estado || proceso.estado === estado;
    return {
      items: seen
        .filter(inState)
        .map(fila)
        .filter(({ nombre, cedula, consecutivo }) => matchesAllWords(`${nombre}\n${cedula}\n${consecutivo}`, q))
        .sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at)),
      kpis: {
        abiertos: open.length,
        diligencias_semana: open.filter(({ citacion }) => {
          const dia = citacion?.fecha_diligencia;
          // Days written as YYYY-MM-DD sort as text in the order of the calendar. Hearings earlier
          // this week are left out.
          return !!dia && dia >= hoy && dia <= domingo;
        }).length,
        por_cerrar: open.filter((proceso) => !!decisionEnFirme(proceso).resultado).length,
        sanciones_anio: seen.filter(
          (proceso) =>
            proceso.estado === 'cerrado' &&
            (proceso.decision?.fecha ?? proceso.created_at).startsWith(year) &&
            decisionEnFirme(proceso).resultado !== 'sin_sancion',
        ).length,
      },
    };
  });

  // The same form sent again, after an answer that got lost on its way, is the same process.
  const repeats = new Repeats(10);
  // The key holds the sender as well as the body, so the same form from two users makes two
  // processes. The arrow calls abrir only when a request comes in, by which time the constant
  // below is set.
  api.post('/disciplinario', write, ({ body, user }) => repeats.once([user.employee._id, body], () => abrir(body, user)));
  const abrir = (body: Fields, user: SignedIn): { id: string } => {
    const employee_id = idOf(body['employee_id']) ?? '';
    // An unknown worker and one outside the user's scope get the same answer, so the two cannot be
    // told apart.
    if (!empleados.get(employee_id) || !seesEmployee(user, employee_id, company)) throw refuse(422, 'Escoja el trabajador.');
    const hechos = textOf(body['hechos']);
    if (!hechos.trim()) throw refuse(422, 'Describa los hechos.');
    const year = todayInColombia().slice(0, 4);
    // The prefix with its year is eight characters long, and what follows is the number. Other
    // years count as 0: with 3 and 7 used this year the next is 8, and the first of a year is 1.
    // All processes are read, not just the visible ones, or two users could give out the same
    // number.
    const numbers = procesos.all().map(({ consecutivo }) => (consecutivo.startsWith(`PD-${year}-`) ? Number(consecutivo.slice(8)) : 0));
    const proceso = procesos.put({
      _id: newId(),
      employee_id,
      hechos,
      estado: 'apertura',
      created_at: new Date().toISOString(),
      consecutivo: consecutivoDe(year, Math.max(0, ...numbers) + 1),
      fecha_hechos: toIsoDay(body['fecha_hechos']) || null,
      fecha_conocimiento: toIsoDay(body['fecha_conocimiento']) || null,
      faltas: [],
      pruebas: [],
      historial: [],
    });
    // The process is stored with an empty history first; this step writes its opening line and
    // tells the listeners.
    paso(proceso, user, 'Se abrió el proceso.', {});
    return { id: proceso._id };
  };
  api.get('/disciplinario/:id', read, ({ params, user }) => vista(need(params.id, user)));

  // Rewrites all the charges at once: a field the body leaves out becomes empty or null instead of
  // keeping its old value. Entries in the list of offences that are not records are dropped.
  const cargosDe = ({ hechos, fecha_hechos, fecha_conocimiento, sancion_posible, faltas }: Fields): Partial<ProcesoGuardado> => ({
    hechos: textOf(hechos),
    fecha_hechos: toIsoDay(fecha_hechos) || null,
    fecha_conocimiento: toIsoDay(fecha_conocimiento) || null,
    sancion_posible: textOf(sancion_posible),
    faltas: (Array.isArray(faltas) ? faltas.filter(isRecord) : []) as unknown as FaltaImputada[],
  });
  /** When the worker was called is nobody's to change. To a hearing that was moved he or she is called anew. */
  const reciboDe = ({ citacion }: ProcesoGuardado, datos: Fields): Pick<EtapasProceso['citacion'], 'recibida_at' | 'recibida_medio'> =>
    esLaMismaDiligencia(citacion, datos)
      ? { recibida_at: citacion?.recibida_at, recibida_medio: citacion?.recibida_medio }
      : { recibida_at: null, recibida_medio: null };
  api.put('/disciplinario/:id', write, ({ params, body, user }) => {
    const proceso = needOpen(params.id, user);
    // One save stores one stage. If the body brings several, the first in this order is taken and
    // the rest are ignored, as is anything else in it, such as a state.
    const etapa = (['cargos', ...ETAPAS_GUARDADAS] as const).find((name) => isRecord(body[name]));
    if (!etapa) throw refuse(422, 'No llegó nada para guardar.');
    const datos = body[etapa] as Fields;
    // Charges are fields of the process itself, while the other stages are each stored whole under
    // their own name.
    if (etapa === 'cargos') return vista(paso(proceso, user, GUARDADO.cargos, cargosDe(datos)));
    // The receipt is spread last so that it overrides whatever the form sent for it.
    const next = { ...proceso, [etapa]: etapa === 'citacion' ? { ...datos, ...reciboDe(proceso, datos) } : datos };
    // Judged on the process as it would be after the save, since the days may come from the
    // decision or from an appeal that modifies it. Missing days are let through here, so that a
    // decision can be saved half written.
    const { resultado, dias } = decisionEnFirme(next);
    if ((etapa === 'decision' || etapa === 'recurso') && resultado === 'suspension' && dias) {
      readWhole(dias, 'Días de suspensión', { min: 1, max: vista(next).plazos.suspension_max });
    }
    // Nobody signs a citation to another hearing than the one that takes place.
    if (etapa === 'citacion' && !esLaMismaDiligencia(proceso.citacion, datos)) {
      anularEnvios(demo, { area: 'disciplinario', id: proceso._id, documento: 'citacion' });
    }
    return vista(paso(proceso, user, GUARDADO[etapa], { [etapa]: next[etapa] }));
  });

  // Removes a piece of evidence if the body has 'quitar', and otherwise adds one.
  api.post('/disciplinario/:id/pruebas', write, ({ params, body, user }) => {
    const proceso = needOpen(params.id, user);
    const { pruebas = [] } = proceso;
    const quitar = textOf(body['quitar']);
    if (quitar) {
      const nombre = pruebas.find(({ _id }) => _id === quitar)?.nombre;
      // Already gone, for instance after a second click: the answer is the unchanged process, with
      // no line in the history.
      if (nombre === undefined) return vista(proceso);
      return vista(paso(proceso, user, `Se quitó la prueba «${nombre}».`, { pruebas: pruebas.filter(({ _id }) => _id !== quitar) }));
    }
    const [nombre, url] = [textOf(body['nombre']).trim() || 'Prueba', textOf(body['url'])];
    files.read(url);
    // Evidence counts as the company's unless the body names the worker exactly.
    const aportada_por = body['aportada_por'] === 'trabajador' ? 'trabajador' : 'empresa';
    const prueba = { _id: newId(), nombre, url, aportada_por, fecha: new Date().toISOString() } as const;
    return vista(paso(proceso, user, `Se agregó la prueba «${nombre}».`, { pruebas: [...pruebas, prueba] }));
  });

  api.post('/disciplinario/:id/citacion/recibida', write, ({ params, user }) => {
    const proceso = needOpen(params.id, user);
    // There must be a hearing to be called to, as the receipt is stored within the citation.
    // marcarRecibida writes its own history line and event, so paso is not used here.
    if (!proceso.citacion?.fecha_diligencia) throw refuse(409, 'Primero guarde la citación.', { code: 'citacion' });
    marcarRecibida(demo, proceso._id, 'entrega personal', nombreDe(user));
  });

  // A name that is no document is not found; a document whose stage has not come yet is a
  // conflict. Only own keys count, so an inherited name such as 'toString' does not pass.
  const documento = (proceso: ProcesoGuardado, name: string): DocumentoProceso => {
    if (!Object.hasOwn(TITULOS, name)) throw notFound();
    if (!vista(proceso).docs[name as DocumentoProceso]) throw refuse(409, 'Ese documento todavía no existe.', { code: 'documento' });
    return name as DocumentoProceso;
  };
  api.get('/disciplinario/:id/pdf/:documento', read, ({ params, user }) => {
    const proceso = need(params.id, user);
    return documentoPdf(company, proceso, documento(proceso, params.documento));
  });
  api.post('/disciplinario/:id/firma/:documento', write, async ({ params, user }) => {
    const proceso = need(params.id, user);
    // A closed process passes, since its decision is still to be signed. An annulled one has
    // nothing left to sign.
    if (proceso.estado === 'anulado') throw refuse(409, 'Este proceso está anulado: ya no hay nada que firmar.', { code: 'estado' });
    const name = documento(proceso, params.documento);
    const { bytes } = await documentoPdf(company, proceso, name);
    const nombre = `${TITULOS[name]} ${proceso.consecutivo}`;
    // The file kept is the PDF made just now, so later edits to the process do not change what the
    // worker signs. The origin ties the request to this process and document, which is how it can
    // be voided later.
    const resultado = await enviarAFirma(demo, {
      employee_id: proceso.employee_id,
      documentos: [{ tipo: 'disciplinario', nombre, url: files.keep('disciplinario', bytes, `${nombre}.pdf`).url }],
      creado_por: nombreDe(user),
      origen: { area: 'disciplinario', id: proceso._id, documento: name },
    });
    // Read again, because other requests may have changed the process during the waits above and
    // paso would overwrite them with the old copy.
    paso(procesos.need(proceso._id), user, `Se envió a firma: ${TITULOS[name]}.`, {});
    return resultado;
  });

  /** What the decision that stands calls for. */
  const cumplir = (proceso: ProcesoGuardado, user: SignedIn): CierreProceso => {
    const { employee_id, consecutivo } = proceso;
    const { resultado, dias } = decisionEnFirme(proceso);
    // A second retirement is never opened here: if one is under way, or the worker has already
    // left, the process still closes, with a notice in place of a retiro_id.
    if (resultado === 'terminacion') {
      const open = retiroEnProceso(demo, employee_id);
      if (open)
        return { requiere_retiro: true, retiro_aviso: 'El trabajador ya tiene un retiro en proceso: continúelo en el módulo de Retiros.' };
      if (empleados.get(employee_id)?.estado === 'inactivo')
        return { requiere_retiro: true, retiro_aviso: 'El trabajador ya está inactivo.' };
      const hechos = `${proceso.hechos ?? ''}\n\nProceso disciplinario ${consecutivo}.`.trim();
      const { _id } = abrirRetiro(demo, { employee_id, motivo: 'justa_causa', fecha_retiro: todayInColombia(), hechos });
      return { requiere_retiro: true, retiro_id: _id };
    }
    // Other outcomes, such as a written warning, call for nothing beyond the closing itself.
    if (resultado !== 'suspension') return {};
    // Here the days are read whatever they are, including those that were left out when the
    // decision was saved.
    const length = readWhole(dias, 'Días de suspensión', { min: 1, max: vista(proceso).plazos.suspension_max });
    const desde = inicioDeSuspension(proceso);
    if (!desde) {
      // A suspension decided at first starts on its own date; one that came out of an appeal
      // starts on the day of the answer. The message names the date that is missing.
      const falta = proceso.decision?.resultado === 'suspension' ? 'el inicio de la suspensión' : 'la fecha de la respuesta al recurso';
      throw refuse(409, `Escriba ${falta} antes de cerrar.`, { code: 'inicio' });
    }
    // Both ends belong to the suspension, hence one less: 3 days from 28 December end on the 30th,
    // and a single day ends when it starts.
    const { _id } = registrarAusencia(demo, user, {
      employee_id,
      tipo: 'suspension',
      subtipo: 'disciplinaria',
      remunerada: false,
      fecha_inicio: desde,
      fecha_fin: diaDespues(desde, length - 1),
      descripcion: `Proceso disciplinario ${consecutivo}`,
    });
    return { ausencia_id: _id };
  };
  api.post('/disciplinario/:id/cerrar', write, ({ params, user }) => {
    const proceso = needOpen(params.id, user);
    // Checked before the decision, because the original decision would otherwise pass as final
    // while the appeal is still waiting.
    if (hayRecurso(proceso) && !proceso.recurso?.resultado) {
      throw refuse(409, 'El trabajador presentó un recurso: respóndalo antes de cerrar.', { code: 'recurso' });
    }
    // An appeal can be answered with 'modifica' without a new outcome, and then nothing stands
    // although a first decision was saved. The message asks for whichever is missing.
    if (!decisionEnFirme(proceso).resultado) {
      const falta = proceso.recurso?.resultado === 'modifica' ? 'Escoja la nueva decisión del recurso' : 'Guarde la decisión';
      throw refuse(409, `${falta} antes de cerrar.`, { code: 'decision' });
    }
    // Comes before the note and the state, because it can still refuse. In that case the process
    // stays open and can be closed once the missing date is filled in.
    const cierre = cumplir(proceso, user);
    const { retiro_id, ausencia_id } = cierre;
    const { employee_id, consecutivo } = proceso;
    const { resultado } = decisionEnFirme(proceso);
    if (resultado) anotar(company, user, employee_id, 'Proceso disciplinario', `${consecutivo}: ${RESULTADOS[resultado]}.`);
    // The ids of the retirement or absence are kept with the process, which links it to what
    // followed from it.
    paso(proceso, user, 'Se cerró el proceso: la decisión quedó en firme.', { estado: 'cerrado', retiro_id, ausencia_id });
    return cierre;
  });

  api.post('/disciplinario/:id/anular', write, ({ params, body, user }) => {
    const proceso = needOpen(params.id, user);
    const motivo = textOf(body['motivo']).trim();
    // Measured after trimming, so spaces do not make up the five characters.
    if (motivo.length < 5) throw refuse(422, 'Escriba el motivo de la anulación.', { code: 'motivo' });
    paso(proceso, user, `Se anuló el proceso: ${motivo}`, { estado: 'anulado' });
    // No document is named, so this covers the signing requests of the whole process and not just
    // the citation.
    anularEnvios(demo, { area: 'disciplinario', id: proceso._id });
  });
}
