/*
 * Runs `useCameraSettings` against a fake plug-in whose `loopRecord` variable stands for the
 * camera's own state. A GET reports that variable and other requests change it, so a test can let
 * a change take effect and still lose its response. The page must then end up with what the camera
 * holds, or with nothing.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { useDvrStore } from '../store'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import { useCameraSettings } from './useCameraSettings'

vi.mock('@/kit/feedback', () => ({
  confirm: async () => true,
  toast() {},
  showLoading() {},
  hideLoading() {},
}))

type Page = ReturnType<typeof useCameraSettings>

useNewPhone()
// Has to come after `useNewPhone()`: hooks run in the order of registration, and that one makes
// the fresh Pinia that this session goes into.
beforeEach(() => useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER }))

test.each([
  ['a change', ({ change }: Page) => change('loopRecord', 'OFF'), 'ON', 'OFF'],
  ['a factory reset', ({ wipe }: Page) => wipe('factoryReset'), 'OFF', 'ON'],
])('shows only what the camera has after a lost response to %s', async (_, send, before, after) => {
  let loopRecord = before
  let isReached = true
  givePlugin({
    httpRequest({ method }) {
      if (method === 'GET') return { ok: isReached, body: { code: 0, data: { loopRecord } } }
      loopRecord = after
      return { ok: false }
    },
  })
  const page = useCameraSettings()
  await page.settings.reload()
  await send(page)
  await vi.waitFor(() => expect(page.settings.data?.loopRecord).toBe(after))

  // Now the read after the failure fails too, so the old values can't be vouched for and must
  // disappear.
  isReached = false
  await page.change('gsr', 'HIGH')
  await vi.waitFor(() => expect(page.settings.data).toBeUndefined())
})

test('keeps a change that succeeds while the settings are read again after a failed one', async () => {
  let loopRecord = 'ON'
  let answerLate = (): void => {}
  const fails = vi.fn().mockReturnValueOnce(true)
  const isLate = vi.fn().mockReturnValueOnce(false).mockReturnValueOnce(true)
  givePlugin({
    async httpRequest({ method }) {
      if (method !== 'GET') {
        if (fails()) return { ok: false }
        loopRecord = 'OFF'
        return { ok: true, body: { code: 0 } }
      }
      // Built before the wait, so the late answer still says 'ON' although the second change has
      // set 'OFF' by then.
      const reply = { ok: true, body: { code: 0, data: { loopRecord } } }
      if (isLate()) await new Promise<void>((resolve) => (answerLate = resolve))
      return reply
    },
  })
  const { settings, change } = useCameraSettings()
  await settings.reload()
  await change('loopRecord', 'OFF')
  await change('loopRecord', 'OFF')
  answerLate()
  await vi.waitFor(() => expect(settings.isLoading).toBe(false))
  expect(settings.data?.loopRecord).toBe('OFF')
})
