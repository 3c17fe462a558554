// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { builtApp } from './builtApp'

it('serves the build folder with safe headers, and no sibling whose name begins alike', async () => {
  const root = mkdtempSync(join(tmpdir(), 'built-app-'))
  // The second name begins with the whole of the first, so comparing paths without a separator
  // would let it through.
  for (const folder of ['dist', 'dist-private']) {
    mkdirSync(join(root, folder))
    writeFileSync(join(root, folder, 'index.html'), folder)
  }
  vi.stubEnv('DIST', join(root, 'dist'))
  // Port 0 lets the system pick a free one, which is known once the server listens.
  const server = createServer(builtApp()).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const address = server.address()
  const url = `http://127.0.0.1:${typeof address === 'object' && address?.port}`
  onTestFinished(() => {
    // `fetch` may keep connections open, and these would hold up the closing.
    server.close().closeAllConnections()
    rmSync(root, { recursive: true })
  })

  const page = await fetch(url)
  expect(await page.text()).toBe('dist')
  expect(Object.fromEntries(page.headers)).toMatchObject({
    'content-security-policy': "frame-ancestors 'self'",
    'x-content-type-options': 'nosniff',
    'referrer-policy': 'strict-origin-when-cross-origin',
  })
  // A plain `/../` would be resolved by `fetch` before sending. With the slash encoded, the dots
  // reach the handler.
  expect((await fetch(`${url}/..%2Fdist-private/index.html`)).status).toBe(404)
})
