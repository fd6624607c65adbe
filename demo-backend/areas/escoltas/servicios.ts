/*
 * Registers the routes through which the office plans, follows, corrects and closes escort
 * services, and decides on expenses and alarms. Reading routes put their answers together from the
 * company's lists with the helpers of the neighbouring modules. The writing handlers spelled out
 * here check the state and the input first and throw a refusal before their first write, so a
 * refused request changes nothing. Cancelling and approving then update the service and add an
 * entry to its timeline, which is kept apart in reportesEscolta.
 */
import { ReporteEscolta, TipoEntrada } from '@pages/escoltas/reporte-escolta';
import { seEdita } from '@pages/escoltas/servicio-escolta';
import type { ReporteGuardado, ServicioGuardado } from '../../company/escoltas';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newToken } from '../../core/new-token';
import { Fields, filterRecords, since, textOf, until } from '../../core/records';
import { refuse } from '../../core/refusal';
import { actaDeServicio } from './acta-pdf';
import { alarmasDe, configDe, seguimientoDe } from './alarmas';
import { buscarCandidatos } from './candidatos';
import { cambiarOrden, leerCorreos, programar } from './ordenes';
import { enCamino, enOficina, tableroDe } from './vistas';

/** What the office calls the entries of a timeline. */
export const TIPOS: Readonly<Record<TipoEntrada, string>> = {
  aceptacion: 'Aceptó la orden',
  preoperativo: 'Preoperativo',
  inicio: 'Inicio del servicio',
  transito: 'Reporte en tránsito',
  detencion: 'Detención',
  reanuda: 'Reanuda marcha',
  novedad: 'Novedad',
  panico: 'PÁNICO',
  temperatura: 'Temperatura',
  gasto: 'Gasto',
  relevo: 'Relevo',
  final: 'Entrega final',
  nota: 'Nota de la central',
  aprobacion: 'Central',
};

