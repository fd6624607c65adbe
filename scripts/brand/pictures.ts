/*
 * Draws the pictures of the brand from its mark, public/assets/brand/logo.svg:
 *   npx tsx scripts/brand/pictures.ts
 */
import { readFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';
import { ensureBrowser } from '../browser';

const mark = await readFile('public/assets/brand/logo.svg', 'utf8');

/** The mark in one colour, for dark grounds: the letter is cut out of the shield. */
const white = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">
  <mask id="letra"><rect width="40" height="40" fill="#fff" />
    <path d="M12.4 26.6V13.8L20 22.2l7.6-8.4v12.8" fill="none" stroke="#000" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round" /></mask>
  <path d="M20 1.5 35.5 7.6V20c0 9.3-6.6 15.9-15.5 18.5C11.1 35.9 4.5 29.3 4.5 20V7.6z" fill="#fff" mask="url(#letra)" /></svg>`;

/** The margin is part of the logo, so that it can stand anywhere; the tab's icon has no pixel to spare. */
const pictures = [
  { path: 'public/assets/brand/logo.png', drawing: mark, size: 512, margin: 64 },
  { path: 'public/assets/brand/logo_white.png', drawing: white, size: 512, margin: 64 },
  { path: 'public/favicon.png', drawing: mark, size: 64, margin: 0 },
];

const browser = await chromium.launch({ executablePath: await ensureBrowser() });
for (const { path, drawing, size, margin } of pictures) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  await page.setContent(`<style>body { margin: ${margin}px } svg { display: block; width: ${size - 2 * margin}px }</style>${drawing}`);
  await page.screenshot({ path, omitBackground: true });
  await page.close();
}
await browser.close();
