import { chromium, Locator, Page } from '@playwright/test';
import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { ensureBrowser } from './browser';
import { ensureDemoConsole } from './console-build';
import { DemoBackend, SESSION_KEY } from './demo-backend';
import { findRunning } from './running';

const HELP = `Takes pictures of addresses of the console, 1366 and 390 px wide, light and dark.

  npm run look -- /empleados /sos                     as it opens
  npm run look -- /empleados --click "Nuevo empleado" after a step; several follow one another
       --fill "Cédula=123"  --press Escape            other steps
       --fail /employees    --slow /employees         that request fails, or stays without an answer
       --empty /employees                             that list has no rows
       --width 390  --light  --dark  --full           only these; the whole length of the page
       --as 1130245678                                another person, by document number
       --port 4200                                    the console that runs there

It looks at the \`npm start\` that runs in this folder; without one it builds the console and serves it for itself.`;

const { values, positionals, tokens } = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    help: { type: 'boolean' },
    click: { type: 'string', multiple: true },
    fill: { type: 'string', multiple: true },
    press: { type: 'string', multiple: true },
    fail: { type: 'string', multiple: true, default: [] },
    slow: { type: 'string', multiple: true, default: [] },
    empty: { type: 'string', multiple: true, default: [] },
    width: { type: 'string', multiple: true, default: ['1366', '390'] },
    light: { type: 'boolean' },
    dark: { type: 'boolean' },
    full: { type: 'boolean' },
    as: { type: 'string' },
    port: { type: 'string' },
  },
});
if (values.help || !positionals.length) {
  console.log(HELP);
  process.exit(0);
}

const OUT = '.demo/look';
/** For a step whose target isn't there, in ms. */
const PATIENCE = 10_000;

/** Answers of the backend as they are on a bad day: made in this browser, so that nobody else is disturbed. */
async function disturb(page: Page): Promise<void> {
  const at = (path: string) => (url: URL) => url.pathname.endsWith(`/api/v1${path}`);
  for (const path of values.fail)
    await page.route(at(path), (route) => route.fulfill({ status: 500, json: { message: 'internal_error' } }));
  for (const path of values.slow) await page.route(at(path), () => undefined);
  for (const path of values.empty) await page.route(at(path), (route) => route.fulfill({ json: { items: [], total: 0 } }));
}

/** What people can press, by the name that it has on the screen. */
const PRESSABLE = ['button', 'link', 'tab', 'menuitem', 'option', 'combobox', 'radio', 'checkbox', 'switch'] as const;

/** Dialogs and lists that lie over the page come first, the uppermost before the others. */
async function onTop(page: Page, target: Locator): Promise<Locator> {
  const seen = target.filter({ visible: true });
  for (const layer of (await page.locator('body > :not(app-root)').all()).reverse()) {
    const inside = layer.locator(seen);
    if (await inside.count()) return inside.first();
  }
  return seen.first();
}

async function takeSteps(page: Page): Promise<void> {
  for (const token of tokens) {
    if (token.kind !== 'option' || token.value === undefined) continue;
    const text = token.value;
    if (token.name === 'click') {
      const named = PRESSABLE.map((role) => page.getByRole(role, { name: text })).reduce((one, other) => one.or(other));
      // The label of a select bears its name too, but opens nothing.
      const target = await onTop(page, named);
      await ((await target.count()) ? target : await onTop(page, page.getByText(text, { exact: true }))).click({ timeout: PATIENCE });
    } else if (token.name === 'fill') {
      const [label = '', ...value] = text.split('=');
      await (await onTop(page, page.getByLabel(label))).fill(value.join('='), { timeout: PATIENCE });
    } else if (token.name === 'press') {
      await page.keyboard.press(text);
    } else continue;
    await settle(page);
  }
}

/** Until the page has what it asked for; a request without an answer holds nothing up. */
async function settle(page: Page): Promise<void> {
  await page.waitForLoadState('networkidle', { timeout: values.slow.length ? 1500 : 8000 }).catch(() => undefined);
  await page.waitForTimeout(400);
}

const running = values.port ? `http://127.0.0.1:${values.port}` : await findRunning();
if (!running) await ensureDemoConsole();
await using backend = running ? DemoBackend.at(running) : await DemoBackend.start();
const session = JSON.stringify(await backend.signIn(values.as));

mkdirSync(OUT, { recursive: true });
await using browser = await chromium.launch({ executablePath: await ensureBrowser() });

async function look(path: string, width: number): Promise<void> {
  const context = await browser.newContext({
    viewport: { width, height: width < 700 ? 844 : 800 },
    locale: 'es-CO',
    timezoneId: 'America/Bogota',
  });
  await context.addInitScript(
    ([key, state]) => {
      localStorage.setItem(key, state);
    },
    [SESSION_KEY, session] as const,
  );
  const page = await context.newPage();
  page.on('pageerror', (error) => {
    console.error(`${path}: ${error.message}`);
  });
  await disturb(page);
  await page.goto(backend.url + path);
  await settle(page);
  // What the screen shows instead tells most about a step that failed.
  await takeSteps(page).catch((error: unknown) => {
    console.error(`${path}, ${width} px: ${String(error)}`);
    process.exitCode = 1;
  });
  for (const mode of ['light', 'dark'] as const) {
    if ((values.light || values.dark) && !values[mode]) continue;
    await page.evaluate((dark) => document.documentElement.classList.toggle('app-dark', dark), mode === 'dark');
    await page.waitForTimeout(300);
    const name = `${path.replace(/[^\w-]+/g, '-').replace(/^-|-$/g, '') || 'inicio'}-${width}-${mode}.png`;
    await page.screenshot({ path: `${OUT}/${name}`, fullPage: values.full });
    console.log(`${process.cwd()}/${OUT}/${name}`);
  }
  await context.close();
}

await Promise.all(positionals.flatMap((path) => values.width.map((width) => look(path, Number(width)))));
