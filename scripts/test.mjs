import { findBrowser, installBrowser, installPackages, run } from './setup.mjs'

/** Stages of one row run side by side; the next row waits for all of them. */
const rows = [
  {
    types: 'vue-tsc',
    lint: 'eslint .',
    format: 'prettier --check .',
    build: 'vite build',
    'unit tests': 'vitest run',
    'unused code': 'knip',
  },
  { 'real build and budgets': 'tsx scripts/realBuild.ts' },
  { journeys: 'playwright test' },
]

installPackages()
if (!findBrowser()) installBrowser()
if (!findBrowser()) {
  console.error('The journeys need Chromium or Chrome: install one, or name it in the setting CHROMIUM.')
  process.exit(1)
}

for (const row of rows) {
  const stages = Object.entries(row)
  console.log(`${stages.map(([name]) => name).join(', ')} …`)
  const begun = performance.now()
  const results = await Promise.all(
    stages.map(async ([name, command]) => {
      const result = await run(command)
      const seconds = ((performance.now() - begun) / 1000).toFixed(1)
      console.log(`  ${result.code ? '✗' : '✓'} ${name} (${seconds} s)`)
      return { name, ...result }
    }),
  )
  const failed = results.filter(({ code }) => code)
  const telling = results.filter(({ name }) => /tests|budgets|journeys/.test(name))
  for (const { name, output } of failed.length ? failed : telling) {
    console.log(`\n── ${name} ──\n${output.trim()}\n`)
  }
  if (failed.length) {
    console.error(`Failed: ${failed.map(({ name }) => name).join(', ')}.`)
    process.exit(1)
  }
}
