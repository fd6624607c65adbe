/*
 * Keeps an alert on its path from abierta through atendiendo to cerrada and announces each change
 * as an event. raiseAlert stores a new alert and rings the consoles; alertActions returns the
 * later steps, and each of those passes through needOpen first, so nothing more can happen to a
 * closed alert. The collection holds ids, and embed puts in the people and places only in what is
 * answered or emitted.
 */
import { idOf } from '@core/names/references';
import type { AlertaSos, PosicionSos, SosMensaje } from '@pages/sos/alerta-sos';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { embed, only, References } from '../../core/records';
import { refuse } from '../../core/refusal';

type Raised = Partial<Omit<AlertaSos, '_id' | 'estado' | 'mensajes'>>;

/** As much of the people and places of an alert as the panel shows, because everybody runs the panel. */
export function referencesOf({ company }: Pick<Demo, 'company'>): References {
  // These lists decide what leaves the server about a person: a field added here reaches whoever
  // may read an alert.
  const persona = only(company.empleados, ['nombres', 'apellidos', 'cedula']);
  return {
    origen_employee_id: only(company.empleados, ['nombres', 'apellidos', 'cedula', 'cargo_id', 'cargo_texto', 'telefono', 'celular']),
    'origen_employee_id.cargo_id': only(company.cargos, ['nombre']),
    un_id: only(company.unidades, ['nombre', 'direccion', 'telefono', 'administrador_externo', 'cuadrante_policia']),
    company_id: company.empresasDomus,
    atendida_por_employee_id: persona,
    cerrada_por_employee_id: persona,
  };
}

/** Somebody needs help: the alert is stored, and every console rings. Other areas raise theirs with this, too. */
export function raiseAlert(demo: Demo, raised: Raised): AlertaSos {
  const { company, events } = demo;
  const fecha = new Date().toISOString();
  // A ts that comes with the position wins over fecha, because the spread is last. Without a
  // position gps stays empty and the history below starts empty too.
  const gps = raised.gps && { ts: fecha, ...raised.gps };
  // What stands before the spread is a default the caller may replace; what stands after it is
  // fixed, so an alert starts abierta and without messages whatever is passed in.
  const alerta = company.alertas.add({
    fecha,
    canal_origen: 'velaris',
    ...raised,
    estado: 'abierta',
    gps,
    gps_historico: gps ? [gps] : [],
    fotos: raised.fotos ?? [],
    mensajes: [],
  });
  const item = embed(alerta, referencesOf(demo));
  events.emit('sos:new', item);
  return item;
}

/** What happens to an alert, from the console or from the sender's phone; each tells every console. */
export function alertActions(demo: Demo) {
  const { company, events } = demo;
  const { alertas, empleados } = company;
  const persona = only(empleados, ['nombres', 'apellidos', 'cedula']);

  // Each action calls this before it writes. A closed alert ends in a 409, so the update and the
  // event after it don't run.
  const needOpen = (id: string): AlertaSos => {
    const alerta = alertas.need(id);
    if (alerta.estado === 'cerrada') throw refuse(409, 'Esta alerta ya está cerrada.', { code: 'sos_cerrada' });
    return alerta;
  };
  // Attending goes out as sos:closed as well; accion is what tells atendida, cerrada and cancelada
  // apart, so a listener can't go by the event's name alone.
  const told = (alerta: AlertaSos, accion: string, who: string | null | undefined): { item: AlertaSos } => {
    const por = who ? persona.get(who) : undefined;
    events.emit('sos:closed', { sos_id: alerta._id, accion, por, closed_by_self: !!alerta.closed_by_self });
    return { item: embed(alerta, referencesOf(demo)) };
  };

  return {
    attend: (id: string, user: SignedIn, notas: string) => {
      const { atendida_por_employee_id: by, estado } = needOpen(id);
      // A second attend is refused even for the same person. If the first one's record isn't
      // found, the defaults give "Ya la atiende otra persona."; the trim removes the blank left by
      // the empty surname before the full stop is added.
      if (estado === 'atendiendo') {
        const { nombres = 'otra persona', apellidos = '' } = empleados.get(idOf(by) ?? '') ?? {};
        throw refuse(409, `Ya la atiende ${nombres} ${apellidos}`.trim() + '.', { code: 'sos_atendida' });
      }
      const change = { atendida_por_employee_id: user.employee._id, fecha_atencion: new Date().toISOString(), notas_atencion: notas };
      return told(alertas.update(id, { estado: 'atendiendo', ...change }), 'atendida', user.employee._id);
    },

    /** By an operator, or taken back by the sender. */
    close: (id: string, who: string | null | undefined, notas: string, closed_by_self = false) => {
      needOpen(id);
      const fecha_cierre = new Date().toISOString();
      const closed = alertas.update(id, { estado: 'cerrada', cerrada_por_employee_id: who, fecha_cierre, notas, closed_by_self });
      return told(closed, closed_by_self ? 'cancelada' : 'cerrada', who);
    },

    write: (id: string, message: Pick<SosMensaje, 'tipo'> & Partial<SosMensaje>) => {
      const alerta = needOpen(id);
      // Spread last, so an _id or fecha in the message would replace the new ones.
      const mensaje: SosMensaje = { _id: newId(), fecha: new Date().toISOString(), ...message };
      alertas.update(id, { mensajes: [...(alerta.mensajes ?? []), mensaje] });
      events.emit('sos:message', { sos_id: id, mensaje });
      return { item: mensaje };
    },

    move: (id: string, to: PosicionSos) => {
      const alerta = needOpen(id);
      // The same point becomes the current position and the last of the history, so the two agree
      // after each move.
      const gps = { ts: new Date().toISOString(), ...to };
      alertas.update(id, { gps, gps_historico: [...(alerta.gps_historico ?? []), gps] });
      events.emit('sos:gps', { sos_id: id, gps });
      return { gps };
    },
  };
}
