/*
 * An arrow goes one way only: pages → shared → core. An area never imports another area's screens; what it
 * offers to others are its records, rules and services, which lie at the top of its folder.
 */
const { dirname, join, relative, resolve } = require('node:path');

const root = resolve(__dirname, '../../src/app');
const LEVELS = { core: 0, shared: 1, auth: 2, layout: 2, pages: 2 };
const ALIASES = { '@core/': 'core/', '@shared/': 'shared/', '@pages/': 'pages/' };
const SCREEN = /-(page|dialog|form|panel|tab|section|card|list)$|\.routes$/;

function placeOf(path) {
  const [level, area] = path.split('/');
  return Object.hasOwn(LEVELS, level) ? { level, area, depth: path.split('/').length, path } : null;
}

module.exports = {
  meta: {
    type: 'problem',
    schema: [],
    messages: { up: '{{from}} may not import from {{to}}.', area: 'The area {{from}} may not import a screen of {{to}}.' },
  },
  create(context) {
    const here = relative(root, context.filename).replaceAll('\\', '/');
    const from = here.startsWith('..') ? null : placeOf(here);
    if (!from) return {};
    const check = (node) => {
      const name = node.source?.value;
      if (typeof name !== 'string') return;
      const alias = Object.keys(ALIASES).find((prefix) => name.startsWith(prefix));
      const target = alias
        ? ALIASES[alias] + name.slice(alias.length)
        : name.startsWith('.')
          ? relative(root, join(dirname(context.filename), name)).replaceAll('\\', '/')
          : null;
      const to = target && placeOf(target);
      if (!to) return;
      if (
        LEVELS[to.level] > LEVELS[from.level] ||
        (LEVELS[from.level] === 2 && LEVELS[to.level] === 2 && to.level !== from.level && to.level !== 'pages')
      ) {
        context.report({ node, messageId: 'up', data: { from: from.level, to: to.level } });
      } else if (to.level === 'pages' && (from.level !== 'pages' || from.area !== to.area) && (to.depth > 3 || SCREEN.test(to.path))) {
        context.report({ node, messageId: 'area', data: { from: from.area, to: to.area } });
      }
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check, ImportExpression: check };
  },
};
