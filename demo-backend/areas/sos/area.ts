/*
 * Connects the alert actions to the consoles' routes and to control actions that play the sender's
 * phone. Console requests need a permission to change anything and carry the signed-in employee;
 * the phone actions find their alert through meant and act as its sender. Both end in the same
 * actions, so a closed alert refuses both alike. A timer keeps the senders of unclosed alerts
 * moving.
 */
import { ubicacionDe } from '@company/unidad-negocio';
import { idOf } from '@core/names/references';
import type { AlertaSos } from '@pages/sos/alerta-sos';
import type { Area } from '../../core/area';
import { answerList, embed, Fields, since, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { alertActions, raiseAlert, referencesOf } from './alertas';

/**
 * The refusal in reason spells this number out in its text, so the two have to change together.
 */
const SHORTEST_REASON = 10;

/** Everybody signed in reads alerts, because every console shows them; they change only by what is done for them. */
export const area: Area = (demo) => {
  const { api, company, control, timers } = demo;
  const { alertas, empleados, unidades, empresasDomus } = company;
  const references = referencesOf(demo);
  const actions = alertActions(demo);

  // Counted after trimming: ' corta ' has seven characters but counts as five and is refused.
  // Arguments are evaluated first, so a short reason gives 400 even when the alert is already
  // closed.
  const reason = (body: Fields): string => {
    const notas = textOf(body['notas']).trim();
    if (notas.length < SHORTEST_REASON)
      throw refuse(400, 'Escriba una justificación de al menos 10 caracteres.', { code: 'notas_required' });
    return notas;
  };

  api.get('/sos', 'signed in', ({ query }) =>
    answerList(alertas.all(), query, { references, sort: '-fecha', filters: { created_at_from: since('created_at') } }),
  );
  api.get('/sos/:id', 'signed in', ({ params }) => ({ item: embed(alertas.need(params.id), references) }));
  api.post('/sos/:id/atender', 'sos.update', ({ params, body, user }) => actions.attend(params.id, user, reason(body)));
  api.post('/sos/:id/cerrar', 'sos.update', ({ params, body, user }) => actions.close(params.id, user.employee._id, reason(body)));
  api.post('/sos/:id/mensaje', 'sos.update', ({ params, body, user: { employee } }) => {
    const [texto, audio_url] = [textOf(body['texto']).trim(), textOf(body['audio_url'])];
    const from = { from_employee_id: employee._id, from_nombre: `${employee.nombres} ${employee.apellidos}`, from_rol: 'central' };
    // An audio message without its audio_url falls through to the text branch and needs a texto
    // there. With a url, any texto sent along is dropped.
    if (body['tipo'] === 'audio' && audio_url) {
      return actions.write(params.id, {
        tipo: 'audio',
        audio_url,
        audio_duracion_seg: Number(body['audio_duracion_seg']) || null,
        ...from,
      });
    }
    if (!texto) throw refuse(400, 'El mensaje está vacío.', { code: 'texto_required' });
    return actions.write(params.id, { tipo: 'texto', texto, ...from });
  });

  /* The senders' phones. Each of these takes the alert's `id`, or means the newest that isn't closed. */
  const meant = (id: unknown): AlertaSos => {
    // Dates in ISO form sort as text, so the first after sorting is the newest. An id given
    // outright may belong to a closed alert; needOpen refuses that one later with 409.
    const alerta = id
      ? alertas.need(textOf(id))
      : alertas.filter(({ estado }) => estado !== 'cerrada').sort((a, b) => b.fecha.localeCompare(a.fecha))[0];
    if (!alerta) throw refuse(404, 'There is no alert that isn’t closed.');
    return alerta;
  };

  // SOS is pressed: { "empleado": "cédula", "un": "UN-001", "tipo": "medica", "canal": "domus", "foto": true }, each optional.
  control.action('sos', ({ empleado, un, tipo, canal, foto }) => {
    // Without a cédula the first employee with vl_rondero access is taken. A cédula that matches
    // nobody gives no guard, and the alert is raised without a sender.
    const guard = empleados.find((one) => (empleado ? one.cedula === textOf(empleado) : !!one.accesos_apps?.vl_rondero));
    const unidad = unidades.find((one) => (un ? one.codigo === textOf(un) : one.estado === 'activa'));
    const place = unidad ? ubicacionDe(unidad) : null;
    // A domus alert carries a company and no un_id, yet its position still comes from the unit
    // found above. A unit without a location gives an alert without gps.
    const item = raiseAlert(demo, {
      canal_origen: canal === 'domus' ? 'domus' : 'velaris',
      tipo_emergencia: textOf(tipo) || 'seguridad',
      origen_employee_id: guard?._id,
      ...(canal === 'domus' ? { company_id: empresasDomus.all()[0]?._id } : { un_id: unidad?._id }),
      gps: place && { ...place, accuracy: 12.5, altitude: 1018 },
      fotos: foto ? demo.fotos.novedad.slice(0, 2) : [],
    });
    return { item };
  });
  // The sender writes: { "texto": "Ya vienen" }
  control.action('sos-mensaje', ({ id, texto }) => {
    const { _id, origen_employee_id } = meant(id);
    return actions.write(_id, { tipo: 'texto', texto: textOf(texto), from_employee_id: idOf(origen_employee_id), from_rol: 'emisor' });
  });
  // The sender moves: { "lat": 3.45, "lng": -76.53 }, or some steps away.
  const walk = ({ _id, gps }: AlertaSos, to: Fields = {}): unknown => {
    // Between -0.001 and +0.001 degrees, which is some 110 metres of latitude at most, so that the
    // point drifts and doesn't jump.
    const step = (): number => (Math.random() - 0.5) / 500;
    const lat = Number(to['lat']) || (gps?.lat ?? 3.45) + step();
    const lng = Number(to['lng']) || (gps?.lng ?? -76.53) + step();
    return actions.move(_id, { lat, lng, accuracy: 8, altitude: 1018 });
  };
  control.action('sos-gps', ({ id, ...to }) => walk(meant(id), to));
  // The sender takes it back.
  control.action('sos-cancelar', ({ id }) => {
    // The sender is recorded as the one who closed it, and the last argument turns the announced
    // accion into cancelada.
    const { _id, origen_employee_id } = meant(id);
    return actions.close(_id, idOf(origen_employee_id), 'Cancelada desde la aplicación.', true);
  });

  // Alerts without a position are left out, because walk would otherwise place them near its
  // fallback coordinates.
  timers.every(60, () => {
    for (const alerta of alertas.filter(({ estado, gps }) => estado !== 'cerrada' && !!gps)) walk(alerta);
  });
};
