import { readdirSync, readFileSync } from 'node:fs';
import { callerFor } from './caller';
import { RunningDemo, startDemo } from './demo';
import { HeardRoute, hearing } from './heard-routes';
import { findAreas } from './world';

const writes: HeardRoute[] = [];
let demo: RunningDemo;
beforeAll(async () => {
  const areas = hearing(await findAreas(), (route) => {
    if (route.method !== 'get') writes.push(route);
  });
  demo = await startDemo({ employees: 60, areas });
});
afterAll(() => demo.close());

/** Every name under which some route reads a value of a body. */
function namesRead(): string[] {
  const root = new URL('../areas/', import.meta.url);
  const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter((name) => /(?<!\.spec)\.ts$/.test(name));
  const found = files.flatMap((name) =>
    Array.from(readFileSync(new URL(name, root), 'utf8').matchAll(/\w\['([a-z]\w*)'\]/g), ([, one]) => one!),
  );
  return [...new Set(found)];
}

it('no route fails over values of another kind', async () => {
  const names = namesRead();
  expect(names.length).toBeGreaterThan(200);
  const admin = callerFor(demo);
  const failed: string[] = [];
  vi.spyOn(console, 'error').mockImplementation((error) =>
    failed.push(
      String((error as Error).stack)
        .split('\n')
        .slice(0, 2)
        .join(' '),
    ),
  );
  const first = async (path: string): Promise<string> => {
    const { body } = await admin.get(`${path.split('/:')[0]!}?limit=1`);
    return body.items?.[0]?._id ?? 'x';
  };
  for (const { method, path } of writes.filter((one) => one.method !== 'delete' && !one.path.startsWith('/auth/'))) {
    const address = path.includes('/:') ? path.replace(/:\w+/g, await first(path)) : path;
    for (const value of [['x'], { x: 1 }, 5]) {
      const { status } = await admin.send(method.toUpperCase(), address, Object.fromEntries(names.map((name) => [name, value])));
      if (status >= 500) failed.push(`${method} ${path} ${JSON.stringify(value)}`);
    }
  }
  expect(failed).toEqual([]);
}, 120_000);
