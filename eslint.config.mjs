/*
 * Configures ESLint for the application, its tests and its scripts. The entries apply in order,
 * and where several match a file, a later one overrides the rules of an earlier one. General
 * TypeScript rules therefore come first, then the Angular rules for the sources, then exceptions
 * for particular folders. The Prettier entry has to stay last, since it switches off formatting
 * rules that the entries before it may have turned on.
 */
import eslint from '@eslint/js';
import angular from 'angular-eslint';
import prettier from 'eslint-config-prettier';
import tseslint from 'typescript-eslint';

/**
 * The first entry has nothing but ignores, so it excludes those paths from linting altogether;
 * ignores beside other keys limit just their own entry. Rules about promises and deprecation need
 * type information, which the project service supplies, with the two named root files allowed
 * although no tsconfig includes them. The processor hands inline templates on as HTML, so the
 * template rules below reach them too. The import restrictions exempt field-parts.ts and
 * form-field.ts, which may use Material's form field directly.
 */
export default tseslint.config(
  {
    ignores: [
      'dist/',
      '.angular/',
      'tmp/',
      'android/',
      'ios/',
      'src/assets/i18n/*.ts',
      'src/assets/config/*.ts',
      'src/assets/css/',
    ],
  },
  eslint.configs.recommended,
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    languageOptions: {
      parserOptions: {
        projectService: { allowDefaultProject: ['playwright.config.ts', 'capacitor.config.ts'] },
        tsconfigRootDir: import.meta.dirname,
      },
    },
    rules: {
      '@typescript-eslint/no-floating-promises': [
        'error',
        // Node's test runner awaits its tests itself.
        { allowForKnownSafeCalls: [{ from: 'package', package: 'node:test', name: ['test', 'describe', 'it'] }] },
      ],
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/no-deprecated': 'error',
      // An event handler may be async: it handles its own failures.
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/no-unnecessary-type-assertion': 'error',
      '@typescript-eslint/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
      '@typescript-eslint/consistent-type-definitions': 'off',
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'separate-type-imports' }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'no-undef': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['app', 'fuse'], style: 'kebab-case' },
      ],
      '@angular-eslint/directive-selector': ['error', { type: 'attribute', prefix: 'app', style: 'camelCase' }],
    },
  },
  {
    // The table's selectors and outputs have established names, and its rows are attribute components on <tr>.
    files: ['src/app/shared/zaldek-table/**/*.ts'],
    rules: { '@angular-eslint/component-selector': 'off', '@angular-eslint/no-output-on-prefix': 'off' },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/app/shared/forms/{field-parts,form-field}.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          name: '@angular/material/form-field',
          importNames: ['MatFormField', 'MatFormFieldModule'],
          message: 'Import FormFields from @shared/forms/form-fields, which makes the fields outlined.',
        },
        {
          name: '@angular/material/menu',
          importNames: ['MatMenuTrigger', 'MatMenuModule'],
          message:
            'Import MenuTriggerDirective from @shared/menu-trigger.directive, which leaves the page where it is.',
        },
      ],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  // These scripts mix Node globals with browser globals in the callbacks that run in a page.
  { files: ['**/*.mjs', 'src/*.js'], rules: { 'no-undef': 'off' } },
  prettier,
);
