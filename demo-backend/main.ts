/*
 * Starts the demo backend with settings from environment variables, prints its address and
 * outgoing messages, and closes it on SIGINT or SIGTERM before the process exits.
 */
import { startDemo } from './core/demo';
import { signingKey } from './core/signing-key';

// Days begin at midnight in Colombia, wherever this runs.
process.env['TZ'] = 'America/Bogota';

/**
 * Unset, empty, non-numeric and 0 all become undefined, so a default can step in: without any
 * setting, port is 4201 and filesPort 4202.
 */
const number = (name: string): number | undefined => Number(process.env[name]) || undefined;
const port = number('DEMO_PORT') ?? 4201;

const demo = await startDemo({
  port,
  filesPort: number('DEMO_FILES_PORT') ?? port + 1,
  employees: number('DEMO_EMPLOYEES'),
  tokenSeconds: number('DEMO_TOKEN_SECONDS'),
  consoleFolder: process.env['DEMO_DIST'],
  consoleUrl: process.env['DEMO_CONSOLE_URL'],
  alive: !!process.env['DEMO_ALIVE'],
  key: signingKey('.demo/signing-key'),
  print: ({ channel, to, subject, text, code, link }) => {
    console.log(`  ✉ ${channel} → ${to}: ${code ? `code ${code}` : (subject ?? text)}${link ? ` → ${link}` : ''}`);
  },
});

console.log(`The demo backend is at ${demo.url}.`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void demo.close().finally(() => process.exit(0)));
}
