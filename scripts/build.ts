/* `npm run build`: the console for the company's own backend, by src/settings/settings.ts, in dist/. */
import { findBrowser } from './browser';
import { buildConsole } from './console-build';
import { weighPages } from './transfer-limits';

const { built, output } = await buildConsole('production', 'dist');
if (!built) {
  console.error(output);
  process.exit(1);
}
console.log('The console is built: put what is in dist/ on the web server, and let it answer unknown addresses with index.html.');
if (findBrowser()) {
  const { held, report } = await weighPages('dist');
  console.log(report);
  process.exitCode = held ? 0 : 1;
} else {
  console.log('How much its pages load was not measured, because there is no Chromium here; `npm test` measures it too.');
}
