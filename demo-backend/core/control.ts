import type { FastifyInstance, FastifyRequest } from 'fastify';
import { setTimeout as wait } from 'node:timers/promises';
import type { LiveEvents } from './events';
import type { Outbox } from './outbox';
import { isRecord, Query } from './records';
import { refuse } from './refusal';

/** How the next requests to a path are answered in place of the real answer. */
interface Disturbance {
  /** `/employees`, or with everything below it `/employees/*`. */
  path: string;
  method?: string;
  status?: number;
  body?: unknown;
  /** Waits this long first; without a status the real answer follows. */
  delay?: number;
  /** The connection breaks off. */
  broken?: boolean;
  /** So many times; without it until the next reset. */
  times?: number;
}

export type Action = (data: Readonly<Record<string, unknown>>) => unknown;

/** What tests and demos do from outside: disturb answers, emit events, and act as people who have no console. */
export class Control {
  private disturbances: Disturbance[] = [];
  private readonly actions = new Map<string, Action>();

  /** `control.action('sos', …)` answers POST /demo/actions/sos: a guard presses SOS. */
  action(name: string, act: Action): void {
    this.actions.set(name, act);
  }

  disturb(disturbance: Disturbance): void {
    this.disturbances.push(disturbance);
  }

  calm(): void {
    this.disturbances = [];
  }

  act(name: string, data: unknown): unknown {
    const action = this.actions.get(name);
    if (!action) throw refuse(404, `There is no action "${name}". There are: ${[...this.actions.keys()].join(', ')}`);
    return action(isRecord(data) ? data : {});
  }

  /** Takes the disturbance that this request meets. */
  meets(request: FastifyRequest, prefix: string): Disturbance | undefined {
    const path = request.url.split('?')[0]?.slice(prefix.length) ?? '';
    const met = this.disturbances.find(
      ({ path: at, method = request.method }) =>
        method === request.method && (at.endsWith('*') ? path.startsWith(at.slice(0, -1)) : path === at),
    );
    if (met?.times !== undefined && --met.times <= 0) this.disturbances = this.disturbances.filter((other) => other !== met);
    return met;
  }
}

/** Before the real answer of an API route. */
export function disturbRoutes(app: FastifyInstance, control: Control): void {
  app.addHook('onRequest', async (request, reply) => {
    const met = control.meets(request, app.prefix);
    if (!met) return;
    if (met.delay) await wait(met.delay);
    if (met.broken) {
      reply.hijack();
      request.raw.destroy();
    } else if (met.status !== undefined) {
      await reply.code(met.status).send(met.body ?? { detail: 'internal_error', message: 'internal_error' });
    }
  });
}

export interface ControlRoutes {
  control: Control;
  outbox: Outbox;
  live: LiveEvents;
  reset: () => Promise<void>;
  settings: { tokenSeconds: number };
}

export function controlRoutes(app: FastifyInstance, { control, outbox, live, reset, settings }: ControlRoutes): void {
  const done = { ok: true };
  app.post('/reset', async () => {
    await reset();
    return done;
  });
  app.post('/answers', (request) => {
    control.disturb(request.body as Disturbance);
    return done;
  });
  app.delete('/answers', () => {
    control.calm();
    return done;
  });
  app.post('/events', (request) => {
    const { event, data, room } = request.body as { event: string; data?: unknown; room?: string };
    live.emit(event, data, room);
    return done;
  });
  app.delete('/sockets', () => {
    live.disconnect();
    return done;
  });
  app.get('/outbox', (request) => {
    const { to } = request.query as Query;
    const items = outbox.all().filter((message) => !to || message.to === to);
    return { items, total: items.length };
  });
  app.delete('/outbox', () => {
    outbox.empty();
    return done;
  });
  app.post('/settings', (request) => {
    const { tokenSeconds } = request.body as { tokenSeconds?: number };
    if (tokenSeconds) settings.tokenSeconds = tokenSeconds;
    return { tokenSeconds: settings.tokenSeconds };
  });
  app.post('/actions/:name', async (request) => (await control.act((request.params as { name: string }).name, request.body)) ?? done);
}
