/*
 * `npm run bench -- /empleados`: how long a person waits, in the optimised console and a real browser, at full
 * speed and with the processor slowed four times. Medians of several rounds. It judges nothing.
 */
import { Browser, chromium, Page } from '@playwright/test';
import { parseArgs } from 'node:util';
import { ensureBrowser } from './browser';
import { DemoBackend } from './demo-backend';
import { ensureDemoConsole } from './console-build';

/**
 * Both counts stay text here and become numbers where they are used: `--rounds 3` measures three
 * rounds at each speed, after one that isn't counted.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { rounds: { type: 'string', default: '5' }, turns: { type: 'string', default: '100' } },
});
/**
 * This must also be, letter for letter, the href of an entry in the sidebar, because `round` looks
 * for the link by it.
 */
const [list = '/empleados'] = positionals;

interface Stopwatch {
  /** ms from opening the page until something is there and the page is free to answer. */
  usable: (selector: string) => Promise<number>;
  /** ms from the latest press of a key or button until something is there. */
  since: (selector: string) => Promise<number>;
  /** ms from the next press of a key or button until other rows are painted. */
  otherRows: () => Promise<number>;
  /**
   * ms of the longest task reported so far, 0 while there was none; browsers report a task as long
   * only from 50 ms on.
   */
  longestTask: () => number;
}
declare global {
  interface Window {
    stopwatch: Stopwatch;
  }
}

/** Runs in the page, before its own scripts. */
function installStopwatch(): void {
  // An event's timeStamp and performance.now() count from the same start, so one can be taken from
  // the other. Before the first press it is 0, and times then count from the opening of the page.
  let pressed = 0;
  // Listening on the window in the capture phase sees a press before the page's own handlers do,
  // even where one of them stops the event.
  for (const type of ['click', 'keydown']) window.addEventListener(type, (event) => (pressed = event.timeStamp), true);
  let longest = 0;
  new PerformanceObserver((tasks) => {
    for (const task of tasks.getEntries()) longest = Math.max(longest, task.duration);
  }).observe({ type: 'longtask', buffered: true });

  // Looks at once and then before each frame. The answer comes from a timer, which can't run while
  // the page is still busy, so work that blocks it counts as waiting too.
  const until = (ready: () => boolean): Promise<number> =>
    new Promise((resolve) => {
      const look = (): void => {
        if (ready())
          setTimeout(() => {
            resolve(performance.now());
          });
        else requestAnimationFrame(look);
      };
      look();
    });
  const rows = (): string => document.querySelector('tbody')?.textContent ?? '';

  window.stopwatch = {
    usable: (selector) => until(() => !!document.querySelector(selector)),
    since: async (selector) => (await until(() => !!document.querySelector(selector))) - pressed,
    // The rows are read at the call, so it has to be called before the press. A table that is
    // empty while it loads doesn't count as other rows; the new ones must read differently from
    // the old.
    otherRows: async () => {
      const before = rows();
      return (await until(() => rows() !== before && !!rows())) - pressed;
    },
    longestTask: () => longest,
  };
}

const FIRST_ROW = 'tbody > tr';
const NEXT = 'button.p-paginator-next';

/**
 * Each call makes a context of its own, so nothing cached or stored by an earlier measure shortens
 * this one. Stopwatch, session and slowdown must be in place before `goto`; that returns as soon
 * as the answer begins to arrive, so the measures can start while the page loads.
 */
async function open(browser: Browser, url: string, slowdown: number, session?: string): Promise<Page> {
  const context = await browser.newContext({ viewport: { width: 1366, height: 800 }, locale: 'es-CO', timezoneId: 'America/Bogota' });
  // Our compiler names functions by a call that the page doesn't know.
  await context.addInitScript(`const __name = (value) => value; (${installStopwatch.toString()})()`);
  // Written before the console's scripts run, so that it opens signed in. The key has to match
  // SESSION_KEY in demo-backend.ts.
  if (session)
    await context.addInitScript((state) => {
      localStorage.setItem('mv_auth_state_v1', state);
    }, session);
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.goto(url, { waitUntil: 'commit' });
  return page;
}

/**
 * On the last page it goes back to the first, so that any number of turns can follow one another
 * however short the list is.
 */
async function turnPage(page: Page): Promise<number> {
  const next = page.locator(NEXT).first();
  // Not awaited yet: the old rows must be read before the click, and the promise resolves only
  // after it.
  const rows = page.evaluate(() => window.stopwatch.otherRows());
  await ((await next.isEnabled()) ? next : page.locator('button.p-paginator-first').first()).click();
  return rows;
}

