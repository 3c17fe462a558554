import os from 'node:os'
import { findBrowser, installBrowser, installPackages, run } from './setup.mjs'

/** In the order in which they begin. Journeys take longest, but hold up what runs beside them, so heavy ones come first. */
const checks = {
  'unit tests': 'vitest run',
  lint: 'eslint .',
  types: 'vue-tsc',
  journeys: 'playwright test',
  'real build and budgets': 'tsx scripts/realBuild.ts',
  format: 'prettier --check .',
  'unused code': 'knip',
}

const failed = []

/** Shows what a failed check says at once, and that of the others where it tells more than that they passed. */
async function check([name, command]) {
  const begun = performance.now()
  const { code, output } = await run(command)
  console.log(`${code ? '✗' : '✓'} ${name} (${((performance.now() - begun) / 1000).toFixed(1)} s)`)
  if (code || /tests|budgets|journeys/.test(name)) console.log(`\n${output.trim()}\n`)
  if (code) failed.push(name)
}

/** Runs up to three at once, if there are two cores and 5 GB for each. */
async function checkAll(waiting) {
  const atOnce = Math.min(3, os.availableParallelism() / 2, os.totalmem() / 5e9)
  const lane = async () => {
    while (waiting.length) await check(waiting.shift())
  }
  await Promise.all(Array.from({ length: Math.max(1, atOnce) }, lane))
}

await installPackages()
if (!findBrowser() && !(await installBrowser())) {
  console.error('The journeys need Chromium or Chrome: install one, or name it in the setting CHROMIUM.')
  process.exit(1)
}

await check(['build', 'vite build'])
if (!failed.length) await checkAll(Object.entries(checks))
if (failed.length) {
  console.error(`Failed: ${failed.join(', ')}.`)
  process.exit(1)
}
