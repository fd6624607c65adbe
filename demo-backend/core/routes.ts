import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify';
import type { IncomingHttpHeaders } from 'node:http';
import type { Accounts } from './accounts';
import type { Auth, SignedIn } from './auth';
import { FileAnswer } from './file-answer';
import { needSound } from './one-value';
import { needTyped, outsideForms } from './outside-forms';
import { Fields, isRecord, Query, textOf } from './records';
import { forbidden, refuse } from './refusal';
import { seesAll } from './scope';

const SEGUIDOS = 'Se hicieron demasiados envíos seguidos. Espere unos minutos e intente de nuevo.';

const DE_TODA_LA_EMPRESA = 'Estos ajustes valen para toda la empresa: los cambia quien ve todos los centros de costo.';
/** Each area keeps them at such an address. */
const COMPANY_SETTINGS = /^\/[\w-]+\/config$/;

/** A permission, several of which one is enough, or no permission at all. */
export type Who = 'anyone' | 'signed in' | Permission | readonly Permission[];
export type Permission = `${string}.${string}`;

/** Outsiders who come by a link: its token, by which what they send is counted in place of their address. */
export interface ByLink {
  token: (request: { params: Readonly<Record<string, string>>; body: Fields; headers: IncomingHttpHeaders }) => unknown;
}

/** `/employees/:id/documents/:sid` gives `id` and `sid`. */
type Params<Path extends string> = Path extends `${infer Head}/${infer Rest}`
  ? Params<Head> & Params<Rest>
  : Path extends `:${infer Name}`
    ? Record<Name, string>
    : unknown;

export interface Call<Path extends string = string> {
  readonly params: Params<Path>;
  readonly query: Query;
  readonly body: Fields;
  /** Who asks. Where anyone may ask, reading this refuses those who are not signed in. */
  readonly user: SignedIn;
  readonly request: FastifyRequest;
  readonly reply: FastifyReply;
}

type Route = <Path extends string>(path: Path, who: Who | ByLink, answer: (call: Call<Path>) => unknown) => void;

/** The routes of an area, each with who may use it. What a route gives back is the answer. */
export interface Api {
  get: Route;
  post: Route;
  put: Route;
  patch: Route;
  delete: Route;
}

/** The same routes, each with a look at what is asked before it answers: throw a refusal there. */
export function guarded(api: Api, look: (call: Call, route: { method: keyof Api; path: string; who: Who | ByLink }) => void): Api {
  const route =
    (method: keyof Api): Route =>
    (path, who, answer) => {
      api[method](path, who, (call) => {
        look(call, { method, path, who });
        return answer(call);
      });
    };
  return { get: route('get'), post: route('post'), put: route('put'), patch: route('patch'), delete: route('delete') };
}

export function createApi(app: FastifyInstance, auth: Auth, accounts: Accounts): Api {
  const sent = outsideForms();
  const route =
    (method: HTTPMethods): Route =>
    (path, whoever, answer) => {
      const token = typeof whoever === 'object' && 'token' in whoever ? whoever.token : undefined;
      const who = token ? 'anyone' : (whoever as Who);
      // Outsiders use these from links in their mail; what a browser has left of a session is none of their business.
      const isPublic = path.startsWith('/public/');
      if (isPublic && who !== 'anyone') throw new Error(`Public paths are for anyone: ${path}`);
      app.route({
        method,
        url: path,
        handler: async (request, reply) => {
          const user = isPublic ? undefined : auth.who(request);
          if (who !== 'anyone') {
            if (!user) throw auth.unknown(request);
            // A password that was given out lets its person in to choose another, and to nothing else.
            if (!path.startsWith('/auth/') && accounts.mustChange(user.employee._id)) {
              throw refuse(403, 'Primero cambie la contraseña temporal por una propia.', { code: 'password_change_required' });
            }
            if (!auth.allows(user, who)) throw forbidden();
            // Some need the permission for their own sites alone.
            if (method !== 'GET' && COMPANY_SETTINGS.test(path) && !seesAll(user))
              throw refuse(403, DE_TODA_LA_EMPRESA, { code: 'forbidden' });
          }
          const [params, body] = [request.params as never, isRecord(request.body) ? request.body : {}];
          if (who === 'anyone' && method !== 'GET') needTyped(body);
          needSound(body);
          if (isPublic && method !== 'GET') {
            const sender = token ? textOf(token({ params, body, headers: request.headers })) : request.ip;
            if (!sent.take(`${path} ${sender}`)) throw refuse(429, SEGUIDOS, { code: 'too_many_attempts' });
          }
          const result = await answer({
            params,
            query: request.query as Query,
            body,
            get user() {
              if (!user) throw refuse(401, 'Inicie sesión para continuar.', { code: 'unauthorized' });
              return user;
            },
            request,
            reply,
          });
          if (reply.sent) return reply;
          if (result instanceof FileAnswer) return result.send(reply);
          return result ?? { ok: true };
        },
      });
    };
  return { get: route('GET'), post: route('POST'), put: route('PUT'), patch: route('PATCH'), delete: route('DELETE') };
}
