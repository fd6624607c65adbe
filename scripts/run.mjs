// @ts-check
/*
 * The first step of every command: `node scripts/run.mjs start`. It is plain Node, because in a fresh clone
 * nothing else is there yet; it installs the packages when they don't match the lock file and hands over.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

process.chdir(dirname(dirname(fileURLToPath(import.meta.url))));

const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node 20.19 or newer is needed; this one is ${process.versions.node}.`);
  process.exit(1);
}

/** @param {string} path @returns {Record<string, { version?: string; optional?: boolean }>} */
const packagesIn = (path) => JSON.parse(readFileSync(path, 'utf8')).packages;

function packagesMatch() {
  try {
    const installed = packagesIn('node_modules/.package-lock.json');
    // Optional ones are made for some processor or system, and absent on the others.
    return Object.entries(packagesIn('package-lock.json')).every(
      ([path, wanted]) => !path || wanted.optional || installed[path]?.version === wanted.version,
    );
  } catch {
    return false;
  }
}

if (!packagesMatch()) {
  console.log('Installing packages, about half a minute …');
  const npm = spawnSync('npm ci --include=dev --no-audit --no-fund --loglevel=error', {
    shell: true,
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  if (npm.status !== 0) {
    console.error('The packages could not be installed: see above.');
    process.exit(npm.status ?? 1);
  }
}

// From here on everything is TypeScript.
const { register } = await import('tsx/esm/api');
register({ tsconfig: 'scripts/tsconfig.json' });
const [, , command = 'start', ...options] = process.argv;
process.argv = [process.argv[0] ?? '', command, ...options];
await import(`./${command}.ts`);
