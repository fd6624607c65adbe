/*
 * Finds the Chromium that tests and tools start, and installs one where there is none. The search
 * is synchronous and changes nothing, so a configuration can call it while it loads. The
 * installing way searches again after each attempt: what counts is a program that is there, not
 * how an installer ended.
 */
import { chromium } from '@playwright/test';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'microsoft-edge'];
const ELSEWHERE = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

function runs(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** A Chromium named by the setting CHROME_BIN, on PATH, at its usual place, or installed by the test tool. */
export function findBrowser(): string | undefined {
  const setting = process.env['CHROME_BIN'];
  if (setting) {
    // A wrong setting stops everything, rather than letting another browser quietly take its
    // place.
    if (!runs(setting)) throw new Error(`CHROME_BIN names no program: ${setting}`);
    return setting;
  }
  // Folders go before names: `chrome` in the first folder of PATH wins over `chromium` in the
  // second.
  const onPath = (process.env['PATH'] ?? '').split(delimiter).flatMap((folder) => NAMES.map((name) => join(folder, name)));
  return [...onPath, ...ELSEWHERE, chromium.executablePath()].find(runs);
}

function install(command: string): Promise<unknown> {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  // Resolves whatever the exit code is, so the caller has to look for the browser afterwards.
  return once(spawn(command, { shell: true, stdio: 'ignore', env }), 'exit');
}

/** Finds a Chromium or installs one: by the system where this user may, else by the test tool's own installer. */
export async function ensureBrowser(): Promise<string> {
  const there = findBrowser();
  if (there) return there;
  console.log('No Chromium found: installing one …');
  // Windows has no getuid, and the optional call then skips this step.
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) await install('apt-get update; apt-get install --yes chromium');
  if (!findBrowser()) await install('npx playwright install chromium');
  const installed = findBrowser();
  if (!installed) throw new Error('No Chromium could be installed: install Chromium or Chrome, or name one in the setting CHROME_BIN.');
  return installed;
}
