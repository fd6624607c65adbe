/*
 * Serves the meetings: a list by period, creating, changing and deleting them, and a preview of
 * who would be invited. Meetings are stored with identifiers, and `item` turns these into names,
 * colours and people for each answer. Creating and changing merge the body into a record first and
 * then let `comprobar` judge the result, so the rules apply to the meeting as it will be stored
 * and not just to the fields sent.
 */
import { idOf } from '@core/names/references';
import type { Convocado, Reunion, ReunionBody } from '@pages/reuniones/reunion';
import { convocadosDe, ReunionGuardada } from '../../company/reuniones';
import type { Area } from '../../core/area';
import { Fields, merge } from '../../core/records';
import { refuse } from '../../core/refusal';

const invalid = (text: string): Error => refuse(422, text, { code: 'validation_error' });

export const area: Area = ({ api, company }) => {
  const { cargos, centrosCosto, empleados, reuniones, tiposEvento } = company;

  const convocados = (reunion: Partial<ReunionBody>): Convocado[] =>
    convocadosDe(reunion, company).map(({ _id, nombres, apellidos, cedula, foto_url, ...empleado }) => {
      const cargo_id = idOf(empleado.cargo_id);
      // The position's current name wins; the employee's own text serves when the position is not
      // found.
      const cargo = cargos.get(cargo_id ?? '')?.nombre ?? empleado.cargo_texto;
      return { employee_id: _id, nombres, apellidos, cedula, foto_url, cargo_id, cargo };
    });
  // The author's identifier is taken out and replaced by the names, or by nothing if the author is
  // not found. For the type, the stored name and colour serve when it no longer exists.
  const item = ({ created_by, ...reunion }: ReunionGuardada): Reunion => {
    const tipo = tiposEvento.get(reunion.tipo_id ?? '');
    const author = empleados.get(created_by ?? '');
    return {
      ...reunion,
      tipo_nombre: tipo?.nombre ?? reunion.tipo_nombre,
      tipo_color: tipo?.color ?? reunion.tipo_color,
      centro_costo_label: centrosCosto.get(reunion.centro_costo_id ?? '')?.label,
      created_by: author && { nombres: author.nombres, apellidos: author.apellidos },
      convocados: convocados(reunion),
    };
  };
  const comprobar = (reunion: ReunionGuardada): ReunionGuardada => {
    const { titulo, tipo_id, fecha_inicio, fecha_fin, alcance, centro_costo_id, link_reunion } = reunion;
    if (!titulo || !tiposEvento.get(tipo_id ?? '')) throw invalid('Faltan el título o el tipo de evento.');
    if (Number.isNaN(Date.parse(fecha_inicio))) throw invalid('Falta la fecha de inicio.');
    // Written as a negation so that an unreadable end is refused as well: comparing with NaN gives
    // false. An end equal to the start, such as 10:00 to 10:00, is refused too.
    if (fecha_fin && !(Date.parse(fecha_fin) > Date.parse(fecha_inicio))) throw invalid('La reunión termina antes de empezar.');
    if (alcance !== 'empresa' && !centrosCosto.get(centro_costo_id ?? '')) throw invalid('Falta el centro de costo.');
    if (link_reunion && !/^https?:\/\//i.test(link_reunion)) throw invalid('El enlace no es una dirección web.');
    // Resolves the people exactly as the preview does, so a meeting whose preview is empty cannot
    // be saved.
    if (!convocadosDe(reunion, company).length) throw invalid('La reunión no convoca a nadie.');
    return reunion;
  };

  api.get('/reuniones', 'reuniones.read', ({ query }) => {
    // A missing or unreadable limit gives NaN and leaves that side open. The start counts and the
    // end does not, so adjoining periods never list a meeting twice.
    const [from, to] = [Date.parse(query['from'] ?? '') || -Infinity, Date.parse(query['to'] ?? '') || Infinity];
    const found = reuniones.filter(({ fecha_inicio }) => Date.parse(fecha_inicio) >= from && Date.parse(fecha_inicio) < to);
    const items = found.sort((a, b) => a.fecha_inicio.localeCompare(b.fecha_inicio)).map(item);
    return { items, total: items.length };
  });
  api.post('/reuniones/resolver-convocados', ['reuniones.create', 'reuniones.update'], ({ body }) => ({
    convocados: convocados(body),
  }));

  const fixed = ['created_by'];
  api.post('/reuniones', 'reuniones.create', ({ body, user }) => {
    const fresh: Fields = { estado: 'programada', created_by: user.employee._id };
    // The state is fixed here but not when changing: a new meeting starts as programada whatever
    // the body says, while the author can be set by neither route.
    const sent = merge(fresh as unknown as ReunionGuardada, body, { fixed: [...fixed, 'estado'] });
    return { item: item(reuniones.add(comprobar(sent))) };
  });
  api.put('/reuniones/:id', 'reuniones.update', ({ params, body }) => {
    const stored = reuniones.need(params.id);
    const next = merge(stored, body, { fixed });
    // A state alone changes nothing else, so nothing else is judged.
    const onlyState = Object.keys(body).every((field) => field === 'estado');
    return { item: item(reuniones.update(params.id, onlyState ? next : comprobar(next))) };
  });
  api.delete('/reuniones/:id', 'reuniones.delete', ({ params }) => {
    reuniones.remove(params.id);
  });
};
