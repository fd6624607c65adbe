/*
 * An arrow goes one way only: pages → shared → company → core. An area never imports another area's screens; what it
 * offers to others are its records, rules and services, which lie at the top of its folder. The records of `company`
 * have neither face nor requests.
 */
const { readFileSync } = require('node:fs');
const { dirname, join, relative, resolve } = require('node:path');

const root = resolve(__dirname, '../../src/app');
const LEVELS = { core: 0, company: 1, shared: 2, auth: 3, layout: 3, pages: 3 };
const ALIAS = /^@(core|company|shared|pages)\//;
const SCREEN = /^@(Component|Directive)\(|^export const \w+: Routes\b/m;

function placeOf(path) {
  const [level, area] = path.split('/');
  return Object.hasOwn(LEVELS, level) ? { level, area, depth: path.split('/').length, path } : null;
}

const known = new Map();

/** Whether a module of the app shows something or holds addresses, whatever its name. */
function isScreen(path) {
  if (!known.has(path)) known.set(path, SCREEN.test(readFileSync(join(root, `${path}.ts`), 'utf8')));
  return known.get(path);
}

module.exports = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      up: '{{from}} may not import from {{to}}.',
      area: 'The area {{from}} may not import a screen of {{to}}.',
      record: 'A record of the company knows no {{name}}.',
    },
  },
  create(context) {
    const here = relative(root, context.filename).replaceAll('\\', '/');
    const from = here.startsWith('..') ? null : placeOf(here);
    if (!from) return {};
    const check = (node) => {
      const name = node.source?.value;
      if (typeof name !== 'string') return;
      if (from.level === 'company' && /^(@angular|@core\/api|primeng)\//.test(name)) {
        context.report({ node, messageId: 'record', data: { name } });
      }
      const target = ALIAS.test(name)
        ? name.slice(1)
        : name.startsWith('.')
          ? relative(root, join(dirname(context.filename), name)).replaceAll('\\', '/')
          : null;
      const to = target && placeOf(target);
      if (!to) return;
      const besides = LEVELS[from.level] === 3 && LEVELS[to.level] === 3 && to.level !== from.level && to.level !== 'pages';
      // The sign-in may lie over the frame.
      if (LEVELS[to.level] > LEVELS[from.level] || (besides && `${from.level} → ${to.level}` !== 'layout → auth')) {
        context.report({ node, messageId: 'up', data: { from: from.level, to: to.level } });
      } else if (to.level === 'pages' && to.area !== from.area && (to.depth > 3 || (from.level === 'pages' && isScreen(to.path)))) {
        context.report({ node, messageId: 'area', data: { from: from.area, to: to.area } });
      }
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check, ImportExpression: check };
  },
};
