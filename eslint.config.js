/*
 * Puts the lint rules together from the TypeScript and Vue presets and the project's own. Where
 * several entries match a file the later one wins, so the exceptions for pages and scripts stand
 * after the general rules, and `prettier` stands last to turn off rules about formatting. Type
 * information is loaded for `src`, `demo` and `tests`, where the rule on floating promises needs
 * it.
 */
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

export default ts.config(
  { ignores: ['dist', 'test-results', 'playwright-report', 'src/*.d.ts'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    files: ['{src,demo,tests}/**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    linterOptions: { reportUnusedDisableDirectives: 'error' },
    rules: {
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-console': ['error', { allow: ['warn', 'error'] }],
      '@typescript-eslint/consistent-type-imports': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      'vue/component-name-in-template-casing': [
        'error',
        'PascalCase',
        { registeredComponentsOnly: false, ignores: ['/^i-/'] },
      ],
    },
  },
  // one place for all that a browser or a phone supplies, and no area lives on what is another one's own
  {
    files: ['src/**'],
    ignores: ['src/platform/**', 'src/examples/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...['window', 'navigator', 'localStorage'].map(name => ({ name, message: 'It belongs into src/platform/.' })),
      ],
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: '^@/pages/.*/components/|^(\\.\\./)+(?!components/)[\\w-]+/(.*/)?components/',
              message: 'What areas share stands in src/components/.',
            },
          ],
        },
      ],
    },
  },
  // the entries of a page's address bear the server's names
  { files: ['src/pages/**'], rules: { 'vue/prop-name-casing': 'off' } },
  { files: ['scripts/**'], rules: { 'no-console': 'off' } },
  prettier,
)