/** One round: what each measure took, in ms. */
async function round(browser: Browser, backend: DemoBackend, slowdown: number): Promise<Record<string, number>> {
  const signIn = await open(browser, `${backend.url}/auth/login`, slowdown);
  const form = await signIn.evaluate(() => window.stopwatch.usable('input:not([disabled])'));
  await signIn.context().close();

  const session = JSON.stringify(await backend.signIn());
  const home = await open(browser, backend.url, slowdown, session);
  const entry = home.locator(`.layout-sidebar a[href="${list}"]`);
  // Otherwise what the home page itself still loads would count in the time from the press to the
  // first row.
  await home.waitForLoadState('networkidle');
  // Its section may be folded.
  await entry.dispatchEvent('click');
  // The dispatched click reaches the stopwatch's listener like a real one. The link has to open
  // within the same document, because a new one would start a new stopwatch.
  const opened = await home.evaluate((row) => window.stopwatch.since(row), FIRST_ROW);
  await home.context().close();

  const page = await open(browser, backend.url + list, slowdown, session);
  const first = await page.evaluate((row) => window.stopwatch.usable(row), FIRST_ROW);
  const next = await turnPage(page);

  // The first run of four or more letters in the last row, so that the search has something to
  // find. With "Pérez", "Pére" is typed first and "z" is the key that is measured.
  const word = /\p{L}{4,}/u.exec((await page.locator(FIRST_ROW).last().textContent()) ?? '')?.[0] ?? 'mar';
  await page.locator('input[type=search], input[placeholder^="Buscar"]').first().click();
  await page.keyboard.type(word.slice(0, -1));
  // Started before the last letter for the same reason as in `turnPage`; awaited only once that
  // letter is typed.
  const found = page.evaluate(() => window.stopwatch.otherRows());
  await page.keyboard.type(word.slice(-1));
  const search = await found;

  // Covers this tab alone, from its loading to the search; the sign-in and home pages had
  // stopwatches of their own.
  const longest = await page.evaluate(() => window.stopwatch.longestTask());
  await page.context().close();
  return {
    'sign-in form takes input': form,
    'press on the menu to the first row': opened,
    [`first row of ${list} in a new tab`]: first,
    'press on next page to its rows': next,
    'last key of a search to its rows': search,
    'longest task': longest,
  };
}

async function heapAfterTurns(browser: Browser, backend: DemoBackend, turns: number): Promise<number> {
  const page = await open(browser, backend.url + list, 1, JSON.stringify(await backend.signIn()));
  await page.locator(FIRST_ROW).first().waitFor();
  for (let turn = 0; turn < turns; turn++) await turnPage(page);
  const devtools = await page.context().newCDPSession(page);
  // Without this, garbage that merely hasn't been collected yet would look like memory that the
  // page still holds.
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  await page.context().close();
  return usedSize / 1e6;
}

/**
 * Sorts a copy. Five numbers give the third; an even count gives the upper of the middle two, so
 * 1, 2, 3, 9 gives 3. No numbers give NaN.
 */
function median(numbers: readonly number[]): number {
  return numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)] ?? NaN;
}

await ensureDemoConsole();
// Both are disposed of when the program ends, also by an error, in reverse order: first the
// browser, then the backend.
await using backend = await DemoBackend.start();
await using browser = await chromium.launch({ executablePath: await ensureBrowser() });
const columns = new Map<number, Record<string, number>[]>();
for (const slowdown of [1, 4]) {
  const rounds: Record<string, number>[] = [];
  await round(browser, backend, slowdown); // the first one warms up
  for (let i = 0; i < Number(values.rounds); i++) rounds.push(await round(browser, backend, slowdown));
  columns.set(slowdown, rounds);
}

const line = (label: string, ...cells: string[]): string => label.padEnd(36) + cells.map((cell) => cell.padStart(14)).join('');
console.log(`\n${line(`Medians of ${values.rounds} rounds`, 'full speed', '4 × slower')}`);
// The first round at full speed names the measures, so every round must use the same labels. With
// `--rounds 0` no line is printed here.
for (const measure of Object.keys(columns.get(1)?.[0] ?? {})) {
  console.log(
    line(measure, ...[...columns.values()].map((rounds) => `${Math.round(median(rounds.map((taken) => taken[measure] ?? NaN)))} ms`)),
  );
}
console.log(
  line(`heap after ${values.turns} page turns`, `${(await heapAfterTurns(browser, backend, Number(values.turns))).toFixed(1)} MB`),
);
