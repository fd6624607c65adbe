import { ChildProcess, spawn } from 'node:child_process';
import { createRequire } from 'node:module';

const { resolve } = createRequire(import.meta.url);

/** How the tools of the packages are started: without a shell between us, so that a signal reaches them. */
export const ANGULAR = [resolve('@angular/cli/bin/ng.js')];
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
process.on('exit', () => {
  for (const child of running) child.kill('SIGTERM');
});
