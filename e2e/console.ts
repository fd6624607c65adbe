import { APIRequestContext, expect, Page, test as base } from '@playwright/test';
import { AuthState, tokenEnd } from '@core/session/session';
import { DemoBackend, SESSION_KEY, SUPERADMIN } from '../scripts/demo-backend';

export { expect };

interface Console {
  /** Document number of who is signed in when the page opens; null: nobody. `test.use({ person: null })` */
  person: string | null;
  /** What the browser may complain about in this test; anything else makes it fail. */
  tolerated: RegExp | null;
  complaints: string[];
  /** Somebody of human resources, at work elsewhere: `colleague.put('employees/…', { data })`. */
  colleague: APIRequestContext;
}

interface Company {
  /** A demo backend of this worker's own, which also serves the console. */
  backend: DemoBackend;
  sessions: Map<string, AuthState>;
}

export const test = base.extend<Console, Company>({
  backend: [
    // eslint-disable-next-line no-empty-pattern -- the runner reads the names of the needed fixtures here
    async ({}, use) => {
      const backend = await DemoBackend.start();
      await use(backend);
      await backend.stop();
    },
    { scope: 'worker' },
  ],
  // eslint-disable-next-line no-empty-pattern
  sessions: [async ({}, use) => use(new Map()), { scope: 'worker' }],

  person: [SUPERADMIN, { option: true }],
  tolerated: [null, { option: true }],
  baseURL: ({ backend }, use) => use(backend.url),

  storageState: async ({ backend, sessions, person }, use) => {
    if (!person) return use({ cookies: [], origins: [] });
    let session = sessions.get(person);
    // A session that is renewed in one test is worn out for the others.
    if (!session || (tokenEnd(session.accessToken ?? '') ?? 0) < Date.now() + 300_000) session = await backend.signIn(person);
    sessions.set(person, session);
    await use({ cookies: [], origins: [{ origin: backend.url, localStorage: [{ name: SESSION_KEY, value: JSON.stringify(session) }] }] });
  },

  colleague: async ({ backend, playwright }, use) => {
    const { accessToken } = await backend.signIn('31874520');
    const colleague = await playwright.request.newContext({
      baseURL: `${backend.url}/api/v1/`,
      extraHTTPHeaders: { Authorization: `Bearer ${accessToken ?? ''}` },
      failOnStatusCode: true,
    });
    await use(colleague);
    await colleague.dispose();
  },

  complaints: [
    async ({ context, backend, tolerated }, use) => {
      const complaints: string[] = [];
      const note = (text: string): void => {
        if (!tolerated?.test(text)) complaints.push(text);
      };
      context.on('console', (message) => {
        if (message.type() === 'error') note(`${message.text()} ${message.location().url}`);
      });
      context.on('weberror', (error) => {
        note(String(error.error()));
      });
      await use(complaints);
      await backend.mend();
      expect(complaints).toEqual([]);
    },
    { auto: true },
  ],
});

/** Until the page hears what others do: `const live = liveConnection(page)` before it opens, `await live` before they do it. */
export async function liveConnection(page: Page): Promise<void> {
  const socket = await page.waitForEvent('websocket');
  await socket.waitForEvent('framereceived', ({ payload }) => payload.toString().startsWith('40'));
}

/** Until the open page has fetched what it fetches ahead, once it has nothing else to do. */
export async function fetchedAhead(page: Page): Promise<void> {
  let last = Date.now();
  const note = (): void => {
    last = Date.now();
  };
  for (const event of ['request', 'requestfinished'] as const) page.on(event as 'request', note);
  await page.evaluate(() => new Promise((done) => requestIdleCallback(done)));
  note();
  await expect.poll(() => Date.now() - last).toBeGreaterThan(1000);
}

/** Puts a session of one's own into a browser that has none. */
export async function startWith(page: Page, session: AuthState, url = ''): Promise<void> {
  await page.goto(`${url}/auth/login`);
  await page.evaluate(
    ([key, state]) => {
      localStorage.setItem(key, state);
    },
    [SESSION_KEY, JSON.stringify(session)] as const,
  );
}
