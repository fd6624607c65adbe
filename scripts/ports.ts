import { createServer } from 'node:net';

function isFree(port: number): Promise<boolean> {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => {
      resolve(false);
    });
    probe.listen(port, '127.0.0.1', () => {
      probe.close(() => {
        resolve(true);
      });
    });
  });
}

/** The wished port, or the next one that nobody uses. */
export async function freePort(wished: number): Promise<number> {
  // Wishing for 4200 tries 4200 to 4399.
  for (let port = wished; port < wished + 200; port++) if (await isFree(port)) return port;
  throw new Error(`No free port from ${wished} on.`);
}
