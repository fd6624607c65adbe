/*
 * Serves the list of prospects to call and records how each call went. The list is narrowed in
 * steps: active bases, what the user may see, the chosen view, then the search; the counters about
 * prospects are taken before the last two. Recording a call updates the prospect and adds an entry
 * to the call log, which feeds the counters about calls. An interested prospect becomes
 * "convertido" at once and opens an opportunity that carries its data.
 */
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import { matchesAllWords } from '@core/lists/word-filter';
import type { Prospecto } from '@pages/comercial/prospecto';
import { nombreDe } from '../../company/comercial';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { notFound, refuse } from '../../core/refusal';
import { readDay, text } from '../../core/typed';
import { isOneOf } from './catalogos';
import { esDelMes } from './cuentas';
import { abrirOportunidad, responsableDe } from './oportunidades';

/**
 * These are states that a prospect can be in; the outcomes a caller may choose are the shorter
 * list below.
 */
const ESTADOS = {
  pendiente: 'Por llamar',
  no_contesta: 'No contesta',
  volver: 'Volver a llamar',
  interesado: 'Interesado',
  convertido: 'Oportunidad creada',
  no_interesado: 'No interesado',
  errado: 'Datos errados',
  duplicado: 'Repetido',
} as const;

/**
 * "interesado" can be chosen as an outcome but is stored as "convertido", because the opportunity
 * is opened in the same request.
 */
const RESULTADOS = {
  interesado: 'Interesado',
  volver: 'Volver a llamar',
  no_contesta: 'No contesta',
  no_interesado: 'No interesado',
  errado: 'Datos errados',
} as const;

const POR_PAGINA = 50;

/**
 * Compared by the calendar day in Colombia, not in UTC: a call logged at 02:00 UTC belongs to the
 * evening before there.
 */
const esDeHoy = (instant: string | null | undefined): boolean => !!instant && todayInColombia(Date.parse(instant)) === todayInColombia();

/** Who can be called now: not those who were called in vain today, nor those who asked for another day. */
const paraHoy = ({ estado, volver, ultima_llamada }: Prospecto): boolean =>
  estado === 'pendiente' ||
  (estado === 'no_contesta' && !esDeHoy(ultima_llamada)) ||
  (estado === 'volver' && (!volver || volver <= todayInColombia()));

/**
 * Views that are more than one state by name. A value not listed here is compared with the state
 * itself.
 */
const VISTAS: Readonly<Record<string, (prospecto: Prospecto) => boolean>> = {
  trabajar: paraHoy,
  programadas: ({ estado }) => estado === 'volver',
};

