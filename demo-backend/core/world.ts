/*
 * Builds one complete backend: server, company records, sessions, timers and routes. createWorld
 * sets the error and not-found handlers, registers the file store, then gathers the parts into one
 * Demo object, which the areas receive inside the /api/v1 plugin. Control routes and map routes go
 * into sibling plugins with prefixes of their own. Live events and files belong to the caller,
 * while company, accounts, outbox, control and timers are made anew on each call.
 */
import fastify, { FastifyError, FastifyInstance } from 'fastify';
import { readdir } from 'node:fs/promises';
import { finished } from 'node:stream/promises';
import { createCompany } from '../company/company';
import type { Area, Demo } from './area';
import { Accounts } from './accounts';
import { Auth, AuthSettings } from './auth';
import { ConsoleFiles } from './console-files';
import { Control, controlRoutes, disturbRoutes } from './control';
import type { LiveEvents } from './events';
import { FileStore, uploadRoutes } from './files';
import { mapRoutes } from './maps/map-routes';
import { Outbox, Sent } from './outbox';
import { Refusal, refuse } from './refusal';
import { createApi } from './routes';
import { samplePdf } from './sample-pdf';
import { keepSamplePhotos } from './sample-photos';
import { Timers } from './timers';

/** The records, routes and sessions between two resets: a reset throws all of it away and makes another. */
export interface World extends Demo {
  server: FastifyInstance;
}

export interface WorldSettings {
  employees: number;
  auth: AuthSettings;
  live: LiveEvents;
  files: FileStore;
  /** Folder of the built console. */
  consoleFolder: string;
  /**
   * Goes to Timers: when false, every() starts nothing, while after() still runs its work.
   */
  alive: boolean;
  link: (path: string) => string;
  /**
   * Left out, the areas are looked up on disk. An empty list mounts none, because only a missing
   * value triggers the search.
   */
  areas?: readonly Area[];
  print?: (message: Sent) => void;
  reset: () => Promise<void>;
}

const AREAS = new URL('../areas/', import.meta.url);

/**
 * Each folder must hold an area.ts that exports `area`; one without the file makes its import
 * fail, and the start with it. The names are sorted so that areas mount in the same order however
 * the disk lists them.
 */
export async function findAreas(): Promise<Area[]> {
  const names = (await readdir(AREAS, { withFileTypes: true })).filter((entry) => entry.isDirectory()).map(({ name }) => name);
  const modules = await Promise.all(
    names.sort().map((name) => import(/* @vite-ignore */ new URL(`${name}/area.ts`, AREAS).href) as Promise<{ area: Area }>),
  );
  return modules.map(({ area }) => area);
}

/** As the console reads it, and in the log what nobody foresaw. */
function answerErrors(server: FastifyInstance, consoleFiles: ConsoleFiles): void {
  server.setErrorHandler<FastifyError>(async (error, request, reply) => {
    if (error instanceof Refusal) return reply.code(error.status).send(error.body);
    const status = error.statusCode ?? 500;
    // resume() reads the rest of the body and drops it, and finished() waits for its end. A sender
    // who hangs up makes finished() reject; the catch swallows that, so the handler goes on to its
    // reply.
    if (status === 413) {
      // Who is still sending when the connection closes never reads the answer.
      await finished(request.raw.resume()).catch(() => undefined);
      return reply.code(413).send(refuse(413, 'El archivo es demasiado grande.', { code: 'too_large' }).body);
    }
    if (status < 500) return reply.code(status).send(refuse(status, 'No se entendió la solicitud.', { code: 'bad_request' }).body);
    console.error(error);
    return reply.code(500).send({ detail: 'internal_error', message: 'internal_error', code: 'internal_error' });
  });
  server.setNotFoundHandler(async (request, reply) => {
    // GET /piezas may be a screen of the console; POST /piezas and GET /api/v1/piezas are not, and
    // get the JSON 404. A screen that consoleFiles doesn't answer falls through to the same 404.
    const isScreen = request.method === 'GET' && !/^\/(api|demo)\//.test(request.url);
    if (isScreen && (await consoleFiles.answer(request, reply))) return reply;
    return reply.code(404).send(refuse(404, `Ruta no encontrada: ${request.method} ${request.url}`, { code: 'not_found' }).body);
  });
}

export async function createWorld({
  employees,
  auth: authSettings,
  live,
  files,
  consoleFolder,
  alive,
  link,
  areas,
  print,
  reset,
}: WorldSettings): Promise<World> {
  // The limit is 31,457,280 bytes, and a larger body ends in the 413 branch above. With the parser
  // below, ?a=1&a=2 gives { a: '2' }: the last value wins.
  const server = fastify({
    bodyLimit: 30 * 2 ** 20,
    forceCloseConnections: true,
    // What stands twice in an address counts once: every route reads texts.
    routerOptions: { querystringParser: (text) => Object.fromEntries(new URLSearchParams(text)) },
  });
  // Set on the root before any plugin is registered, so that the prefixed groups inherit both
  // handlers.
  answerErrors(server, new ConsoleFiles(consoleFolder, files.url));
  await files.register(server);

  const archivo = files.keep('muestras', samplePdf('Documento de muestra'), 'documento.pdf').url;
  const fotos = keepSamplePhotos(files);
  const company = createCompany({ employees, archivo, fotos, files });
  const auth = new Auth(company, authSettings);
  auth.onEnd((sessionId) => live.disconnect(sessionId));
  const accounts = new Accounts();
  const outbox = new Outbox(print);
  const control = new Control();
  const timers = new Timers(alive);
  const mounted = areas ?? (await findAreas());

  let demo: Demo | undefined;
  await server.register(
    (app, _options, done) => {
      // Browsers keep some refusals for good: one link's "gone" would be the next one's answer.
      app.addHook('onRequest', (_request, reply, next) => {
        void reply.header('cache-control', 'no-store');
        next();
      });
      disturbRoutes(app, control);
      // Made inside the plugin because `app` carries the prefix here: a route added to it as /x
      // answers at /api/v1/x.
      demo = {
        api: createApi(app, auth, accounts),
        company,
        events: live,
        outbox,
        control,
        auth,
        accounts,
        files,
        fotos,
        timers,
        link,
        app,
      };
      uploadRoutes(demo.api, files);
      for (const area of mounted) area(demo);
      done();
    },
    { prefix: '/api/v1' },
  );
  await server.register(
    (app, _options, done) => {
      // A plugin of its own, so the no-store hook above doesn't reach these routes.
      controlRoutes(app, { control, outbox, live, reset, settings: authSettings });
      done();
    },
    { prefix: '/demo' },
  );
  await server.register(
    (app, _options, done) => {
      mapRoutes(app);
      done();
    },
    { prefix: '/mapas' },
  );
  await server.ready();
  if (!demo) throw new Error('The areas were not mounted');
  return { ...demo, server };
}
