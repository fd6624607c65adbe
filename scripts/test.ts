/*
 * `npm test`: everything that has to hold before a change is taken in, as much at a time as the machine carries.
 * Names or parts of them choose among the checks: `npm test -- lint unit`.
 */
import { freemem, availableParallelism } from 'node:os';
import { stripVTControlCharacters } from 'node:util';
import { ensureBrowser } from './browser';
import { buildDemo } from './demo-build';
import { ANGULAR, ended, packageProgram, startNode } from './processes';

interface Outcome {
  passed: number;
  failed: number;
  skipped?: number;
  output: string;
}

interface Check {
  name: string;
  run(): Promise<Outcome>;
  /** Needs what this one makes. */
  after?: string;
}

/** Runs a tool; without a count of its own it is one check that passes or fails. */
async function tool(args: readonly string[], count?: (output: string) => Omit<Outcome, 'output'>): Promise<Outcome> {
  const child = startNode(args, { FORCE_COLOR: process.stdout.isTTY ? '1' : '0' });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream?.setEncoding('utf8').on('data', (text: string) => (output += text));
  const ok = (await ended(child)) === 0;
  if (!count) return { passed: Number(ok), failed: Number(!ok), output };
  const counted = count(stripVTControlCharacters(output));
  // A runner that failed without a failed test, or ran none, has failed all the same.
  const lost = counted.failed === 0 && (!ok || counted.passed === 0);
  return { ...counted, failed: counted.failed + Number(lost), output };
}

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
    passed: count('passed'),
    failed: count('failed') + count('flaky') + count('interrupted') + count('did not run'),
    skipped: count('skipped'),
  };
}

const types = (name: string, project: string): Check => ({
  name: `types of ${name}`,
  run: () => tool([packageProgram('typescript', 'bin/tsc'), '--noEmit', '--project', project]),
});

/* The longest roads first. The types of the console and its tests are checked where these are built. */
const ALL: Check[] = [
  {
    name: 'production build',
    run: async () => {
      const { built, output } = await buildDemo();
      return { passed: Number(built), failed: Number(!built), output };
    },
  },
  { name: 'unit tests of the console', run: () => tool([...ANGULAR, 'test', '--watch=false'], vitest) },
  { name: 'lint', run: () => tool([packageProgram('eslint', 'bin/eslint.js'), '--max-warnings=0', '.']) },
  {
    name: 'unit tests of the demo backend',
    run: () => tool([packageProgram('vitest', 'vitest.mjs'), 'run', '--config', 'demo-backend/vitest.config.ts'], vitest),
  },
  { name: 'formatting', run: () => tool([packageProgram('prettier', 'bin/prettier.cjs'), '--check', '.']) },
  types('the demo backend', 'demo-backend'),
  types('the scripts and browser tests', 'scripts'),
  types('the push worker', 'src/sw'),
  { name: 'transfer limits', after: 'production build', run: () => tool(['scripts/run.mjs', 'limits']) },
  {
    name: 'browser tests',
    after: 'production build',
    run: () => tool([packageProgram('@playwright/test', 'cli.js'), 'test', '--reporter=list'], playwright),
  },
];

const wanted = process.argv.slice(2);
const chosen = wanted.length ? ALL.filter((check) => wanted.some((word) => check.name.includes(word))) : ALL;

// Each of the large ones takes some two cores and two gigabytes.
const lanes = Math.max(1, Math.min(Math.floor(availableParallelism() / 2), Math.floor(freemem() / 2.5e9)));

const started = Date.now();
const sum = { passed: 0, failed: 0, skipped: 0 };
const done = new Map<string, boolean>();
const seconds = (since: number): string => `${((Date.now() - since) / 1000).toFixed(1)} s`.padStart(8);

async function carryOut(check: Check): Promise<void> {
  const since = Date.now();
  const {
    passed,
    failed,
    skipped = 0,
    output,
  } = await check.run().catch((error: unknown) => ({ passed: 0, failed: 1, skipped: 0, output: String(error) }));
  sum.passed += passed;
  sum.failed += failed;
  sum.skipped += skipped;
  done.set(check.name, failed === 0);
  const tests = passed + failed > 1 ? `${passed} passed${failed ? `, ${failed} failed` : ''}` : '';
  console.log(`${failed ? '✗' : '✓'} ${check.name.padEnd(32)}${seconds(since)}  ${tests}`);
  if (failed) console.log(`\n${output.trimEnd()}\n`);
}

ensureBrowser();
const waiting = [...chosen];
const running = new Set<Promise<void>>();
while (waiting.length || running.size) {
  const next = waiting.findIndex(({ after }) => !after || done.has(after) || !chosen.some((check) => check.name === after));
  if (running.size < lanes && next >= 0) {
    const [check] = waiting.splice(next, 1);
    if (!check) break;
    if (check.after && done.get(check.after) === false) {
      console.log(`– ${check.name}: not run, because the ${check.after} failed`);
      continue;
    }
    const run = carryOut(check).finally(() => running.delete(run));
    running.add(run);
  } else {
    await Promise.race(running);
  }
}

console.log(`\nTook ${seconds(started).trim()}.`);
console.log(`${sum.passed} passed, ${sum.failed} failed${sum.skipped ? `, ${sum.skipped} skipped` : ''}`);
process.exitCode = sum.failed || !sum.passed ? 1 : 0;
