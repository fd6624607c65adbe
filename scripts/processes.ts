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
export function startNode(args: readonly string[], env: Record<string, string> = {}): ChildProcess {
  const child = spawn(process.execPath, args, { env: { ...process.env, ...env }, stdio: ['ignore', 'pipe', 'pipe'] });
  running.add(child);
  child.once('exit', () => running.delete(child));
  return child;
}

export function ended(child: ChildProcess): Promise<number> {
  if (child.exitCode !== null || child.signalCode !== null) return Promise.resolve(child.exitCode ?? 1);
  return new Promise((resolve) => {
    child.once('exit', (code) => {
      resolve(code ?? 1);
    });
  });
}

export async function stop(child: ChildProcess): Promise<void> {
  child.kill('SIGTERM');
  const slow = setTimeout(() => child.kill('SIGKILL'), 3000);
  await ended(child);
  clearTimeout(slow);
}

let stopping = false;

async function stopAll(signal: NodeJS.Signals): Promise<void> {
  if (stopping) return;
  stopping = true;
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
  for (const child of running) child.kill('SIGTERM');
});
