import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import typescript from 'typescript'
import ts from 'typescript-eslint'
import boundaries from './scripts/lint/boundaries.js'

const asyncComponent = {
  selector: "CallExpression[callee.name='defineAsyncComponent']",
  message: 'It would hold back the whole page: use lazyView from "@/kit/pages".',
}

const slashlessPath = {
  selector: ':matches(Literal[value=/^[a-z]+api\\b/], TemplateElement[value.raw=/^[a-z]+api\\b/])',
  message: 'Begin the path with "/": the cache keeps the answers of both spellings apart.',
}

/** What the browser offers and only the kit may touch, with what to use in its place. */
const wrappedByKit = Object.entries({
  '@/kit/storage': ['localStorage', 'sessionStorage', 'indexedDB'],
  '@/kit/pages': ['history'],
  '@/kit/feedback': ['alert', 'confirm', 'prompt'],
  '@/kit/network': ['fetch', 'XMLHttpRequest'],
}).flatMap(([module, names]) => names.map((name) => ({ name, message: `Use "${module}".` })))

const asWindowProperty = ({ name, message }) =>
  ['window', 'globalThis', 'self'].map((object) => ({ object, property: name, message }))

// A component is opened with its script alone. Had TypeScript read the whole file before, it would build all types
// anew for each of them.
const { readFile } = typescript.sys
typescript.sys.readFile = (path, encoding) => {
  const text = readFile(path, encoding)
  return text && path.endsWith('.vue') ? (/^<script.*>$([^]*)^<\/script>$/m.exec(text)?.[1] ?? '') : text
}

export default defineConfig(
  globalIgnores(['dist', '.cache']),
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    // No rule asks for the names that a browser declares; by default, they are listed anew for each expression.
    languageOptions: { parserOptions: { lib: [] } },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      'no-undef': 'off',
      'no-duplicate-imports': 'error',
      'no-restricted-syntax': ['error', asyncComponent],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      'vue/no-undef-components': ['error', { ignorePatterns: ['wx-open-launch-app'] }],
      '@typescript-eslint/no-explicit-any': 'error',
      // Features fill these interfaces from their own files.
      '@typescript-eslint/no-empty-object-type': [
        'error',
        { allowWithName: '^(BusEvents|CommonMessages|FeaturePages|PageChannels|PageTables)$' },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  {
    files: ['{src,sandbox,journeys,bench}/**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    files: ['src/community/api/**'],
    rules: { 'no-restricted-syntax': ['error', asyncComponent, slashlessPath] },
  },
  {
    files: ['src/**'],
    plugins: { local: { rules: { boundaries } } },
    rules: { 'local/boundaries': 'error' },
  },
  {
    files: ['src/{phone,community,loading}/**'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...wrappedByKit],
      'no-restricted-properties': ['error', ...wrappedByKit.flatMap(asWindowProperty)],
    },
  },
)
