/*
 * Gets the browser and then the demo console ready before the tests.
 */
import { ensureBrowser } from '../scripts/browser';
import { ensureDemoConsole } from '../scripts/console-build';

export default async function prepare(): Promise<void> {
  await ensureBrowser();
  await ensureDemoConsole();
}
