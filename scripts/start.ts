/*
 * `npm start`: the console and its demo backend, each anew when its code changes. Their own talk stays away;
 * errors come through, and so do the messages that the backend would send, one-time codes among them.
 */
import { parseArgs } from 'node:util';
import { DEMO_PASSWORD, PEOPLE } from '../demo-backend/company/people';
import { freePort } from './ports';
import { ANGULAR, ended, packageProgram, startNode } from './processes';
import { buildPushWorker } from './push-worker';
import { announce } from './running';

const { values } = parseArgs({ options: { port: { type: 'string', default: '4200' } } });

const port = await freePort(Number(values.port));
const backendPort = await freePort(port + 1);
const filesPort = await freePort(backendPort + 1);
const url = `http://127.0.0.1:${port}`;
const env = { DEMO_PORT: String(backendPort), DEMO_FILES_PORT: String(filesPort), DEMO_CONSOLE_URL: url, DEMO_ALIVE: '1' };

console.log('Starting …');
await buildPushWorker();

const backend = startNode([packageProgram('tsx', 'dist/cli.mjs'), 'watch', '--clear-screen=false', 'demo-backend/main.ts'], env);
let ready = false;
backend.stdout?.setEncoding('utf8').on('data', (text: string) => {
  if (ready) process.stdout.write(text);
});
backend.stderr?.pipe(process.stderr);

const site = startNode([...ANGULAR, 'serve', '--port', String(port), '--proxy-config', 'scripts/proxy.conf.mjs'], env);
site.stderr?.pipe(process.stderr);
site.stdout?.setEncoding('utf8').on('data', (text: string) => {
  if (ready || !text.includes('Local:')) return;
  ready = true;
  announce(url);
  console.log(`
  The console is at ${url}   (Ctrl-C ends it)

  Sign in with one of these numbers and the password ${DEMO_PASSWORD}. The one-time code then appears here.

${PEOPLE.map(({ cedula, who }) => `    ${cedula.padEnd(12)}${who}`).join('\n')}
`);
});
process.exitCode = await ended(site);
