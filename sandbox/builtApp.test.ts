// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { startSandbox } from './server'

it('serves the build folder, and no sibling whose name begins alike', async () => {
  const root = mkdtempSync(join(tmpdir(), 'built-app-'))
  for (const folder of ['dist', 'dist-private']) {
    mkdirSync(join(root, folder))
    writeFileSync(join(root, folder, 'index.html'), folder)
  }
  vi.stubEnv('DIST', join(root, 'dist'))
  const sandbox = await startSandbox()
  onTestFinished(async () => {
    await sandbox.close()
    rmSync(root, { recursive: true })
  })

  expect(await (await fetch(sandbox.url)).text()).toBe('dist')
  expect((await fetch(`${sandbox.url}/..%2Fdist-private/index.html`)).status).toBe(404)
})
