import { parseArgs } from 'node:util'
import { startSandbox } from './server'
import { riders } from './world/riders'
import { vehicles } from './world/vehicles'

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '5173' },
    host: { type: 'string', default: '127.0.0.1' },
    /** Serves the sources instead of the built app and reloads on save. */
    dev: { type: 'boolean', default: false },
  },
})

const port = Number(values.port)
const sandbox = await startSandbox({
  port,
  host: values.host,
  app: values.dev ? (await import('./sources')).sources : undefined,
}).catch((reason: unknown) => {
  if (!(reason instanceof Error && 'code' in reason && reason.code === 'EADDRINUSE')) throw reason
  console.error(`Port ${port} is taken: stop what runs there, or choose another one with "-- --port 5200".`)
  process.exit(1)
})
const [rider] = riders(sandbox.world).all
console.log(`
  The app:      ${sandbox.url}
  Log in as:    ${rider?.telephone}, password ${rider?.password}
  A free VIN:   ${vehicles(sandbox.world).bindable?.carVin}
  With a panel: ${sandbox.url}/sandbox/panel (drives the simulated phone and the stand-ins)
`)

// Bundles the map script ahead, so that the first map opens quickly.
void fetch(`${sandbox.url}/maps?key=first`)
