/*
 * Keeps the life of a tender: it is listed or created by hand, read, filed in folders, followed
 * with a checklist, and moved from state to state until it is decided. The routes check the input
 * first, then write to the company's collections, then send one event without data, on which
 * listeners can load again. Changes to a single tender mostly go through one helper that also
 * writes its history. The follow-up record is the gate: until it exists, a tender takes notes and
 * folders but neither states nor tasks. The manager's page gets its block from here as well, with
 * the same ideas of open and in progress.
 */
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { matchesAllWords } from '@core/lists/word-filter';
import { pesos } from '@core/names/words';
import type { ResumenGerente } from '@pages/gerente/resumen-gerente';
import { abierta, CON_MOTIVO, Licitacion, PRIORIDADES, Proponentes, ResumenLicitaciones } from '@pages/licitaciones/licitacion';
import type { Company } from '../../company/company';
import { nombreDe } from '../../company/comercial';
import { EstadoGestion, ESTADOS_GESTION, LicitacionGuardada, PROVEEDORES, Seguimiento, tareasPara } from '../../company/licitaciones';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import type { Fields } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { readOptional, text } from '../../core/typed';
import { nitsPropios } from './busqueda';

const POR_PAGINA = 50;
const DIA_MS = 86_400_000;

/** One without a closing date may still come to it. */
const sigueAbierta = (una: LicitacionGuardada): boolean => !una.fecha_cierre || abierta(una);

/** The soonest closing first, then those without a date, then what has closed, the newest first. */
function orden(a: LicitacionGuardada, b: LicitacionGuardada): number {
  // 0 is open, 1 has no date, 2 has closed; the lower group comes first.
  const grupo = (una: LicitacionGuardada): number => (!una.fecha_cierre ? 1 : abierta(una) ? 0 : 2);
  // Without a closing date the day of publication takes its place, so undated tenders can be
  // ordered too.
  const cierre = (una: LicitacionGuardada): number => Date.parse(una.fecha_cierre ?? una.publicada);
  // The dates decide only within a group, where the first difference is 0. Open ones run upwards,
  // so a closing tomorrow precedes one next week; the other two groups run downwards.
  return grupo(a) - grupo(b) || (grupo(a) === 0 ? cierre(a) - cierre(b) : cierre(b) - cierre(a));
}

/**
 * The fields that the search box looks through.
 */
const TEXTOS = ['nombre', 'entidad', 'nit_entidad', 'referencia', 'id_proceso', 'departamento', 'ciudad', 'modalidad'] as const;

/** A tender as the console gets it: what belongs to the backend stays here. */
const sinGestion = (una: LicitacionGuardada): Omit<Licitacion, 'gestion'> => ({
  _id: una._id,
  nombre: una.nombre,
  referencia: una.referencia,
  id_proceso: una.id_proceso,
  fuente: una.fuente,
  entidad: una.entidad,
  nit_entidad: una.nit_entidad,
  departamento: una.departamento,
  ciudad: una.ciudad,
  modalidad: una.modalidad,
  tipo_contrato: una.tipo_contrato,
  duracion: una.duracion,
  descripcion: una.descripcion,
  precio_base: una.precio_base,
  fecha_cierre: una.fecha_cierre,
  url: una.url,
  no_leida: !una.leida,
  adjudicado: una.adjudicado,
  adjudicatario: una.adjudicatario,
  valor_adjudicado: una.valor_adjudicado,
  nota: una.nota,
  documentos: una.documentos,
});

/**
 * Still being worked on: once the offer is handed in, the tender no longer counts here.
 */
const enGestion = ({ seguimiento }: LicitacionGuardada): boolean =>
  seguimiento?.estado === 'en_estudio' || seguimiento?.estado === 'se_presenta';

/** The tender block of the manager's page: what closes in 15 days and isn't given up. */
export function porCerrar({ licitaciones }: Company): ResumenGerente['licitaciones'] {
  // Exactly 15 times 24 hours from now, not the end of a calendar day. A missing date would parse
  // to NaN, which fails the comparison, so undated tenders stay out.
  const hasta = Date.now() + 15 * DIA_MS;
  return {
    por_cerrar: licitaciones
      .filter((una) => !una.oculta && enGestion(una) && abierta(una) && Date.parse(una.fecha_cierre ?? '') <= hasta)
      .sort(orden)
      .map(({ fecha_cierre, entidad, nombre, seguimiento, precio_base }) => ({
        cierre: fecha_cierre,
        entidad,
        nombre,
        estado: seguimiento?.estado,
        valor: precio_base,
      })),
  };
}

