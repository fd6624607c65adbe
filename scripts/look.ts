/*
 * Opens addresses of the console in a browser, plays the steps of the command line on them and
 * saves pictures in .demo/look. The options are read once and shared by the functions below.
 * Everyone needed is signed in first; then six workers take the views, one for each address and
 * width, from a common queue. A step that fails is reported and sets the exit code, but the
 * pictures are still taken.
 */
import type { AuthState } from '@core/session/session';
import { chromium, Locator, Page } from '@playwright/test';
import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { ensureBrowser } from './browser';
import { ensureDemoConsole } from './console-build';
import { DemoBackend, SESSION_KEY, SUPERADMIN } from './demo-backend';
import { findRunning } from './running';
import { addressOf, readScreens, visitorOf } from './screens';

const HELP = `Takes pictures of addresses of the console, 1366 and 390 px wide, light and dark.

  npm run look -- /empleados /sos                     as it opens
  npm run look -- --all                               all screens
  npm run look -- /empleados --click "Nuevo empleado" after a step; several follow one another
       --fill "Cédula=123"  --press Escape            other steps
       --fail /employees    --slow /employees         that request fails, or stays without an answer
       --empty /employees                             that list has no rows
       --long                                         names as long as they come
       --width 390  --light  --dark  --full           only these; the whole length of the page
       --as 1130245678                                another person, by document number
       --port 4200                                    the console that runs there

It looks at the \`npm start\` that runs in this folder; without one it builds the console and serves it for itself.`;

/**
 * `values` gathers each option by its name and so loses which step came first; `tokens` keeps the
 * order in which they were typed.
 */
const { values, positionals, tokens } = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    help: { type: 'boolean' },
    all: { type: 'boolean' },
    long: { type: 'boolean' },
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
if (values.help || !(positionals.length || values.all)) {
  console.log(HELP);
  process.exit(0);
}

const OUT = '.demo/look';
/** For a step whose target isn't there, in ms. */
const PATIENCE = 10_000;

/** Answers of the backend as they are on a bad day: made in this browser, so that nobody else is disturbed. */
async function disturb(page: Page): Promise<void> {
  // Compares the end of the path without its query: `/employees` meets /api/v1/employees?page=2
  // but not /api/v1/employees/7.
  const at = (path: string) => (url: URL) => url.pathname.endsWith(`/api/v1${path}`);
  // Registered first on purpose or not, its place matters: Playwright asks the route added last
  // first, so fail, slow and empty go before this one where both match.
  if (values.long)
    await page.route(/\/api\/v1\//, async (route) => {
      const response = await route.fetch();
      // An answer that isn't JSON, such as a file, is passed on as it came.
      const json = (await response.json().catch(() => undefined)) as unknown;
      await route.fulfill(json === undefined ? { response } : { response, json: lengthen(json) });
    });
  for (const path of values.fail)
    await page.route(at(path), (route) => route.fulfill({ status: 500, json: { message: 'internal_error' } }));
  // A handler that does nothing leaves the request open until the routes are taken away at the end
  // of `look`.
  for (const path of values.slow) await page.route(at(path), () => undefined);
  for (const path of values.empty) await page.route(at(path), (route) => route.fulfill({ json: { items: [], total: 0 } }));
}

/** Keys of an answer that hold what people, sites and companies are called. */
const NAME = /(name|nombres?|apellidos|raz[oó]n_?social|empresa|cliente|sede|cargo|title|titulo)$/i;

/** Made longer in each answer alike, so that what belongs together still finds itself. */
function lengthen(answer: unknown, key = ''): unknown {
  // Items inherit the key of their list, so names in a plain list of texts are lengthened too.
  if (Array.isArray(answer)) return answer.map((item) => lengthen(item, key));
  if (answer && typeof answer === 'object')
    return Object.fromEntries(Object.entries(answer).map(([name, value]) => [name, lengthen(value, name)]));
  // Only texts with a space grow, which spares codes and single words: under `nombre`, "Ana Ruiz"
  // becomes "Ana Ruiz de los Ángeles Echeverría", while "activo" stays.
  return typeof answer === 'string' && NAME.test(key) && answer.includes(' ') ? `${answer} de los Ángeles Echeverría` : answer;
}

/** What people can press, by the name that it has on the screen. */
const PRESSABLE = ['button', 'link', 'tab', 'menuitem', 'option', 'combobox', 'radio', 'checkbox', 'switch'] as const;

/** Dialogs and lists that lie over the page come first, the uppermost before the others. */
async function onTop(page: Page, target: Locator): Promise<Locator> {
  const seen = target.filter({ visible: true });
  // Layers are the children of body beside the app itself. They are walked from the last to the
  // first, since a later one is taken to lie above. If none holds the target, the page itself is
  // searched, and the locator returned may then match nothing.
  for (const layer of (await page.locator('body > :not(app-root)').all()).reverse()) {
    const inside = layer.locator(seen);
    if (await inside.count()) return inside.first();
  }
  return seen.first();
}

