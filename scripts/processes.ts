import { ChildProcess, spawn } from 'node:child_process';
import { createRequire } from 'node:module';
import { dirname, join, resolve } from 'node:path';

const packages = createRequire(resolve('package.json'));

/** A package's program as a file for Node: without a shell between us, so that a signal reaches it. */
export function packageProgram(name: string, file: string): string {
  return join(dirname(packages.resolve(`${name}/package.json`)), file);
}

export const ANGULAR = [packageProgram('@angular/cli', 'bin/ng.js')];
export const TYPESCRIPT_PROGRAM = ['--import', 'tsx'];

const running = new Set<ChildProcess>();

/** A Node program that ends with us, whatever ends us. Its output arrives at `stdout` and `stderr`. */
export function startNode(args: readonly string[], env: Record<string, string> = {}, signal?: AbortSignal): ChildProcess {
  const child = spawn(process.execPath, args, {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'pipe'],
    // What can be called off is called off with all that it started: they form a group.
    detached: !!signal && process.platform !== 'win32',
  });
  running.add(child);
  const callOff = (): void => {
    kill(child, 'SIGKILL');
  };
  signal?.addEventListener('abort', callOff);
  child.once('exit', () => {
    running.delete(child);
    signal?.removeEventListener('abort', callOff);
  });
  return child;
}

/** Reaches the child's whole group where it leads one. */
function kill(child: ChildProcess, signal: NodeJS.Signals): void {
  try {
    process.kill(-(child.pid ?? NaN), signal);
  } catch {
    child.kill(signal);
  }
}

/** The exit code, once all output has arrived; something it left behind may hold that open for ever. */
export function ended(child: ChildProcess): Promise<number> {
  return new Promise((resolve) => {
    const finish = (): void => {
      resolve(child.exitCode ?? 1);
    };
    const exited = (): void => {
      setTimeout(finish, 2000).unref();
    };
    child.once('close', finish);
    if (child.exitCode !== null || child.signalCode !== null) exited();
    else child.once('exit', exited);
  });
}

export async function stop(child: ChildProcess): Promise<void> {
  kill(child, 'SIGTERM');
  const slow = setTimeout(() => {
    kill(child, 'SIGKILL');
  }, 3000);
  await ended(child);
  clearTimeout(slow);
}

let stopping = false;

async function stopAll(signal: NodeJS.Signals): Promise<void> {
  if (stopping) return;
  stopping = true;
  // Their last words mean nothing to anybody.
  for (const { stdout, stderr } of running) [stdout, stderr].forEach((stream) => stream?.destroy());
  await Promise.all([...running].map(stop));
  process.exit(signal === 'SIGINT' ? 0 : 1);
}

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => void stopAll(signal));
// npm starts us through a shell, which dies without telling us.
const parent = process.ppid;
setInterval(() => {
  if (process.ppid !== parent) void stopAll('SIGTERM');
}, 1000).unref();
process.on('exit', () => {
  for (const child of running) kill(child, 'SIGTERM');
});