/** Tenders: found, followed, prepared, and what became of them. */
export const procesosArea: Area = ({ api, company, events, timers }) => {
  const { licitaciones, carpetasLicitacion, contratosPublicos } = company;
  // Called after the write, so whoever asks again on hearing it gets the new state.
  const changed = (): void => {
    events.emit('licitaciones:changed');
  };
  // Hidden tenders don't count in the summary.
  const visibles = (): LicitacionGuardada[] => licitaciones.filter(({ oculta }) => !oculta);

  api.get('/licitaciones', 'licitaciones.read', ({ query }) => {
    const { q = '', abiertas, estado, carpeta, ocultas } = query;
    // A filter that isn't sent lets everything through, except the hidden mark: the list holds
    // either visible or hidden tenders, never both. The searched fields are joined with line
    // breaks, so the end of one and the start of the next don't run together into a word.
    const halladas = licitaciones
      .filter(
        (una) =>
          !!una.oculta === (ocultas === '1') &&
          (abiertas !== '1' || sigueAbierta(una)) &&
          (!estado || una.seguimiento?.estado === estado) &&
          (!carpeta || una.carpetas.includes(carpeta)) &&
          matchesAllWords(TEXTOS.map((campo) => una[campo] ?? '').join('\n'), q),
      )
      .sort(orden);
    // Pages count from 0. Text that isn't a number and negative numbers give page 0, and 2.7 gives
    // page 2, which is items 100 to 149.
    const pagina = Math.max(0, Math.trunc(Number(query['pagina'])) || 0);
    const items = halladas.slice(pagina * POR_PAGINA, (pagina + 1) * POR_PAGINA);
    // A row carries the bare state, while the detail route sends the whole follow-up under the
    // same name. The total counts all matches, not just this page.
    return {
      items: items.map((una): Licitacion => ({ ...sinGestion(una), gestion: una.seguimiento?.estado })),
      total: halladas.length,
      estados: ESTADOS_GESTION,
    };
  });

  api.get('/licitaciones/resumen', 'licitaciones.read', (): ResumenLicitaciones => {
    const todas = visibles();
    const anio = todayInColombia().slice(0, 4);
    // The visible tenders in one of the given states; those not followed are in none.
    const en = (...estados: EstadoGestion[]): LicitacionGuardada[] =>
      todas.filter(({ seguimiento }) => !!seguimiento && estados.includes(seguimiento.estado));
    // The success rate looks at decided tenders alone: 3 won and 1 lost give 75, however many are
    // pending. With none decided it is null, not 0.
    const [ganadas, decididas] = [en('ganada').length, en('ganada', 'perdida').length];
    // An empty modality turns into an empty array, which flatMap drops, so the filter gets no
    // blank choice.
    const modalidades = [...new Set(todas.flatMap(({ modalidad }) => modalidad || []))].sort();
    // What closes in seven days is open now and no longer open when asked with the clock seven
    // days ahead. A win counts in the year when its state was set, by Colombian time: at 03:00 UTC
    // on 1 January it is still the old year there.
    return {
      kpis: {
        abiertas: todas.filter(sigueAbierta).length,
        no_leidas: todas.filter(({ leida }) => !leida).length,
        cierran_7d: todas.filter((una) => abierta(una) && !abierta(una, Date.now() + 7 * DIA_MS)).length,
        en_gestion: todas.filter(enGestion).length,
        presentadas: en('presentada').length,
        ganadas_anio: en('ganada').filter(({ seguimiento }) => monthInColombia(Date.parse(seguimiento?.desde ?? '')).startsWith(anio))
          .length,
        tasa_exito: decididas ? Math.round((ganadas * 100) / decididas) : null,
      },
      estados: ESTADOS_GESTION,
      modalidades: modalidades.map((modalidad) => ({ modalidad })),
    };
  });

  api.post('/licitaciones', 'licitaciones.update', ({ body, user }) => {
    const nombre = text(body['nombre']);
    if (!nombre) throw refuse(422, 'Escriba el nombre de la licitación.', { code: 'name_missing' });
    const cierre = text(body['fecha_cierre']);
    // An empty date is allowed, an unreadable one isn't: it would become NaN and upset the order
    // of the list.
    if (cierre && Number.isNaN(Date.parse(cierre))) throw refuse(422, 'La fecha de cierre no es válida.', { code: 'bad_date' });
    const ahora = new Date().toISOString();
    // Starts as read, because its author knows it, and without a follow-up, so seguir must come
    // before any task or state. An empty closing date is stored as null, since the ordering falls
    // back to the publication date for null but not for empty text.
    const { _id } = licitaciones.add({
      fuente: 'manual',
      nombre,
      entidad: text(body['entidad']),
      referencia: text(body['referencia']),
      departamento: text(body['departamento']),
      ciudad: text(body['ciudad']),
      modalidad: text(body['modalidad']),
      url: text(body['url']),
      descripcion: text(body['descripcion']),
      fecha_cierre: cierre || null,
      precio_base: readOptional(body['precio_base'], 'Presupuesto'),
      publicada: ahora,
      leida: true,
      tareas: [],
      carpetas: [],
      eventos: [{ texto: 'Se creó a mano', at: ahora, por: nombreDe(user.employee) }],
      proponentes: [],
    });
    changed();
    return { id: _id };
  });
  // Whoever reads them may say so.
  api.post('/licitaciones/leer-todas', 'licitaciones.read', () => {
    // Hidden tenders are marked too. The event is sent once after the loop, not once for each
    // tender.
    for (const { _id } of licitaciones.filter(({ leida }) => !leida)) licitaciones.update(_id, { leida: true });
    changed();
  });
  api.post('/licitaciones/:id/marcar', 'licitaciones.update', ({ params, body }) => {
    // Hides and shows again: whatever isn't exactly true brings the tender back.
    licitaciones.update(params.id, { oculta: body['oculta'] === true });
    changed();
  });

  api.get('/licitaciones/carpetas', 'licitaciones.read', () => ({ items: carpetasLicitacion.all() }));
  api.post('/licitaciones/carpetas', 'licitaciones.update', ({ body }) => {
    const nombre = text(body['nombre']);
    if (!nombre) throw refuse(422, 'Escriba el nombre de la carpeta.', { code: 'name_missing' });
    // Capitals make no difference, so PUERTOS is refused when there is a folder Puertos.
    if (carpetasLicitacion.find((otra) => otra.nombre.toLowerCase() === nombre.toLowerCase())) {
      throw refuse(409, `Ya hay una carpeta «${nombre}».`, { code: 'duplicate' });
    }
    carpetasLicitacion.add({ nombre });
    changed();
  });
  api.delete('/licitaciones/carpetas/:id', 'licitaciones.update', ({ params }) => {
    carpetasLicitacion.remove(params.id);
    // The tenders stay, but lose the id of the removed folder; otherwise their lists would point
    // to a folder that no longer exists.
    for (const { _id, carpetas } of licitaciones.filter((una) => una.carpetas.includes(params.id))) {
      licitaciones.update(_id, { carpetas: carpetas.filter((carpeta) => carpeta !== params.id) });
    }
    changed();
  });

  /** Lays a change over a tender, with what its history says of it. */
  const cambiar = (una: LicitacionGuardada, cambio: Partial<LicitacionGuardada>, { employee }: SignedIn, texto?: string): void => {
    // Without a text there is no history entry, as with notes, folders and tasks.
    const evento = texto && { texto, at: new Date().toISOString(), por: nombreDe(employee) };
    // The newest entry goes first. The history is laid over the change, so a change must not bring
    // its own eventos when there is a text.
    licitaciones.update(una._id, { ...cambio, ...(evento ? { eventos: [evento, ...una.eventos] } : {}) });
    changed();
  };

  api.get('/licitaciones/:id', 'licitaciones.read', ({ params }) => {
    const una = licitaciones.need(params.id);
    // Reading writes here, but just the first time; without this check each look at a tender would
    // send an event.
    if (!una.leida) {
      licitaciones.update(una._id, { leida: true });
      changed();
    }
    const { tareas, eventos, carpetas, seguimiento } = una;
    // no_leida is set outright, so the answer doesn't depend on whether the object read above
    // shows the update.
    return {
      licitacion: { ...sinGestion(una), no_leida: false, gestion: seguimiento },
      tareas,
      eventos,
      carpetas,
      estados: ESTADOS_GESTION,
    };
  });

  // Checks the state, then the reason, then the amount, and writes only when all three hold, so a
  // refusal leaves the tender as it was.
  const cambiarEstado = (una: LicitacionGuardada, seguimiento: Seguimiento, body: Fields, user: SignedIn): void => {
    const estado = text(body['estado']);
    // Looks at own keys alone, so a word such as toString, which each object inherits, isn't taken
    // for a state.
    if (!Object.hasOwn(ESTADOS_GESTION, estado)) throw refuse(422, 'Ese estado no existe.', { code: 'bad_state' });
    const nombre = ESTADOS_GESTION[estado as EstadoGestion];
    // Null means that this state takes no reason, and it clears one left from an earlier state.
    // Empty text can therefore come only from a state that needs one, which is what the next line
    // refuses.
    const motivo = CON_MOTIVO.includes(estado) ? text(body['motivo']) : null;
    if (motivo === '') throw refuse(422, `Escriba el motivo: el estado «${nombre}» lo necesita.`, { code: 'reason_missing' });
    // The field is never filled: empty, it says nothing.
    const valor = readOptional(body['valor_oferta'], 'Valor de la oferta') ?? seguimiento.valor_oferta;
    // The date starts again with each state; the yearly count of wins relies on it.
    const cambio = { estado: estado as EstadoGestion, motivo, valor_oferta: valor, desde: new Date().toISOString() };
    // The amount is mentioned only when it has changed. Lost for Precio with an empty offer field
    // reads: Estado: Perdida · Precio.
    const detalle = [valor !== seguimiento.valor_oferta && valor ? `oferta de ${pesos(valor)}` : '', motivo].filter(Boolean);
    cambiar(una, { seguimiento: { ...seguimiento, ...cambio } }, user, [`Estado: ${nombre}`, ...detalle].join(' · '));
  };

  api.put('/licitaciones/:id', 'licitaciones.update', ({ params, body, user }) => {
    const una = licitaciones.need(params.id);
    const accion = text(body['accion']);
    if (accion === 'nota') {
      // An empty note is stored too, which is how a note gets erased.
      cambiar(una, { nota: text(body['nota']) }, user);
      return;
    }
    if (accion === 'carpeta') {
      const carpeta = carpetasLicitacion.need(text(body['carpeta_id']))._id;
      // Taken out first in both cases, so adding a folder twice still leaves it once.
      const otras = una.carpetas.filter((otra) => otra !== carpeta);
      cambiar(una, { carpetas: body['quitar'] === true ? otras : [...otras, carpeta] }, user);
      return;
    }
    const { seguimiento, tareas } = una;
    // What comes after this needs a follow-up; notes and folders are handled above because they
    // don't.
    if (!seguimiento) throw refuse(409, 'Todavía nadie le hace seguimiento.', { code: 'not_followed' });
    // A function, because just two of the actions name a task. It refuses an id that isn't on this
    // tender's checklist, where map or filter would quietly change nothing.
    const tarea = (): string => {
      const id = text(body['tarea_id']);
      if (!tareas.some(({ _id }) => _id === id)) throw notFound();
      return id;
    };
    switch (accion) {
      case 'estado': {
        cambiarEstado(una, seguimiento, body, user);
        return;
      }
      case 'datos': {
        const prioridad = text(body['prioridad']);
        if (prioridad && !Object.hasOwn(PRIORIDADES, prioridad)) throw refuse(422, 'Esa prioridad no existe.', { code: 'bad_priority' });
        // All three are written together, so a caller that sends one must send the others as well
        // or lose what they held. An empty priority is accepted.
        const datos = { responsable: text(body['responsable']), prioridad, empresa_oferente: text(body['empresa_oferente']) };
        cambiar(una, { seguimiento: { ...seguimiento, ...datos } }, user);
        return;
      }
      case 'tarea_add': {
        const titulo = text(body['titulo']);
        if (!titulo) throw refuse(422, 'Escriba la tarea.', { code: 'title_missing' });
        // A task added by hand has no due date.
        cambiar(una, { tareas: [...tareas, { _id: newId(), titulo, hecho: false }] }, user);
        return;
      }
      case 'tarea_toggle': {
        const id = tarea();
        // Turns the mark over instead of setting it, so sending the same request twice undoes it.
        cambiar(una, { tareas: tareas.map((otra) => (otra._id === id ? { ...otra, hecho: !otra.hecho } : otra)) }, user);
        return;
      }
      case 'tarea_del': {
        const id = tarea();
        cambiar(una, { tareas: tareas.filter((otra) => otra._id !== id) }, user);
        return;
      }
      default:
        throw refuse(422, 'Esa acción no existe.', { code: 'bad_action' });
    }
  });

  api.post('/licitaciones/:id/seguir', 'licitaciones.update', ({ params, user }) => {
    const una = licitaciones.need(params.id);
    // A colleague was faster: there is one checklist.
    if (una.seguimiento) return;
    // One moment serves as the start of the follow-up and as the earliest due date.
    const desde = new Date().toISOString();
    const seguimiento: Seguimiento = { estado: 'en_estudio', prioridad: 'media', responsable: nombreDe(user.employee), desde };
    // Found late, its first steps are due at once.
    const tareas = tareasPara(una.fecha_cierre, newId).map((tarea) => ({
      ...tarea,
      vence: tarea.vence && tarea.vence < desde ? desde : tarea.vence,
    }));
    cambiar(una, { seguimiento, tareas }, user, 'Se inició el seguimiento');
  });

  api.post('/licitaciones/:id/actualizar', 'licitaciones.update', ({ params, user }) => {
    const una = licitaciones.need(params.id);
    if (una.fuente !== 'secop2') throw refuse(422, 'Esta licitación se creó a mano: no está en SECOP II.', { code: 'manual' });
    const documentos = una.documentos ?? [];
    // The names not yet handed out, judged by how many documents there already are.
    const nombres = ['Pliego de condiciones', 'Anexo técnico', 'Matriz de riesgos', 'Adenda 1'].slice(documentos.length);
    // The first call adds three documents, the second adds Adenda 1 as number 4, and from the
    // third on there is nothing new. The numbering goes on from the existing count, so ids don't
    // repeat.
    const nuevos = nombres.slice(0, documentos.length ? 1 : 3).map((nombre, index) => ({
      id_documento: `${una.id_proceso ?? una._id}-${documentos.length + index + 1}`,
      nombre: `${nombre}.pdf`,
      fecha_carga: new Date().toISOString(),
      url: `${una.url ?? ''}/documentos/${documentos.length + index + 1}`,
    }));
    const texto = nuevos.length
      ? `SECOP II: ${nuevos.length === 1 ? '1 documento nuevo' : `${nuevos.length} documentos nuevos`}`
      : undefined;
    // With nothing new the text is undefined, so the history stays as it is, though the change
    // event is still sent.
    cambiar(una, { documentos: [...documentos, ...nuevos] }, user, texto);
    return { encontrado: true, cambio: nuevos.length > 0, documentos_nuevos: nuevos.length };
  });

  // Asking the platform takes a moment.
  api.get('/licitaciones/:id/proponentes', 'licitaciones.read', async ({ params }): Promise<Proponentes> => {
    // Looked up before the wait, so an unknown id doesn't have to sit through it.
    const una = licitaciones.need(params.id);
    await new Promise<void>((resolve) => {
      timers.after(0.3, resolve);
    });
    // While a tender is open, or has no closing date, its bidders are reported as pending and not
    // listed.
    if (sigueAbierta(una)) return { pendiente: true, items: [] };
    const propios = nitsPropios(company);
    // Up to 2 bidders is baja, 3 to 5 is media, from 6 on it is alta.
    const cuantos = una.proponentes.length;
    // Contracts are counted without the window of months used on the market pages, and the
    // participations include this very tender, so they are at least 1.
    return {
      competencia: cuantos > 5 ? 'alta' : cuantos > 2 ? 'media' : 'baja',
      items: una.proponentes.map((nit) => ({
        proveedor: PROVEEDORES[nit],
        nit,
        gano: nit === una.ganador,
        propio: propios.includes(nit),
        contratos: contratosPublicos.filter(({ nit_proveedor }) => nit_proveedor === nit).length,
        participaciones: licitaciones.filter(({ proponentes }) => proponentes.includes(nit)).length,
      })),
    };
  });
};
