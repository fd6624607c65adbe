import { existsSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { ANGULAR, ended, startNode } from './processes';
import { buildPushWorker } from './push-worker';

/** The optimised console with the settings of the demo: what the browser tests, pictures and measurements see. */
export const DEMO_CONSOLE = '.demo/console';
const PAGE = join(DEMO_CONSOLE, 'index.html');

const SOURCES = ['src', 'public', 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json'];
const NOT_BUILT = /\.spec\.ts$|^firebase-messaging-sw\.js$/;

function newest(path: string): number {
  const own = statSync(path);
  if (!own.isDirectory()) return own.mtimeMs;
  const inside = readdirSync(path).filter((name) => !NOT_BUILT.test(name));
  return Math.max(...inside.map((name) => newest(join(path, name))), 0);
}

export async function buildDemo(): Promise<{ built: boolean; output: string }> {
  const started = new Date();
  await buildPushWorker();
  const fresh = `.demo/build-${process.pid}`;
  const build = startNode([...ANGULAR, 'build', '--configuration', 'demo', '--output-path', fresh]);
  let output = '';
  for (const stream of [build.stdout, build.stderr]) stream?.setEncoding('utf8').on('data', (text: string) => (output += text));
  const built = (await ended(build)) === 0;
  if (built) {
    // Put in place at once, so that whoever reads the old one isn't left without files for long.
    rmSync(DEMO_CONSOLE, { recursive: true, force: true });
    renameSync(join(fresh, 'browser'), DEMO_CONSOLE);
    utimesSync(PAGE, started, started); // what was changed during the build counts as newer
  }
  rmSync(fresh, { recursive: true, force: true });
  return { built, output };
}

/** Builds only when something changed since the last time. */
export async function ensureDemoBuild(): Promise<void> {
  if (existsSync(PAGE) && Math.max(...SOURCES.map(newest)) < statSync(PAGE).mtimeMs) return;
  console.log('Building the console …');
  const { built, output } = await buildDemo();
  if (!built) throw new Error(output);
}
