// @ts-check
const eslint = require('@eslint/js');
const { defineConfig, globalIgnores } = require('eslint/config');
/**
 * The type-checked rule sets need the compiler's types, which come from the projects listed under
 * parserOptions. A new folder of TypeScript has to belong to one of them, or its files end in a
 * parsing error.
 */
const tseslint = require('typescript-eslint');
/**
 * Its processor takes the inline templates out of components and has them linted as HTML, so the
 * template rules at the end hold for them too.
 */
const angular = require('angular-eslint');
/**
 * Switches off rules that concern formatting. It has to come last in extends, since the sets
 * before it could otherwise turn them on again.
 */
const prettier = require('eslint-config-prettier/flat');
/**
 * A rule of this project, registered below under the plugin name house and therefore switched on
 * as house/import-direction.
 */
const importDirection = require('./scripts/lint/import-direction.cjs');

module.exports = defineConfig([
  globalIgnores([
    'dist/',
    '.angular/',
    '.demo/',
    'public/',
    'coverage/',
    'test-results/',
    'playwright-report/',
    '**/*.js',
    '**/*.cjs',
    '**/*.mjs',
  ]),
  { linterOptions: { reportUnusedDisableDirectives: 'error' } },
  {
    files: ['**/*.ts'],
    extends: [
      eslint.configs.recommended,
      tseslint.configs.strictTypeChecked,
      tseslint.configs.stylisticTypeChecked,
      angular.configs.tsRecommended,
      prettier,
    ],
    processor: angular.processInlineTemplates,
    plugins: { house: { rules: { 'import-direction': importDirection } } },
    languageOptions: {
      parserOptions: {
        project: ['tsconfig.app.json', 'tsconfig.spec.json', 'demo-backend/tsconfig.json', 'scripts/tsconfig.json', 'src/sw/tsconfig.json'],
        tsconfigRootDir: __dirname,
      },
    },
    rules: {
      'house/import-direction': 'error',
      '@angular-eslint/component-selector': ['error', { type: ['element', 'attribute'], prefix: ['app', 'mv'], style: 'kebab-case' }],
      '@angular-eslint/directive-selector': ['error', { type: 'attribute', prefix: ['app', 'mv'], style: 'camelCase' }],
      '@angular-eslint/pipe-prefix': ['error', { prefixes: ['mv'] }],
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      '@angular-eslint/prefer-signals': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/no-extraneous-class': ['error', { allowWithDecorator: true }],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true }],
      '@typescript-eslint/no-confusing-void-expression': ['error', { ignoreArrowShorthand: true }],
      'no-restricted-imports': [
        'error',
        { name: 'primeng/dialog', message: "Take DIALOG from '@shared/page/dialog': it keeps the focus where somebody types." },
        { name: 'primeng/inputnumber', message: "Take NUMBER_FIELD from '@shared/fields/whole-number': it makes no 25 of a typed 2,5." },
      ],
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ObjectExpression > SpreadElement > ObjectExpression',
          message: 'Write the fields out: in a spread, the compiler finds no misspelt ones.',
        },
      ],
      // An empty text or a false flag gives way as much as a missing one.
      '@typescript-eslint/prefer-nullish-coalescing': ['error', { ignorePrimitives: true }],
      // Type parameters that only name an answer keep the calls readable.
      '@typescript-eslint/no-unnecessary-type-parameters': 'off',
    },
  },
  { files: ['src/app/shared/page/{dialog,leave}.ts', 'src/app/shared/fields/whole-number.ts'], rules: { 'no-restricted-imports': 'off' } },
  {
    files: ['**/*.spec.ts', 'src/testing/**/*.ts', 'e2e/**/*.ts'],
    rules: {
      // What a test finds in the document has no type.
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      '@typescript-eslint/no-non-null-assertion': 'off',
    },
  },
  { files: ['**/*.html'], extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility] },
]);
