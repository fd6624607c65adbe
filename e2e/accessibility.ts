import { Page } from '@playwright/test';
import type { AxeResults, NodeResult, RunOptions } from 'axe-core';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const AXE = readFileSync(createRequire(__filename).resolve('axe-core/axe.min.js'), 'utf8');

declare global {
  interface Window {
    axe?: { run: (options: RunOptions) => Promise<AxeResults> };
  }
}

/** What fades in has its true colours only at the end, and rows only once their successors are there. */
async function settled(page: Page): Promise<void> {
  await page.waitForFunction(() => !document.querySelector('.list-busy'));
  await page.evaluate(async () => {
    const ending = document
      .getAnimations()
      .filter(({ playState, effect }) => playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime));
    await Promise.allSettled(ending.map(({ finished }) => finished));
  });
}

/**
 * What axe-core finds, a line each. Colours that the kit's theme gives, such as white on its blue, are left out, and so
 * are the company's fixed ones, such as the roles' on the map: `data-fixed-colours`.
 */
async function findings(page: Page, { colours }: { colours: boolean | 'only' }): Promise<string[]> {
  if (!(await page.evaluate(() => !!window.axe))) await page.evaluate(AXE);
  await settled(page);
  return page.evaluate(async (colours) => {
    const { violations } = await window.axe!.run({
      resultTypes: ['violations'],
      preload: false,
      elementRef: true,
      ...(colours === 'only'
        ? { runOnly: ['color-contrast'] }
        : { rules: { 'color-contrast': { enabled: colours }, 'target-size': { enabled: true } } }),
    });
    const accent = getComputedStyle(document.documentElement).getPropertyValue('--p-primary-color');
    const given = ({ element, any }: NodeResult): boolean =>
      !!element?.closest('.p-button, [data-fixed-colours]') || any.some(({ data }) => [data?.fgColor, data?.bgColor].includes(accent));
    // Behind a dialog the page may stand scrolled, with half a button under its bar: nobody can press it there.
    const covered = ({ element }: NodeResult): boolean => {
      const { x, y, width, height } = element!.getBoundingClientRect();
      const top = document.elementFromPoint(x + width / 2, y + height / 2);
      return !!top && !element!.contains(top) && !top.contains(element!);
    };
    return violations.flatMap(({ id, help, nodes }) =>
      nodes
        .filter((node) => id !== 'color-contrast' || !given(node))
        .filter((node) => id !== 'target-size' || !covered(node))
        .map(
          ({ html, any }) =>
            `${help} (${id}${any[0]?.data?.contrastRatio ? ` ${any[0].data.contrastRatio} : 1, ${any[0].data.fgColor} on ${any[0].data.bgColor}` : ''}): ${html.slice(0, 160)}`,
        ),
    );
  }, colours);
}

/**
 * Looks at the page as it stands, wide and narrow, light and dark: what hinders whoever reads by ear, works by
 * keyboard or sees little. `expect(await hindrances(page)).toEqual([])`, also with a dialog open.
 */
export async function hindrances(page: Page): Promise<string[]> {
  const size = page.viewportSize()!;
  const dark = (on: boolean): Promise<unknown> => page.evaluate((on) => document.documentElement.classList.toggle('app-dark', on), on);

  // A message may come or go at any time: it has its true colours as long as it is there.
  await page.addStyleTag({ content: 'mv-message-card { animation: none !important }' });
  const found = await findings(page, { colours: true });
  await page.addStyleTag({ content: '* { transition: none !important }' });
  await dark(true);
  found.push(...(await findings(page, { colours: 'only' })).map((finding) => `In the dark: ${finding}`));
  await dark(false);
  await page.setViewportSize({ width: 390, height: 844 });
  found.push(...(await findings(page, { colours: false })).map((finding) => `On a phone: ${finding}`));
  await page.setViewportSize(size);
  return [...new Set(found)];
}