async function takeSteps(page: Page): Promise<void> {
  // Options that aren't steps are passed over without waiting: those without a value here, others
  // such as `--width` at the last `else`.
  for (const token of tokens) {
    if (token.kind !== 'option' || token.value === undefined) continue;
    const text = token.value;
    if (token.name === 'click') {
      // Any of the roles will do, and part of the name is enough. Only when none matches is a text
      // looked for, which must then be exact.
      const named = PRESSABLE.map((role) => page.getByRole(role, { name: text })).reduce((one, other) => one.or(other));
      // The label of a select bears its name too, but opens nothing.
      const target = await onTop(page, named);
      await ((await target.count()) ? target : await onTop(page, page.getByText(text, { exact: true }))).click({ timeout: PATIENCE });
    } else if (token.name === 'fill') {
      // Only the first equals sign divides: "Nota=a=b" fills "a=b" into the field Nota.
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
  // With `--slow` the network never falls idle once such a request is open, so the wait is cut
  // from 8 s to 1.5 s. Running out of time is no error here.
  await page.waitForLoadState('networkidle', { timeout: values.slow.length ? 1500 : 8000 }).catch(() => undefined);
  await page.waitForTimeout(400);
}

const running = values.port ? `http://127.0.0.1:${values.port}` : await findRunning();
if (!running) await ensureDemoConsole();
// A console that ran before keeps running: `at` holds no process, so disposing of it stops
// nothing. One started here ends with the program.
await using backend = running ? DemoBackend.at(running) : await DemoBackend.start();

mkdirSync(OUT, { recursive: true });
await using browser = await chromium.launch({ executablePath: await ensureBrowser() });

interface View {
  address: string;
  /** Nobody is signed in at the pages for outsiders. */
  session: AuthState | null;
  width: number;
}

async function look({ address, session, width }: View): Promise<void> {
  // A context for each view keeps sessions and disturbances apart while six run at once. The
  // session lies in localStorage before the page opens. A width of 390 gets a height of 844, and
  // from 700 on it is 800.
  const context = await browser.newContext({
    viewport: { width, height: width < 700 ? 844 : 800 },
    locale: 'es-CO',
    timezoneId: 'America/Bogota',
    storageState: {
      cookies: [],
      origins: session ? [{ origin: backend.url, localStorage: [{ name: SESSION_KEY, value: JSON.stringify(session) }] }] : [],
    },
  });
  const page = await context.newPage();
  page.on('pageerror', (error) => {
    console.error(`${address}: ${error.message}`);
  });
  // Before `goto`, or the first requests would get past the routes.
  await disturb(page);
  await page.goto(backend.url + address);
  await settle(page);
  // What the screen shows instead tells most about a step that failed.
  await takeSteps(page).catch((error: unknown) => {
    console.error(`${address}, ${width} px: ${String(error)}`);
    process.exitCode = 1;
  });
  // Both pictures come from the same page with only the class changed, so the steps are played
  // once.
  for (const mode of ['light', 'dark'] as const) {
    // Neither flag, or both, gives both modes.
    if ((values.light || values.dark) && !values[mode]) continue;
    await page.evaluate((dark) => document.documentElement.classList.toggle('app-dark', dark), mode === 'dark');
    await page.waitForTimeout(300);
    // "/empleados/7?tab=sos" at 390 becomes "empleados-7-tab-sos-390-light.png"; "/" leaves
    // nothing and is called "inicio".
    const name = `${address.replace(/[^\w-]+/g, '-').replace(/^-|-$/g, '') || 'inicio'}-${width}-${mode}.png`;
    await page.screenshot({ path: `${OUT}/${name}`, fullPage: values.full });
    console.log(`${process.cwd()}/${OUT}/${name}`);
  }
  // What is still on its way would end the program.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await context.close();
}

const person = values.as ?? SUPERADMIN;
const visits: { address: string; visitor: string | null }[] = positionals.map((address) => ({ address, visitor: person }));
if (values.all)
  for (const screen of readScreens()) {
    const visitor = visitorOf(screen);
    // `--as` takes the place of the superadmin only; screens meant for somebody else, or for
    // nobody signed in, keep their visitor.
    visits.push({ address: await addressOf(screen, backend), visitor: visitor === SUPERADMIN ? person : visitor });
  }

// One after another: a person's newer code takes the place of the older one.
const sessions = new Map<string, AuthState>();
// Each person signs in once, and all of their views share that session.
for (const { visitor } of visits) if (visitor && !sessions.has(visitor)) sessions.set(visitor, await backend.signIn(visitor));

/**
 * Two addresses at the two usual widths make four views.
 */
const views = visits.flatMap(({ address, visitor }) =>
  values.width.map((width): View => ({ address, session: (visitor && sessions.get(visitor)) || null, width: Number(width) })),
);
/**
 * One iterator for all the workers: each takes the next view when it is free, so none is taken
 * twice.
 */
const next = views.values();
await Promise.all(
  Array.from({ length: 6 }, async () => {
    for (const view of next) await look(view);
  }),
);
