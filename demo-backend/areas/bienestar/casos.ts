/*
 * Keeps the cases of people who asked to talk or whom the office follows up, from opening to
 * closing. A case carries its own list of contacts, and one without a done date is still pending;
 * due dates, lateness and attempts are worked out from that list whenever a case is read. Routes
 * reach a case through the cost centre check, and changes also require it to be open. Each change
 * is stored first and then announced, so that whoever reloads on the event finds the new state.
 */
import { instantInColombia } from '@core/days/colombia';
import { capitalizePersonName } from '@core/names/capitalize';
import { labelOf } from '@core/names/references';
import type { CasoBienestar, Cierres, ContactoBienestar, FilaCaso } from '@pages/bienestar/caso-bienestar';
import { CasoGuardado, CONFIG_BIENESTAR } from '../../company/bienestar';
import { hoursFrom } from '../../company/days';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { seesCentre } from '../../core/scope';

const ORIGENES = { trabajador: 'Pidió hablar', evento: 'Seguimiento de Talento Humano' } as const;
const TEMAS: Readonly<Record<string, string>> = {
  familia: 'Familia',
  sueno: 'Sueño y descanso',
  trabajo: 'Algo del trabajo',
  economico: 'Situación económica',
  animo: 'Cómo me siento',
  evento: 'Evento en el puesto',
};
const CONTACTOS: Readonly<Record<string, string>> = { llamada: 'llamada', mensaje: 'mensaje de texto', presencial: 'hablar en persona' };
const CIERRES: Cierres = {
  resuelto: 'Se resolvió',
  remitido: 'Se remitió a EPS o ARL',
  no_acepta: 'No quiso acompañamiento',
  sin_contacto: 'No fue posible contactarla',
  cancelado: 'La persona canceló la solicitud',
};

/**
 * 365 days, without regard to leap years.
 */
const YEAR_MS = 365 * 86_400_000;
const nameOf = ({ employee }: SignedIn): string => capitalizePersonName(`${employee.nombres} ${employee.apellidos}`);
const isPending = ({ hecho_at }: ContactoBienestar): boolean => !hecho_at;
/**
 * Without a due date the parse gives NaN, which is less than nothing, so such a contact is never
 * late.
 */
const isLate = (contacto: ContactoBienestar): boolean => isPending(contacto) && Date.parse(contacto.para ?? '') < Date.now();
/**
 * ISO instants in the same form sort as text in order of time. One without a due date comes first.
 */
const byDue = (a: ContactoBienestar, b: ContactoBienestar): number => (a.para ?? '').localeCompare(b.para ?? '');
const pendiente = (tipo: string, para: string): ContactoBienestar => ({ _id: newId(), tipo, para });

