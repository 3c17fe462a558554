import { findBrowser, installBrowser, installPackages, run } from './setup.mjs'

/** Journeys take longest and need only the build, so everything else runs beside them. */
const checks = {
  journeys: 'playwright test',
  'unit tests': 'vitest run',
  types: 'vue-tsc',
  lint: 'eslint .',
  format: 'prettier --check .',
  'unused code': 'knip',
  'real build and budgets': 'tsx scripts/realBuild.ts',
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

await installPackages()
if (!findBrowser() && !(await installBrowser())) {
  console.error('The journeys need Chromium or Chrome: install one, or name it in the setting CHROMIUM.')
  process.exit(1)
}

await check(['build', 'vite build'])
if (!failed.length) await Promise.all(Object.entries(checks).map(check))
if (failed.length) {
  console.error(`Failed: ${failed.join(', ')}.`)
  process.exit(1)
}
