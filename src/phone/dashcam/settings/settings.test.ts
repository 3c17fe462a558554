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

  isReached = false
  await page.change('gsr', 'HIGH')
  await vi.waitFor(() => expect(page.settings.data).toBeUndefined())
})
