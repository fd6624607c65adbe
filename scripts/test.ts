/*
 * `npm test`: everything that has to hold before a change is taken in, as much at a time as the machine carries.
 * Names or parts of them choose among the checks: `npm test -- lint unit`.
 */
import { freemem, availableParallelism } from 'node:os';
import { stripVTControlCharacters } from 'node:util';
import { ensureBrowser } from './browser';
import { buildConsole, DEMO_CONSOLE } from './console-build';
import { ANGULAR, ended, packageProgram, startNode } from './processes';
import { weighPages } from './transfer-limits';

interface Outcome {
  passed: number;
  failed: number;
  skipped?: number;
  /** Passed at the second try only: that is told, so that somebody looks for the reason. */
  again?: number;
  output: string;
}

interface Check {
  name: string;
  run(signal: AbortSignal): Promise<Outcome>;
  /** Needs what this one makes. */
  after?: string;
  browser?: true;
}

type Run = Check['run'];

/** After this time a check is ended and has failed. */
const MINUTES = 25;

/** Runs a tool; without a count of its own it is one check that passes or fails. */
const tool =
  (args: readonly string[], count?: (output: string) => Omit<Outcome, 'output'>): Run =>
  async (signal) => {
    const child = startNode(args, { FORCE_COLOR: process.stdout.isTTY ? '1' : '0' }, signal);
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream?.setEncoding('utf8').on('data', (text: string) => (output += text));
    const ok = (await ended(child)) === 0;
    if (!count) return { passed: Number(ok), failed: Number(!ok), output };
    const counted = count(stripVTControlCharacters(output));
    // A runner that failed without a failed test, or ran none, has failed all the same.
    const lost = counted.failed === 0 && (!ok || counted.passed === 0);
    return { ...counted, failed: counted.failed + Number(lost), output };
  };

function numberBefore(word: string, text: string): number {
  return Number(new RegExp(`(\\d+) ${word}`).exec(text)?.[1] ?? 0);
}

/** "Tests  1 failed | 112 passed | 2 skipped (115)" */
function vitest(output: string): Omit<Outcome, 'output'> {
  const line = /^ *Tests .*$/gm.exec(output)?.[0] ?? '';
  return { passed: numberBefore('passed', line), failed: numberBefore('failed', line), skipped: numberBefore('skipped', line) };
}

/** A line each at the end: "1 failed", "2 skipped", "1 flaky", "1 did not run", "40 passed (12.3s)" */
function playwright(output: string): Omit<Outcome, 'output'> {
  const end = output.split('\n').filter((line) => /^ {2}\d+ (passed|failed|flaky|skipped|did not run|interrupted)\b/.test(line));
  const count = (word: string): number => numberBefore(word, end.join('\n'));
  return {
    passed: count('passed') + count('flaky'),
    again: count('flaky'),
    failed: count('failed') + count('interrupted') + count('did not run'),
    skipped: count('skipped'),
  };
}

const types = (name: string, project: string): Check => ({
  name: `types of ${name}`,
  run: tool([packageProgram('typescript', 'bin/tsc'), '--noEmit', '--project', project]),
});

/* The longest roads first. The types of the console and its tests are checked where these are built. */
const ALL: Check[] = [
  {
    name: 'production build',
    run: async (signal) => {
      const { built, output } = await buildConsole('demo', DEMO_CONSOLE, signal);
      return { passed: Number(built), failed: Number(!built), output };
    },
  },
  { name: 'unit tests of the console', run: tool([...ANGULAR, 'test', '--watch=false'], vitest) },
  { name: 'lint', run: tool([packageProgram('eslint', 'bin/eslint.js'), '--max-warnings=0', '.']) },
  {
    name: 'unit tests of the demo backend',
    run: tool([packageProgram('vitest', 'vitest.mjs'), 'run', '--config', 'demo-backend/vitest.config.ts'], vitest),
  },
  { name: 'formatting', run: tool([packageProgram('prettier', 'bin/prettier.cjs'), '--check', '.']) },
  types('the demo backend', 'demo-backend'),
  types('the scripts and browser tests', 'scripts'),
  types('the push worker', 'src/sw'),
  {
    name: 'transfer limits',
    after: 'production build',
    browser: true,
    run: async () => {
      const { held, report } = await weighPages(DEMO_CONSOLE);
      return { passed: Number(held), failed: Number(!held), output: report };
    },
  },
  {
    name: 'browser tests',
    after: 'production build',
    browser: true,
    run: tool([packageProgram('@playwright/test', 'cli.js'), 'test', '--reporter=list'], playwright),
  },
];

