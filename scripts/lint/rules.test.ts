// @vitest-environment node
import { expect, test } from 'vitest'

// Its packages load only outside the context that the tests run in.
const { createRequire } = process.getBuiltinModule('node:module')
const { ESLint }: typeof import('eslint') = createRequire(import.meta.url)('eslint')
const eslint = new ESLint()

// Typed rules work only on files that the project has, so the code is linted in the place of real ones.
const PAGE = 'src/phone/vehicle/UserCarPage.vue'
/**
 * It shares the page's folder, so only the ending of the file name makes the store rule treat the
 * two differently.
 */
const COMPONENT = 'src/phone/vehicle/MonthCard.vue'
const FEATURE = 'src/phone/vehicle/api.ts'
const CORE = 'src/phone/core/settings.ts'

/**
 * Wraps the script as a single-file component; a case that is about the template passes its own.
 */
const vue = (script: string, template = '<p />') =>
  `<script setup lang="ts">\n${script}\n</script>\n<template>${template}</template>`

// Each row holds a name, the path that the code pretends to have, the code, and the messages
// expected. An empty list means that no rule at all may complain. In the first row
// "../key/useBlue" also leaves its folder by a relative path, but `innerFile` is found earlier and
// is the only message.
test.each([
  ["another feature's inner file", FEATURE, "import '../key/useBlue'", ['innerFile']],
  ['the same, loaded lazily', FEATURE, "await import('@/phone/key/useBlue')", ['innerFile']],
  ["another feature's index", FEATURE, "import '@/phone/key'", []],
  ['a feature from the core', CORE, "export * from '@/phone/key'", ['upwards']],
  [
    'the store from an operation',
    'src/community/api/posts.ts',
    "import '@/community/store/init'",
    ['upwards'],
  ],
  ['the other app', FEATURE, "import '../../community/api/posts'", ['otherApp']],
  ['an app from the kit', 'src/kit/bus.ts', "import '@/phone/core/settings'", ['kit']],
  ['a stand-in', FEATURE, "import '../../../sandbox/frame'", ['sandbox']],
  ['the store in a component', COMPONENT, vue("import '@/phone/store/theme'"), ['store']],
  ['the store in a page', PAGE, vue("import '@/phone/store/theme'"), []],
  ['a component that was never imported', COMPONENT, vue('', '<AppCard />'), ['undef']],
  ['a dropped promise', COMPONENT, vue('async function save() {}\nsave()'), ['floatingVoid']],
  ["the browser's storage", FEATURE, 'localStorage.clear()', ['customMessage']],
  ["the browser's history", FEATURE, 'window.history.back()', ['restrictedObjectProperty']],
])('the linter judges %s', { timeout: 180_000 }, async (_name, filePath, code, expected) => {
  const [result] = await eslint.lintText(code, { filePath })
  // A syntax error has no `messageId`, so its text is compared instead and shows up in the
  // failure. The whole list must match, so an extra message from an unrelated rule fails the case
  // too.
  expect(result?.messages.map(({ messageId, message }) => messageId ?? message)).toEqual(expected)
})