/** The list that the salespeople call. */
export const prospectosArea: Area = (demo) => {
  const { api, auth, company, events } = demo;
  const { basesProspectos, prospectos, llamadasProspectos } = company;

  const veTodo = (user: SignedIn): boolean => auth.allows(user, 'comercial.bases');
  /** Salespeople find their own, and what nobody has yet. */
  const visible =
    (user: SignedIn) =>
    ({ asignado_id }: Prospecto): boolean =>
      veTodo(user) || !asignado_id || asignado_id === user.employee._id;

  api.get('/comercial/prospectos', 'comercial.read', ({ query, user }) => {
    const { estado = 'trabajar', q = '', base_id, mias } = query;
    // Serves twice: its keys leave out prospects of inactive bases, and its values give each row
    // the name of its base.
    const bases = new Map(basesProspectos.filter(({ activa }) => activa).map(({ _id, nombre }) => [_id, nombre]));
    // The counters use this set, so they don't move when the user searches or changes the view.
    const suyos = prospectos.filter(
      (one) => bases.has(one.base_id) && visible(user)(one) && (mias !== 'true' || one.asignado_id === user.employee._id),
    );
    const vista = VISTAS[estado] ?? ((one: Prospecto) => one.estado === estado);
    // Numbers are searched as written and as bare digits. Rows without a promised day sort as "9",
    // after the dated ones, and among equals those with fewer attempts come first.
    const found = suyos
      .filter((one) => vista(one) && (!base_id || one.base_id === base_id))
      .filter(
        ({ empresa, contacto, nit, telefono, telefono2 }) =>
          !q ||
          matchesAllWords(
            [empresa, contacto, ...[nit, telefono, telefono2].flatMap((one) => [one, one?.replace(/\D/g, '')])].join('\n'),
            q,
          ),
      )
      // Who was promised a call comes first.
      .sort((a, b) => (a.volver ?? '9').localeCompare(b.volver ?? '9') || a.intentos - b.intentos);
    // Pages count from 0. A missing or unreadable number gives 0, as does a negative one, and
    // "2.7" gives 2.
    const pagina = Math.max(0, Math.floor(Number(query['pagina'])) || 0);
    // Calls of the whole team are counted only for those who see everything and didn't ask for
    // their own.
    const llamadas = llamadasProspectos.filter(({ por }) => (mias !== 'true' && veTodo(user) ? true : por === user.employee._id));
    // Page 1 holds the rows at positions 50 to 99, while the total counts every match.
    return {
      items: found.slice(pagina * POR_PAGINA, (pagina + 1) * POR_PAGINA).map((one) => ({ ...one, base: bases.get(one.base_id) })),
      total: found.length,
      kpis: {
        por_llamar: suyos.filter((one) => one.estado === 'pendiente').length,
        volver_hoy: suyos.filter((one) => one.estado === 'volver' && paraHoy(one)).length,
        no_contesta: suyos.filter((one) => one.estado === 'no_contesta').length,
        llamadas_hoy: llamadas.filter(({ fecha }) => esDeHoy(fecha)).length,
        interesados_mes: llamadas.filter(({ interesado, fecha }) => interesado && esDelMes(fecha, monthInColombia())).length,
      },
      estados: ESTADOS,
      resultados: RESULTADOS,
      ver_todo: veTodo(user),
    };
  });

  api.post('/comercial/prospectos/:id/llamada', 'comercial.update', ({ params, body, user }) => {
    const prospecto = prospectos.need(params.id);
    // Answered as not found, so the reply doesn't tell that a colleague has this prospect.
    if (!visible(user)(prospecto)) throw notFound();
    if (prospecto.estado === 'convertido') throw refuse(409, 'De este prospecto ya se creó una oportunidad.', { code: 'converted' });
    if (prospecto.estado === 'duplicado')
      throw refuse(409, 'Este prospecto está repetido: llame al de la otra base.', { code: 'repeated' });
    const { resultado } = body;
    const nota = text(body['nota']);
    if (!isOneOf(RESULTADOS, resultado)) throw refuse(422, 'Escoja cómo fue la llamada.', { code: 'result_missing' });
    // The day that was typed for another result came along, and doesn't count.
    const volver = resultado === 'volver' ? readDay(body['volver_fecha'], '¿Cuándo volver a llamar?') : null;
    if (resultado === 'volver' && !volver) throw refuse(422, 'Escriba qué día volver a llamar.', { code: 'day_missing' });
    // Today is still accepted; only earlier days are refused. Like the other checks, this stands
    // before the first write, so a refused call isn't counted as an attempt.
    if (volver && volver < todayInColombia()) throw refuse(422, 'El día para volver a llamar ya pasó.', { code: 'day_past' });
    if ((resultado === 'no_interesado' || resultado === 'errado') && !nota) {
      throw refuse(422, 'Escriba una nota: dice por qué no se vuelve a llamar.', { code: 'note_missing' });
    }

    // One instant for both records, so the prospect's last call and its entry in the log agree.
    const ahora = new Date().toISOString();
    const interesado = resultado === 'interesado';
    const palabras = RESULTADOS[resultado as keyof typeof RESULTADOS];
    // A prospect that nobody had goes to whoever calls first; an assigned one keeps its owner. A
    // result other than "volver" clears the promised day.
    prospectos.update(params.id, {
      estado: interesado ? 'convertido' : (resultado as Prospecto['estado']),
      volver,
      intentos: prospecto.intentos + 1,
      ultima_llamada: ahora,
      resultado: nota ? `${palabras}: ${nota}` : palabras,
      asignado_id: prospecto.asignado_id ?? user.employee._id,
      asignado_nombre: prospecto.asignado_nombre ?? nombreDe(user.employee),
    });
    llamadasProspectos.add({ prospecto_id: params.id, por: user.employee._id, fecha: ahora, interesado });
    // Only this branch emits the event, because opening an opportunity emits it already.
    if (!interesado) {
      events.emit('comercial:changed');
      return { ok: true };
    }
    // Taken from the record as it was read before the update; the fields copied here are not among
    // those the call changes.
    const { empresa, nit, sector, ciudad, direccion, contacto, cargo, telefono, correo, base_id } = prospecto;
    const base = basesProspectos.get(base_id);
    // A job title alone makes no contact: it takes a name, a phone or a mail address. The caller
    // becomes responsible for the opportunity, even if the prospect was assigned to somebody else.
    return {
      oportunidad_id: abrirOportunidad(demo, {
        empresa,
        nit,
        sector,
        ciudad,
        direccion,
        necesidad: nota,
        prospecto_id: params.id,
        etapa: 'contactada',
        contactos: contacto || telefono || correo ? [{ nombre: contacto, cargo, telefono, correo }] : [],
        canal: base?.canal,
        fuente: base ? `Base: ${base.nombre}` : null,
        ...responsableDe(user),
      }),
    };
  });
};
