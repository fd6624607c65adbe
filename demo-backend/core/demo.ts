import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Area } from './area';
import { LiveEvents } from './events';
import { FileStore } from './files';
import type { Sent } from './outbox';
import { createWorld, World } from './world';

export interface DemoOptions {
  /** 0: any free one. */
  port?: number;
  /** Where files are served from; 0: any free one. */
  filesPort?: number;
  /** Largest upload in bytes. */
  fileLimit?: number;
  /** Folder of the built console, served beside the API when it is there. */
  consoleFolder?: string;
  /** Where people open the console; without it, this backend serves it. */
  consoleUrl?: string;
  /** Things happen by themselves: see `Timers`. */
  alive?: boolean;
  employees?: number;
  tokenSeconds?: number;
  /** Signs the tokens; without it sessions end with the process. */
  key?: string;
  /** Areas in place of all those in `areas/`. */
  areas?: readonly Area[];
  /** Told of every mail, message and code. */
  print?: (message: Sent) => void;
}

export interface RunningDemo {
  /** `http://127.0.0.1:4201` */
  url: string;
  /** What stands behind the routes at this moment; another one after a reset. */
  readonly world: World;
  reset(): Promise<void>;
  close(): Promise<void>;
}

const HOST = '127.0.0.1';

/** Starts the whole demo backend in this process. */
export async function startDemo(options: DemoOptions = {}): Promise<RunningDemo> {
  const { port = 0, filesPort = 0, employees = 400, tokenSeconds = 900, key = randomBytes(32).toString('hex'), areas, print } = options;
  // Schools hand in videos of up to 150 MB.
  const { fileLimit = 150 * 2 ** 20, consoleFolder = '.demo/console', consoleUrl, alive = false } = options;
  const auth = { key, tokenSeconds, refreshSeconds: 7 * 24 * 3600 };

  // A connection that is closed after a short rest takes with it the request that is just arriving.
  const http = createServer({ keepAliveTimeout: 72_000 }, (request, response) => {
    world.server.routing(request, response);
  });
  const live = new LiveEvents(
    http,
    (token) => world.auth.holder(token),
    ({ employee, sessionId }) => world.auth.signedIn(employee._id, sessionId),
    (user, permission) => world.auth.allows(user, permission),
  );
  const files = new FileStore(fileLimit);
  await files.listen(filesPort, HOST);

  const url = (): string => `http://${HOST}:${(http.address() as AddressInfo).port}`;
  const link = (path: string): string => (consoleUrl ?? url()) + path;
  const make = (): Promise<World> =>
    createWorld({ employees, auth: { ...auth }, live, files, consoleFolder, alive, link, areas, print, reset });
  const reset = async (): Promise<void> => {
    world.timers.end();
    files.empty();
    world = await make();
  };
  let world = await make();

  http.listen(port, HOST);
  await once(http, 'listening');
  return {
    url: url(),
    get world() {
      return world;
    },
    reset,
    close: async () => {
      world.timers.end();
      http.closeAllConnections();
      await live.close();
      await world.server.close();
      files.close();
    },
  };
}
