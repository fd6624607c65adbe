import { existsSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { freePort } from './ports';
import { ANGULAR, ended, startNode, TYPESCRIPT_PROGRAM } from './processes';
import { announce } from './running';

const { values } = parseArgs({ options: { port: { type: 'string', default: '4200' } }, strict: true });

const port = await freePort(Number(values.port));
const backendPort = await freePort(port + 1);
const filesPort = await freePort(backendPort + 1);
const url = `http://127.0.0.1:${port}`;
const env = { DEMO_PORT: String(backendPort), DEMO_FILES_PORT: String(filesPort), DEMO_CONSOLE_URL: url };

console.log('Starting …');

if (existsSync('demo-backend/main.ts')) {
  const backend = startNode([...TYPESCRIPT_PROGRAM, 'demo-backend/main.ts'], env);
  backend.stdout?.pipe(process.stdout);
  backend.stderr?.pipe(process.stderr);
}

const site = startNode([...ANGULAR, 'serve', '--port', String(port), '--proxy-config', 'scripts/proxy.conf.mjs'], env);
// Its tables of files stay away; what has to be mended arrives as errors.
site.stderr?.pipe(process.stderr);
site.stdout?.setEncoding('utf8').on('data', (text: string) => {
  if (!text.includes('Local:')) return;
  announce(url);
  console.log(`\nThe console is at ${url}   (Ctrl-C ends it)\n`);
});
process.exitCode = await ended(site);