const wanted = process.argv.slice(2);
const chosen = wanted.length ? ALL.filter((check) => wanted.some((word) => check.name.includes(word))) : ALL;

// Looked for, or installed, while the first checks run.
const browser = chosen.some((check) => check.browser) ? ensureBrowser() : undefined;
browser?.catch(() => undefined);

// Each of the large ones takes some two cores and two gigabytes.
let freeLanes = Math.max(1, Math.min(Math.floor(availableParallelism() / 2), Math.floor(freemem() / 2.5e9)));
const queue: (() => void)[] = [];

function enterLane(urgent: boolean): Promise<void> {
  if (freeLanes > 0) {
    freeLanes--;
    return Promise.resolve();
  }
  return new Promise((resolve) => (urgent ? queue.unshift(resolve) : queue.push(resolve)));
}

function leaveLane(): void {
  const next = queue.shift();
  if (next) next();
  else freeLanes++;
}

async function outcomeOf(check: Check): Promise<Outcome> {
  const limit = new AbortController();
  let alarm: NodeJS.Timeout | undefined;
  const tooLate = new Promise<Outcome>((resolve) => {
    alarm = setTimeout(() => {
      limit.abort();
      // What has been said until then is worth reading, if it comes.
      alarm = setTimeout(() => {
        resolve({ passed: 0, failed: 1, output: '' });
      }, 5000);
    }, MINUTES * 60_000);
  });
  const run = async (): Promise<Outcome> => {
    if (check.browser) process.env['CHROME_BIN'] = await browser;
    return check.run(limit.signal);
  };
  try {
    const outcome = await Promise.race([run(), tooLate]);
    if (!limit.signal.aborted) return outcome;
    return { ...outcome, failed: Math.max(outcome.failed, 1), output: `${outcome.output}\nEnded after ${MINUTES} minutes.` };
  } catch (error) {
    return { passed: 0, failed: 1, output: error instanceof Error ? (error.stack ?? error.message) : String(error) };
  } finally {
    clearTimeout(alarm);
  }
}

const sum = { passed: 0, failed: 0, skipped: 0 };
const results = new Map<string, Promise<boolean>>();

async function carryOut(check: Check): Promise<boolean> {
  if (check.after && (await results.get(check.after)) === false) {
    console.log(`– ${check.name}: not run, because the ${check.after} failed`);
    return false;
  }
  await enterLane(!!check.after);
  const since = Date.now();
  const { passed, failed, skipped = 0, again = 0, output } = await outcomeOf(check);
  leaveLane();

  sum.passed += passed;
  sum.failed += failed;
  sum.skipped += skipped;
  const time = `${((Date.now() - since) / 1000).toFixed(1)} s`.padStart(8);
  const tests =
    passed + failed > 1
      ? `   ${passed} passed${failed ? `, ${failed} failed` : ''}${again ? `, ${again} of them at the second try` : ''}`
      : '';
  console.log(`${failed ? '✗' : '✓'} ${check.name.padEnd(32)}${time}${tests}`);
  if (failed || again) console.log(`\n${output.trimEnd()}\n`);
  return !failed;
}

for (const check of chosen) results.set(check.name, carryOut(check));
await Promise.all(results.values());

console.log(`\n${sum.passed} passed, ${sum.failed} failed${sum.skipped ? `, ${sum.skipped} skipped` : ''}`);
// Nothing that a check left behind may keep the command alive.
process.exit(sum.failed || !sum.passed ? 1 : 0);
