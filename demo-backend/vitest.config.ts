import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const folder = (path: string): string => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  root: folder('.'),
  resolve: {
    alias: Object.fromEntries(['core', 'company', 'shared', 'pages'].map((level) => [`@${level}`, folder(`../src/app/${level}`)])),
  },
  // Other checks run beside these: an answer may take its time.
  test: { include: ['**/*.spec.ts'], globals: true, env: { TZ: 'America/Bogota' }, testTimeout: 120_000, hookTimeout: 120_000 },
});
