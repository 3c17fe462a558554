/*
 * Starts the sandbox with the command line's arguments and ends with its exit code. Packages come
 * first, because the build and `tsx` run from `node_modules`; a failed build prints its output and
 * stops here.
 */
import { installPackages, isBuildStale, run } from './setup.mjs'

await installPackages()
if (isBuildStale()) {
  console.log('Building …')
  const { code, output } = await run('vite build')
  if (code) {
    console.error(output)
    process.exit(code)
  }
}
const { code } = await run(['tsx', 'sandbox/main.ts', ...process.argv.slice(2)].join(' '), { show: true })
process.exitCode = code
