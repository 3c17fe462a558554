/*
 * Runs the phone app's store in the browser without its pages and times its polling and its
 * restoring. The store is bundled once, and each round evaluates that script in its page before it
 * logs in.
 */
import { build } from 'vite'
import { riders } from '../sandbox/world/riders'
import config from '../vite.config'
import { atFullSpeed, type Bench, type Round } from './bench'

declare const homeStore: typeof import('./homeStore')

let script: Promise<string> | undefined

/** The built app keeps its store to itself, so the bench brings one along. */
async function bundle(): Promise<string> {
  // The config is already spread in, so Vite mustn't load the file a second time. A library build
  // leaves `process.env.NODE_ENV` in place, and a browser has no `process`, so it is defined here.
  const built = await build({
    ...config,
    configFile: false,
    logLevel: 'error',
    define: { 'process.env.NODE_ENV': '"production"' },
    build: {
      write: false,
      lib: { entry: 'bench/homeStore.ts', formats: ['iife'], name: 'homeStore' },
    },
  })
  const [output] = [built].flat()
  return output && 'output' in output ? output.output[0].code : ''
}

async function logIn({ page, sandbox }: Round): Promise<void> {
  const [rider] = riders(sandbox.world).all
  await page.goto('/hybrid/html/loading/loading.html')
  await page.evaluate(await (script ??= bundle()))
  await page.evaluate((login) => homeStore.logIn(login), {
    username: rider?.telephone ?? '',
    password: rider?.password ?? '',
  })
}

export default [
  {
    name: 'Script time of a polling pass',
    limit: atFullSpeed(5),
    async run(round) {
      await logIn(round)
      return round.page.evaluate(() => homeStore.timePass())
    },
  },
  {
    name: 'Restoring the vehicle of the last run',
    limit: atFullSpeed(10),
    async run(round) {
      await logIn(round)
      // `timeRestore` needs a vehicle from an earlier run and throws without one, so the store has
      // to log in and poll first.
      await round.page.evaluate(() => homeStore.timePass())
      return round.page.evaluate(() => homeStore.timeRestore())
    },
  },
] satisfies Bench[]
