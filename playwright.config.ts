import { defineConfig } from '@playwright/test';
import { findBrowser } from './scripts/browser';

/* The roads a person walks, in the optimised console. Alone: `npx playwright test e2e/sesion.spec.ts`. */
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/setup.ts',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // Where nobody is there to look, a moment of a busy machine must not keep everybody's work out; it is told all the same.
  retries: process.env['CI'] ? 1 : 0,
  // Other checks run beside them, and other people's work: what is there is found at once all the same.
  timeout: 180_000,
  expect: { timeout: 45_000 },
  use: {
    locale: 'es-CO',
    timezoneId: 'America/Bogota',
    viewport: { width: 1366, height: 800 },
    actionTimeout: 45_000,
    screenshot: 'only-on-failure',
    // A press on what still moves, as in a menu that opens, can miss it.
    contextOptions: { reducedMotion: 'reduce' },
    launchOptions: { executablePath: findBrowser() },
  },
});
