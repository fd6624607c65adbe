import { build } from 'esbuild';

/** The worker for pushed messages is a script of its own at the root of the site, with its library inside. */
export async function buildPushWorker(): Promise<void> {
  await build({
    entryPoints: ['src/sw/firebase-messaging-sw.ts'],
    outfile: 'public/firebase-messaging-sw.js',
    bundle: true,
    minify: true,
    format: 'iife',
    target: 'es2022',
    logLevel: 'warning',
  });
}
