/*
 * Turns the addresses of map searches, reverse searches and static pictures into calls to geocode,
 * reverseGeocode and mapPicture. The handlers only take the parameters apart and refuse unusable
 * ones with 400; searches answer with JSON, pictures with SVG.
 */
import type { FastifyInstance } from 'fastify';
import type { Query } from '../records';
import { refuse } from '../refusal';
import { mapPicture } from './picture';
import { geocode, reverseGeocode } from './places';

/**
 * In place of the map services while the console has no token for them: the same questions, a few fixed places.
 * Searches come as `/geocode?q=…` or `/geocode/….json`.
 */
export function mapRoutes(app: FastifyInstance): void {
  app.addHook('onRequest', (_request, reply, next) => {
    void reply.header('access-control-allow-origin', '*');
    next();
  });
  app.get('/geocode', (request) => {
    const { q = '', limit } = request.query as Query;
    // A missing, unreadable or zero limit becomes undefined, so that geocode's own default
    // applies.
    return geocode(q, Number(limit) || undefined);
  });
  app.get('/geocode/*', (request) => {
    // Leaves the last segment without its ending: `places/Cali.json` becomes `Cali`.
    const text = (request.params as { '*': string })['*'].replace(/\.json$/, '').replace(/^.*\//, '');
    return geocode(text, Number((request.query as Query)['limit']) || undefined);
  });
  app.get('/reverse', (request) => {
    const { lat, lon } = request.query as Query;
    // NaN or infinity in either number spoils the sum, so one test covers both.
    if (!lat || !lon || !Number.isFinite(Number(lat) + Number(lon))) throw refuse(400, 'Faltan las coordenadas.');
    return reverseGeocode(Number(lat), Number(lon));
  });
  app.get('/styles/v1/:owner/:style/static/*', (request, reply) => {
    const parts = (request.params as { '*': string })['*'].split('/');
    // Read from the end, because the overlay in front may be missing.
    const [size = '', view = '', overlay = ''] = parts.reverse();
    const picture = mapPicture({ size, view, overlay });
    if (!picture) throw refuse(400, 'No se entendió la imagen que se pide.');
    return reply.type('image/svg+xml').header('cache-control', 'max-age=86400').send(picture);
  });
}