export function servicioRoutes(demo: Demo): void {
  const { api, company, outbox, link } = demo;
  const { serviciosEscolta, reportesEscolta, alarmasAtendidas, clientesFacturacion } = company;

  // Adds an entry to the timeline without touching the service itself. Both times are the same
  // instant, since the entry is taken and received here at once.
  const anotar = ({ _id: servicio_id }: ServicioGuardado, tipo: 'nota' | 'aprobacion', texto: string, user: SignedIn): void => {
    const at = new Date().toISOString();
    reportesEscolta.add({ servicio_id, tipo, texto, at, recibido_at: at, autor: nombrePropio(user.employee), fotos: [] });
  };
  const motivoDe = (body: Fields, missing: string): string => {
    const motivo = textOf(body['motivo']).trim();
    if (!motivo) throw refuse(400, missing, { code: 'motivo_required' });
    return motivo;
  };
  /** An order with which this can still be done. */
  const abierto = (id: string): ServicioGuardado => {
    const servicio = serviciosEscolta.need(id);
    // Whatever seEdita turns down is refused with 409. Apart from "cancelado", each such state
    // gets the message that the service was already delivered.
    if (seEdita(servicio.estado)) return servicio;
    const why = servicio.estado === 'cancelado' ? 'ya está cancelado' : 'ya se entregó';
    throw refuse(409, `El servicio ${servicio.numero} ${why}: no se puede cambiar.`, { code: 'estado' });
  };

  api.get('/escoltas/catalogos', 'escoltas.read', () => {
    const { tipos_servicio, reporte_cada_min } = configDe(company);
    // The types are kept as one text with "|" between them. Blank pieces are dropped, so "A||B"
    // gives two types and an unset value gives an empty list.
    return { tipos_servicio: (tipos_servicio ?? '').split('|').filter(Boolean), reporte_cada_min };
  });
  api.get('/escoltas/tablero', 'escoltas.read', () => tableroDe(demo));
  api.get('/escoltas/candidatos', 'escoltas.read', ({ query }) => ({ items: buscarCandidatos(company, query['q']) }));

  api.get('/escoltas/servicios', 'escoltas.read', ({ query }) => {
    const found = filterRecords(serviciosEscolta.all(), query, {
      search: ['numero', 'cliente_nombre', 'vehiculo.placa', 'escoltas.nombre'],
      filters: { desde: since('salida_programada'), hasta: until('salida_programada') },
    });
    // Latest planned departure first. ISO times sort correctly as text, and a service without a
    // departure counts as the earliest, so it ends up last.
    const items = found
      .sort((one, other) => ((one.salida_programada ?? '') < (other.salida_programada ?? '') ? 1 : -1))
      .map((servicio) => enOficina(demo, servicio));
    return { items, total: items.length };
  });

  api.get('/escoltas/servicios/:id', 'escoltas.read', ({ params }) => {
    const servicio = serviciosEscolta.need(params.id);
    // Worked out once and handed on, so that the item, the line, the reports and the alarms of one
    // answer rest on the same positions. The line's pairs put longitude before latitude.
    const seguimiento = seguimientoDe(company, servicio);
    return {
      item: { ...enOficina(demo, servicio), ...enCamino(servicio, seguimiento) },
      recorrido: seguimiento.line.map(({ lat, lng }) => [lng, lat]),
      reportes: seguimiento.reportes.map(enLinea),
      alarmas: alarmasDe(company, servicio, seguimiento),
      tipos: TIPOS,
    };
  });
  // Two vehicles that leave together are two orders, however alike: nothing here takes one for a repetition.
  api.post('/escoltas/servicios', 'escoltas.update', ({ body }) => programar(demo, body));
  api.put('/escoltas/servicios/:id', 'escoltas.update', ({ params, body }) => cambiarOrden(demo, abierto(params.id), body));

  api.post('/escoltas/servicios/:id/nota', 'escoltas.update', ({ params, body, user }) => {
    const servicio = abierto(params.id);
    const texto = textOf(body['texto']);
    // Trimming only serves the test: the note is stored as it was typed.
    if (!texto.trim()) throw refuse(400, 'Escriba la nota.');
    anotar(servicio, 'nota', texto, user);
  });

  api.post('/escoltas/servicios/:id/cancelar', 'escoltas.update', ({ params, body, user }) => {
    const servicio = abierto(params.id);
    const motivo = motivoDe(body, 'Escriba el motivo de la cancelación.');
    // The reason is read before this, so a missing one leaves the service open. fin_at also ends
    // the recorded way: recorridoDe drops positions taken after it.
    serviciosEscolta.update(servicio._id, { estado: 'cancelado', fin_at: new Date().toISOString() });
    anotar(servicio, 'aprobacion', `Servicio cancelado: ${motivo}`, user);
  });

  api.post('/escoltas/servicios/:id/aprobar', 'escoltas.update', ({ params, body, user }) => {
    const servicio = serviciosEscolta.need(params.id);
    if (servicio.estado !== 'por_aprobar') {
      throw refuse(409, `El servicio ${servicio.numero} no tiene una entrega por aprobar.`, { code: 'estado' });
    }
    // Only a literal true approves. Anything else, a missing field included, sends the delivery
    // back and therefore needs a reason.
    if (body['aprobar'] === true) {
      serviciosEscolta.update(servicio._id, { estado: 'finalizado', fin_at: new Date().toISOString() });
      anotar(servicio, 'aprobacion', 'Cierre aprobado.', user);
      return;
    }
    const devuelto = motivoDe(body, 'Escriba qué debe completar el escolta.');
    // On the road again: only there can the escort deliver once more.
    const primera_entrega_at = servicio.primera_entrega_at ?? servicio.entrega_at;
    // Clearing entrega_at lets positions taken after that delivery count again in recorridoDe. The
    // first delivery time survives repeated returns: delivered at 10:00 and returned, then at
    // 12:00 and returned again, primera_entrega_at is still 10:00.
    serviciosEscolta.update(servicio._id, { estado: 'en_curso', devuelto, entrega_at: null, recibe: null, primera_entrega_at });
    anotar(servicio, 'aprobacion', `Entrega devuelta: ${devuelto}`, user);
  });

  api.post('/escoltas/servicios/:id/enlace-cliente', 'escoltas.update', ({ params, body }) => {
    const { _id, seguimiento } = serviciosEscolta.need(params.id);
    // The term runs anew from each call. An unset or zero setting falls back to 48 hours.
    const vence_at = new Date(Date.now() + (configDe(company).enlace_horas || 48) * 3_600_000).toISOString();
    const activo = body['activo'] === true;
    // An existing token is kept when the link is switched off, on or extended, so the client's
    // link doesn't change.
    serviciosEscolta.update(_id, { seguimiento: { token: seguimiento?.token ?? newToken(), activo, vence_at } });
  });

  api.post('/escoltas/servicios/:id/informe', 'escoltas.update', ({ params, body }) => {
    const servicio = serviciosEscolta.need(params.id);
    const { _id, estado, numero, origen, destino, recibe, correos_informe = [], cliente_id } = servicio;
    if (estado !== 'finalizado') throw refuse(409, 'El informe se envía cuando el servicio termina.', { code: 'estado' });
    const typed = leerCorreos(body['correos']);
    const delCliente = leerCorreos(clientesFacturacion.get(cliente_id ?? '')?.contacto_correo);
    // The first list with an address wins and the lists are never merged: nothing typed, two on
    // the order and one on the client sends to the order's two.
    const correos = [typed, correos_informe, delCliente].find(({ length }) => length > 0);
    if (!correos) throw refuse(400, 'Ni el servicio ni el cliente tienen un correo. Escriba uno.', { code: 'correo_required' });
    // One token serves all recipients and later sendings. It is stored before the mails go out, so
    // the link they carry already belongs to the service.
    const token = servicio.token_calificacion ?? newToken();
    serviciosEscolta.update(_id, { token_calificacion: token });
    const { km } = enCamino(servicio, seguimientoDe(company, servicio));
    for (const to of correos) {
      outbox.send({
        channel: 'email',
        to,
        subject: `Informe del servicio de escolta ${numero}`,
        text: `${origen ?? ''} → ${destino ?? ''}, ${km} km. Recibió ${recibe?.nombre ?? '—'}. ¿Cómo le pareció el servicio?`,
        link: link(`/calificar-escolta?t=${token}`),
      });
    }
    return { enviados: correos.length };
  });

  api.get('/escoltas/servicios/:id/acta', 'escoltas.read', ({ params, query }) =>
    actaDeServicio(demo, serviciosEscolta.need(params.id), query['interno'] === '1'),
  );

  api.post('/escoltas/gastos/:id', 'escoltas.update', ({ params, body }) => {
    const { _id, tipo, gasto } = reportesEscolta.need(params.id);
    const estado = body['estado'];
    if (tipo !== 'gasto' || (estado !== 'aprobado' && estado !== 'rechazado')) throw refuse(400, 'Ese gasto no se puede decidir así.');
    // An approval is final, while a rejected expense can still be decided anew.
    if (gasto?.estado === 'aprobado') throw refuse(409, 'Este gasto ya está aprobado.', { code: 'estado' });
    // Both flags need an approval and a literal true, so a rejection stores them as false whatever
    // the body says.
    const yes = (name: string): boolean => estado === 'aprobado' && body[name] === true;
    reportesEscolta.update(_id, { gasto: { estado, reembolsar: yes('reembolsar'), cobrar: yes('cobrar') } });
  });

  api.post('/escoltas/alarmas/:id/atender', 'escoltas.update', ({ params, body, user }) => {
    const nota = textOf(body['nota']);
    if (!nota) throw refuse(400, 'Escriba qué se hizo con la alarma.');
    // Asked before the board is searched, so that a second person learns that someone else dealt
    // with the alarm and not merely that it is no longer open.
    if (alarmasAtendidas.get(params.id)) throw refuse(409, 'Otra persona ya atendió esta alarma.', { code: 'atendida' });
    const alarma = tableroDe(demo).alarmas?.find(({ _id }) => _id === params.id);
    if (!alarma) throw refuse(409, 'Esta alarma ya no está abierta.', { code: 'resuelta' });
    const { _id, servicio_id, tipo, texto, at } = alarma;
    const atendida_at = new Date().toISOString();
    // Copies the alarm's type, text and time next to the note, so the record can be read without
    // finding the alarm on the board again. It is stored under the alarm's own _id, which the
    // check above relies on.
    alarmasAtendidas.put({ _id, servicio_id, tipo, texto, at, nota, atendida_at, por: nombrePropio(user.employee) });
  });
}

/** Without what only the backend needs to know. */
function enLinea({ token: _t, huella: _h, externo_id: _e, recibido_at: _r, ...reporte }: ReporteGuardado): ReporteEscolta {
  // Everything not named in the parameter passes through. A new backend-only field of
  // ReporteGuardado must be added there too, as the compiler won't object to the extra property.
  return reporte;
}
