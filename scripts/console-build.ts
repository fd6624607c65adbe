import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { BuiltFiles, packConsole } from './packing';
import { ANGULAR, ended, startNode } from './processes';
import { buildPushWorker } from './push-worker';

/** The optimised console with the settings of the demo: what the browser tests, pictures and measurements see. */
export const DEMO_CONSOLE = '.demo/console';
const DEMO_PAGE = join(DEMO_CONSOLE, 'index.html');

const SOURCES = ['src', 'public', 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json'];
const NOT_BUILT = /\.spec\.ts$|^firebase-messaging-sw\.js$/;

/** Where the record of what went into each file of a built console lies. */
export function contentsOf(folder: string): string {
  return join('.demo', `${basename(folder)}.json`);
}

/** Builds the console into a folder, which keeps the old one until the new one is there. */
export async function buildConsole(
  configuration: 'production' | 'demo',
  folder: string,
  signal?: AbortSignal,
): Promise<{ built: boolean; output: string }> {
  const started = new Date();
  await buildPushWorker();
  mkdirSync('.demo', { recursive: true });
  const fresh = `.demo/build-${process.pid}`;
  const build = startNode([...ANGULAR, 'build', '--configuration', configuration, '--output-path', fresh, '--stats-json'], {}, signal);
  let output = '';
  for (const stream of [build.stdout, build.stderr]) stream?.setEncoding('utf8').on('data', (text: string) => (output += text));
  const built = (await ended(build)) === 0;
  if (built) {
    const { outputs } = JSON.parse(readFileSync(join(fresh, 'stats.json'), 'utf8')) as { outputs: BuiltFiles };
    const contents = await packConsole(join(fresh, 'browser'), outputs);
    writeFileSync(contentsOf(folder), JSON.stringify(contents));
    renameSync(join(fresh, '3rdpartylicenses.txt'), join(fresh, 'browser/3rdpartylicenses.txt'));
    rmSync(folder, { recursive: true, force: true });
    renameSync(join(fresh, 'browser'), folder);
    // What was changed during the build counts as newer than it.
    utimesSync(join(folder, 'index.html'), started, started);
  }
  rmSync(fresh, { recursive: true, force: true });
  return { built, output };
}

function newest(path: string): number {
  const own = statSync(path);
  if (!own.isDirectory()) return own.mtimeMs;
  const inside = readdirSync(path).filter((name) => !NOT_BUILT.test(name));
  return Math.max(...inside.map((name) => newest(join(path, name))), 0);
}

/** Builds the demo's console when something changed since the last time. */
export async function ensureDemoConsole(): Promise<void> {
  if (existsSync(DEMO_PAGE) && Math.max(...SOURCES.map(newest)) < statSync(DEMO_PAGE).mtimeMs) return;
  console.log('Building the console …');
  const { built, output } = await buildConsole('demo', DEMO_CONSOLE);
  if (!built) throw new Error(output);
}
