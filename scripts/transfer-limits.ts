import { BrowserContext, chromium } from '@playwright/test';
import { existsSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { ensureBrowser } from './browser';
import { contentsOf } from './console-build';
import { DemoBackend, SESSION_KEY } from './demo-backend';
import { BuiltFiles } from './packing';

/** What a person waits for on a slow line: kB that the page asks for, compressed and without fonts. */
const LIMITS = [
  { name: 'sign-in page', path: '/auth/login', there: 'mv-login', signedIn: false, kilobytes: 250 },
  // Some 110 of them come once the screen is there: the SOS panel with its sound, so that an alarm never waits for a
  // file, and the pack on which it stands, which the first list needs anyway.
  { name: 'frame with the dashboard', path: '/', there: 'mv-dashboard', signedIn: true, kilobytes: 540 },
];

const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css', '.svg': 'image/svg+xml' };
const FONT = /\.(woff2?|ttf|otf|eot)$/;

/** Serves a built console without a server; whatever backend it is built for, the demo's answers. */
async function serve(folder: string, context: BrowserContext, backend: DemoBackend): Promise<Set<string>> {
  const asked = new Set<string>();
  await context.route('**', async (route) => {
    const { pathname, search } = new URL(route.request().url());
    if (pathname.startsWith('/api/v1/')) {
      await route.fulfill({ response: await route.fetch({ url: backend.url + pathname + search }) });
      return;
    }
    const file = extname(pathname) ? pathname : '/index.html';
    if (!existsSync(join(folder, file))) return route.abort();
    asked.add(file);
    await route.fulfill({ body: readFileSync(join(folder, file)), contentType: TYPES[extname(file)] ?? 'application/octet-stream' });
  });
  return asked;
}

/** Until nothing more was asked for during a second. */
async function quiet(asked: Set<string>): Promise<void> {
  for (let before = -1; before !== asked.size;) {
    before = asked.size;
    await pause(1000);
  }
}

/** The packages or files of ours that make up most of each file. */
function mostOf(folder: string): (file: string) => string {
  const contents = JSON.parse(readFileSync(contentsOf(folder), 'utf8')) as BuiltFiles;
  return (file) => {
    const sizes = new Map<string, number>();
    for (const [input, { bytesInOutput }] of Object.entries(contents[file.slice(1)]?.inputs ?? {})) {
      const source = /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(input)?.[1] ?? input;
      sizes.set(source, (sizes.get(source) ?? 0) + bytesInOutput);
    }
    const largest = [...sizes].sort((a, b) => b[1] - a[1]).slice(0, 3);
    return largest.map(([source]) => source).join(', ');
  };
}

/** Opens a built console as a browser does and weighs what each page asked for. */
export async function weighPages(folder: string): Promise<{ held: boolean; report: string }> {
  await using backend = await DemoBackend.start();
  await using browser = await chromium.launch({ executablePath: await ensureBrowser() });
  const report: string[] = [];
  let held = true;
  for (const { name, path, there, signedIn, kilobytes } of LIMITS) {
    const context = await browser.newContext();
    const asked = await serve(folder, context, backend);
    if (signedIn)
      await context.addInitScript(([key, session]) => localStorage.setItem(key, session), [
        SESSION_KEY,
        JSON.stringify(await backend.signIn()),
      ] as const);
    const page = await context.newPage();
    await page.goto(`http://localhost${path}`);
    await page.locator(there).waitFor({ state: 'attached' });
    await quiet(asked);
    // What the page still asks for when it closes, on a busy machine, would end all checks.
    await context.unrouteAll({ behavior: 'ignoreErrors' });
    await context.close();

    const files = [...asked]
      .filter((file) => !FONT.test(file))
      .map((file) => ({ file, size: gzipSync(readFileSync(join(folder, file))).length / 1000 }))
      .sort((a, b) => b.size - a.size);
    const size = files.reduce((sum, file) => sum + file.size, 0);
    report.push(`${name}: ${size.toFixed(0)} kB of ${kilobytes}`);
    if (size <= kilobytes) continue;
    held = false;
    const source = mostOf(folder);
    report.push('  Too much. The heaviest files:');
    for (const { file, size } of files.slice(0, 12)) report.push(`  ${size.toFixed(1).padStart(7)} kB  ${file}  ${source(file)}`);
  }
  return { held, report: report.join('\n') };
}
