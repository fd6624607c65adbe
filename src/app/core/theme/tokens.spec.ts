/*
 * Compares src/styles/tokens.css with the CSS that the kit generates from startTheme, so that the
 * two can't drift apart.
 */
import { readFileSync } from 'node:fs';
import { Theme } from '@primeuix/styled';
import { startTheme, themeOptions } from './theme';

/** The rules of a sheet as selector → name → value. */
function variables(css: string): Record<string, Record<string, string>> {
  const rules: Record<string, Record<string, string>> = {};
  for (const [, selector = '', body = ''] of css.matchAll(/([^{}]+)\{([^{}]*)\}/g)) {
    // Of a selector list only the first counts; rules that share it are merged, and the later
    // value wins.
    const name = selector.trim().split(',')[0]!.trim();
    for (const [, key = '', value = ''] of body.matchAll(/([\w-]+):\s*([^;]+)/g)) (rules[name] ??= {})[key] = value.trim();
  }
  return rules;
}

it('the colours seen before the kit are those of the kit', () => {
  Theme.setTheme({ preset: startTheme, options: { ...themeOptions, prefix: 'p' } });
  const { primitive, semantic, global } = Theme.getCommon('', []);
  const kit = variables(`${primitive.css}${semantic.css}${global.css}`.replace(/@layer \w+\s*\{/g, ''));
  const ours = variables(readFileSync('src/styles/tokens.css', 'utf8').replace(/@layer \w+\s*\{|\/\*[^]*?\*\//g, ''));
  // An empty set would match anything below.
  expect(Object.keys(ours[':root']!).length).toBeGreaterThan(20);
  // One way only: the kit may have variables that the sheet lacks, but not the reverse.
  expect(kit[':root']).toMatchObject(ours[':root']!);
  expect(kit['.app-dark']).toMatchObject(ours['.app-dark']!);
});
