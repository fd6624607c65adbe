import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const folder = (path: string): string => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  root: folder('.'),
  resolve: { alias: { '@core': folder('../src/app/core'), '@shared': folder('../src/app/shared'), '@pages': folder('../src/app/pages') } },
  test: { include: ['**/*.spec.ts'], globals: true, env: { TZ: 'America/Bogota' } },
});
