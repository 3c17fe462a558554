import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

/** Imports that leave a folder go through "@/", so that these lines can tell who knows whom. */
const forbid = (...lines) => ({
  'no-restricted-imports': [
    'error',
    { patterns: [...lines, escapes].map(([regex, message]) => ({ regex, message })) },
  ],
})
const escapes = ['^(\\.\\./)+(kit|phone|community|loading|sandbox)/', 'Write the path from "@/".']
const inner = [
  '^@/(phone|community)/(?!(core|store|ui|api)/)[^/]+/(?!index$)',
  "Use the other feature's index.ts.",
]
const sandbox = ['sandbox', 'The app never imports its stand-ins.']
const lazyParts = {
  selector: "CallExpression[callee.name='defineAsyncComponent']",
  message: 'It would hold back the whole page: use lazyView from "@/kit/pages".',
}

export default defineConfig(
  globalIgnores(['dist', '.cache']),
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      'no-undef': 'off',
      'no-duplicate-imports': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      'no-restricted-syntax': ['error', lazyParts],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  {
    files: ['src/kit/**'],
    rules: forbid(['^@/(phone|community|loading)', 'The kit knows neither app.'], sandbox),
  },
  {
    files: ['src/phone/**'],
    rules: forbid(['^@/(community|loading)', 'The apps meet only in messages.'], inner, sandbox),
  },
  {
    files: ['src/community/**'],
    rules: forbid(['^@/(phone|loading)', 'The apps meet only in messages.'], inner, sandbox),
  },
  {
    files: ['src/loading/**'],
    rules: forbid(['^@/(phone|community)', 'The loading page stands alone.'], sandbox),
  },
)