/** People who asked to talk, or whom the office accompanies. Only who attends their cost centre reads of them. */
export function casosRoutes(demo: Demo): void {
  const { api, auth, company, control, events, outbox } = demo;
  const { cargos, casosBienestar: casos, empleados } = company;
  // Read anew at each use, so changed settings count from the next request on.
  const config = () => company.configBienestar.need(CONFIG_BIENESTAR);

  const visible = (user: SignedIn): CasoGuardado[] =>
    casos.filter(({ employee_id }) => seesCentre(user, empleados.get(employee_id)?.centro_costo_ciudad));
  // A case outside the user's centres is answered as not found, which doesn't give away that it
  // exists.
  const need = (id: string, user: SignedIn): CasoGuardado => {
    const caso = casos.need(id);
    if (!seesCentre(user, empleados.get(caso.employee_id)?.centro_costo_ciudad)) throw notFound();
    return caso;
  };
  /** For a change: what was closed stays as it is. */
  const needOpen = (id: string, user: SignedIn): CasoGuardado => {
    const caso = need(id, user);
    if (caso.estado === 'cerrado') throw refuse(409, 'El caso ya está cerrado. Si la persona vuelve a necesitarlo, abra uno nuevo.');
    return caso;
  };
  // Sends the id alone and nothing about the person; details are read through the routes, which
  // check the permission.
  const tell = (_id: string): void => {
    events.emit('bienestar:changed', { _id });
  };

  // The part that the list and the single case have in common. Codes become names here, and a
  // missing employee leaves the name empty instead of failing.
  const shared = (caso: CasoGuardado) => {
    const empleado = empleados.get(caso.employee_id);
    return {
      _id: caso._id,
      empleado: capitalizePersonName(`${empleado?.nombres ?? ''} ${empleado?.apellidos ?? ''}`),
      cargo: capitalizePersonName(labelOf(cargos.get(textOf(empleado?.cargo_id)), empleado?.cargo_texto ?? '')),
      origen_nombre: ORIGENES[caso.origen],
      tema_nombre: TEMAS[caso.tema],
      contacto_nombre: CONTACTOS[caso.contacto ?? ''],
      created_at: caso.created_at,
      estado: caso.estado,
      cierre_nombre: CIERRES[caso.cierre ?? ''],
      cerrado_at: caso.cerrado_at,
    };
  };
  const row = (caso: CasoGuardado): FilaCaso => {
    // The filter makes a new array, so sorting it leaves the stored contacts in their order. If
    // the earliest pending one isn't late, no later one is, so looking at this one is enough.
    const next = caso.seguimientos.filter(isPending).sort(byDue)[0];
    return {
      ...shared(caso),
      origen: caso.origen,
      primer_contacto_at: caso.seguimientos.find(({ resultado }) => resultado === 'contactado')?.hecho_at,
      proximo: next?.para,
      proximo_tipo: next?.tipo,
      vencido: !!next && isLate(next),
      intentos: caso.seguimientos.filter(({ resultado }) => resultado === 'contactado' || resultado === 'no_contesto').length,
    };
  };
  // Adds to the shared part what only the single case shows, such as the telephone, the message
  // and every contact with its lateness.
  const whole = (caso: CasoGuardado): CasoBienestar => {
    const { cedula, celular, telefono } = empleados.get(caso.employee_id) ?? {};
    const { horario, mensaje, creado_por, cerrado_por, cierre_nota } = caso;
    return {
      ...shared(caso),
      cedula,
      telefono: celular || telefono,
      horario,
      mensaje,
      creado_por,
      cerrado_por,
      cierre_nota,
      seguimientos: caso.seguimientos.toSorted(byDue).map((contacto) => ({ ...contacto, vencido: isLate(contacto) })),
    };
  };

  api.get('/bienestar/resumen', 'bienestar.read', ({ user }) => {
    const abiertos = visible(user).filter(({ estado }) => estado === 'abierto');
    // Counts contacts, not cases: one case with a first contact and two follow-ups pending adds 3.
    const pendientes = abiertos.flatMap(({ seguimientos }) => seguimientos.filter(isPending));
    return { abiertos: abiertos.length, pendientes: pendientes.length, vencidos: pendientes.filter(isLate).length };
  });

  api.get('/bienestar/casos', 'bienestar.atender', ({ query, user }) => {
    const cerrados = query['estado'] === 'cerrados';
    // Closed cases are listed for a year. One without a readable closing date compares as NaN and
    // drops out.
    const wanted = visible(user).filter(({ estado, cerrado_at }) =>
      cerrados ? estado === 'cerrado' && Date.parse(cerrado_at ?? '') > Date.now() - YEAR_MS : estado === 'abierto',
    );
    // What is due first comes first; of the closed ones the latest.
    const items = wanted
      .map(row)
      .sort((a, b) =>
        cerrados ? (b.cerrado_at ?? '').localeCompare(a.cerrado_at ?? '') : (a.proximo ?? '9999').localeCompare(b.proximo ?? '9999'),
      );
    return { items, cierres: CIERRES };
  });

  api.get('/bienestar/casos/:id', 'bienestar.atender', ({ params, user }) => ({ caso: whole(need(params.id, user)), cierres: CIERRES }));

  api.post('/bienestar/casos', 'bienestar.atender', ({ body, user }) => {
    const empleado = empleados.get(textOf(body['employee_id']));
    // An unknown employee and one of another centre get the same answer.
    if (!empleado || !seesCentre(user, empleado.centro_costo_ciudad)) throw notFound();
    const motivo = textOf(body['motivo']).trim();
    if (!motivo) throw refuse(422, 'Escriba por qué se abre el seguimiento.');
    // "7, 30" gives 7 and 30, as Number ignores the space. Empty settings give 0, which the filter
    // drops together with anything that is no number.
    const days = body['seguimientos'] === true ? (config().seguimientos ?? '').split(',').map(Number).filter(Boolean) : [];
    const now = new Date();
    // With 48 hours and the days 7 and 30, three contacts are planned at once, due after 2, 7 and
    // 30 days. All count from the opening, not from one another.
    const caso = casos.add({
      employee_id: empleado._id,
      origen: 'evento',
      tema: 'evento',
      mensaje: motivo,
      creado_por: nameOf(user),
      estado: 'abierto',
      created_at: now.toISOString(),
      seguimientos: [
        pendiente('primer_contacto', hoursFrom(now, config().plazo_evento ?? 48)),
        ...days.map((day) => pendiente('seguimiento', hoursFrom(now, day * 24))),
      ],
    });
    tell(caso._id);
    return { id: caso._id };
  });

  api.post('/bienestar/casos/:id/contacto', 'bienestar.atender', ({ params, body, user }) => {
    const caso = needOpen(params.id, user);
    const [resultado, proximo] = [textOf(body['resultado']), textOf(body['proximo'])];
    if (!['contactado', 'no_contesto'].includes(resultado)) throw refuse(422, 'Indique si habló con la persona.');
    const now = new Date();
    // There is time until the day ends: who writes in the evening may still call today.
    const chosen = proximo ? instantInColombia(`${proximo}T23:59:59`) : null;
    // Written as a negation so that a day which yields no valid instant is refused like a past
    // one.
    if (proximo && !(chosen && chosen > now)) throw refuse(422, 'El próximo contacto no puede ser en el pasado.');
    // A call settles the earliest pending contact. If none is planned, one is made up that is due
    // now, so that the call is recorded all the same.
    const settled = caso.seguimientos.filter(isPending).sort(byDue)[0] ?? pendiente('seguimiento', now.toISOString());
    const done: ContactoBienestar = {
      ...settled,
      hecho_at: now.toISOString(),
      hecho_por: nameOf(user),
      resultado,
      nota: textOf(body['nota']).trim(),
    };
    // Takes the settled contact out before its done version goes in; otherwise it would stand
    // there twice, once still pending.
    const others = caso.seguimientos.filter(({ _id }) => _id !== settled._id);
    // Whoever didn't answer is called again the next day, unless another day was chosen.
    const next = chosen ? chosen.toISOString() : resultado === 'no_contesto' ? hoursFrom(now, 24) : null;
    // Unanswered, a first contact remains a first contact: tried at 10:00, it is due again at
    // 10:00 the next day. Once the person was reached, what follows is a follow-up.
    const kind = resultado === 'no_contesto' ? settled.tipo : 'seguimiento';
    // After a successful call without a chosen day nothing is added, but contacts planned earlier
    // remain.
    casos.update(caso._id, { seguimientos: [...others, done, ...(next ? [pendiente(kind, next)] : [])] });
    tell(caso._id);
    return { ok: true };
  });

  api.post('/bienestar/casos/:id/cerrar', 'bienestar.atender', ({ params, body, user }) => {
    const caso = needOpen(params.id, user);
    const cierre = textOf(body['cierre']);
    // Looks at own keys only, so an inherited name such as "toString" is no way to close. The one
    // that says the person cancelled is listed for display but can't be chosen by the office.
    if (!Object.hasOwn(CIERRES, cierre) || cierre === 'cancelado') throw refuse(422, 'Escoja cómo se cierra el caso.');
    const [cerrado_at, cerrado_por] = [new Date().toISOString(), nameOf(user)];
    // Pending contacts are settled in the same update and with the same instant as the closing.
    // Their result is neither reached nor unanswered, so they don't raise the number of attempts.
    casos.update(caso._id, {
      estado: 'cerrado',
      cierre,
      cierre_nota: textOf(body['nota']).trim(),
      cerrado_at,
      cerrado_por,
      seguimientos: caso.seguimientos.map((contacto) =>
        isPending(contacto) ? { ...contacto, hecho_at: cerrado_at, hecho_por: cerrado_por, resultado: 'no_aplica' } : contacto,
      ),
    });
    tell(caso._id);
    return { ok: true };
  });

  /** A worker asks in the portal to be called, and who attends there learns it. */
  control.action('pedir-hablar', ({ cedula, mensaje }) => {
    const empleado = empleados.find((one) => one.cedula === textOf(cedula));
    if (!empleado) throw notFound();
    // Both switches have to be on: the programme as a whole and the asking to talk.
    if (!config().activo || !config().hablar) throw refuse(409, 'El programa de bienestar no recibe solicitudes.');
    const now = new Date();
    // No author is stored, as the worker opened it. The subject and the way of contact are fixed
    // here, not asked for.
    const caso = casos.add({
      employee_id: empleado._id,
      origen: 'trabajador',
      tema: 'animo',
      contacto: 'llamada',
      mensaje: textOf(mensaje),
      estado: 'abierto',
      created_at: now.toISOString(),
      seguimientos: [pendiente('primer_contacto', hoursFrom(now, config().plazo_hablar ?? 24))],
    });
    for (const { _id, cedula: to } of empleados.filter(({ accesos_apps }) => !!accesos_apps?.master)) {
      // Permission and centre are checked here as for a request, so the push goes to those who
      // could open the case.
      const user = auth.signedIn(_id, '');
      if (user && auth.allows(user, 'bienestar.atender') && seesCentre(user, empleado.centro_costo_ciudad)) {
        // Neither the name nor the message of the worker is in the push.
        outbox.send({ channel: 'push', to, text: 'Alguien de su centro de costo pidió hablar.', link: demo.link('/bienestar') });
      }
    }
    tell(caso._id);
    return { id: caso._id };
  });
}
