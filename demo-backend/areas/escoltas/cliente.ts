/*
 * Answers the links by which a client follows a service and rates it. Each link carries a token of
 * its own, which is searched for among the services, so the one for following doesn't serve for
 * rating. Following reads the road data through seguimientoDe and enCamino and passes on a chosen
 * part; rating writes once to the service.
 */
import type { TipoEntrada } from '@pages/escoltas/reporte-escolta';
import type { ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { seguimientoDe } from './alarmas';
import { enCamino, seSigue } from './vistas';

/** What the client reads of the road; the rest is between the escorts and the control room. */
const TITULOS: Readonly<Partial<Record<TipoEntrada, string>>> = {
  inicio: 'Inicio del servicio',
  transito: 'En camino',
  detencion: 'Parada',
  reanuda: 'Reanuda la marcha',
  novedad: 'Novedad',
  temperatura: 'Temperatura de la carga',
  final: 'Entrega',
};

/** The client follows the service and rates it, each by a link. */
export function clienteRoutes({ api, company }: Demo): void {
  const { serviciosEscolta } = company;

  api.get('/public/escolta/seguimiento', 'anyone', ({ query }) => {
    const servicio = serviciosEscolta.find(({ seguimiento }) => !!seguimiento && seguimiento.token === query['t']);
    if (!servicio) throw refuse(404, 'El enlace no existe o ya venció', { code: 'enlace' });
    // A known token whose service is no longer followed gets 410 and 'vencido', an unknown one 404
    // and 'enlace', so the page can tell them apart.
    if (!seSigue(servicio)) throw refuse(410, 'El enlace ya venció. Pida uno nuevo a la central de Marovia.', { code: 'vencido' });
    const { numero, origen, destino, vehiculo, estado, recibe } = servicio;
    const seguimiento = seguimientoDe(company, servicio);
    const { puntos, km, ultima_pos } = enCamino(servicio, seguimiento);
    // Fields are named one by one, so the driver's name and the receiver's document stay out; a
    // new field must be added here to reach the client. Points of the path go longitude first, and
    // the reports are copied before reverse, which works in place.
    return {
      servicio: {
        numero,
        origen,
        destino,
        estado,
        km,
        puntos,
        vehiculo: { placa: vehiculo?.placa },
        ultima_pos: ultima_pos && { lat: ultima_pos.lat, lng: ultima_pos.lng, at: ultima_pos.at },
        ...(recibe ? { recibe: { nombre: recibe.nombre, at: recibe.at } } : {}),
      },
      recorrido: seguimiento.line.map(({ lat, lng }) => [lng, lat]),
      reportes: [...seguimiento.reportes].reverse().flatMap(({ _id, tipo, subtipo, at, texto, valor, fotos }) => {
        // Undefined for types without a title, such as 'panico', 'gasto' or 'nota', and those are
        // left out below.
        const titulo = TITULOS[tipo as TipoEntrada];
        // The reading takes the place of subtipo, with a decimal comma: 4.5 becomes '4,5 °C'.
        const grados = tipo === 'temperatura' ? `${String(valor).replace('.', ',')} °C` : subtipo;
        return titulo ? [{ _id, titulo, subtipo: grados, at, texto, fotos }] : [];
      }),
    };
  });

  const calificable = (token: unknown): ServicioGuardado => {
    // Without the first test, a request with no token would match a service that has none, as
    // undefined equals undefined.
    const servicio = serviciosEscolta.find(({ token_calificacion }) => !!token_calificacion && token_calificacion === token);
    if (!servicio) throw refuse(404, 'Enlace no válido', { code: 'enlace' });
    return servicio;
  };

  api.get('/public/escolta/calificar', 'anyone', ({ query }) => {
    const { numero, origen, destino, inicio_at, calificacion } = calificable(query['t']);
    return { numero, ruta: `${origen ?? ''} → ${destino ?? ''}`, fecha: inicio_at ?? undefined, ya: !!calificacion?.estrellas };
  });

  api.post('/public/escolta/calificar', { token: ({ body }) => body['t'] }, ({ body }) => {
    const { _id, calificacion } = calificable(body['t']);
    // '4' becomes 4; a missing value becomes NaN and 4.5 isn't whole, so both are refused below.
    const estrellas = Number(body['estrellas']);
    const comentario = textOf(body['comentario']).trim();
    if (!Number.isInteger(estrellas) || estrellas < 1 || estrellas > 5) throw refuse(400, 'Escoja de una a cinco estrellas.');
    // Its answer may have got lost.
    if (calificacion?.estrellas === estrellas && calificacion.comentario === comentario) return;
    // The same stars and comment sent again have already returned above without an error. Here
    // come the different ones: with 4 stored, a 5 gets 409 and the 4 stays.
    if (calificacion?.estrellas) throw refuse(409, 'Este servicio ya fue calificado. Gracias.', { code: 'calificado' });
    // One or two stars stored here show up as a 'calificacion' alarm in causasDe.
    serviciosEscolta.update(_id, { calificacion: { estrellas, comentario } });
  });
}
