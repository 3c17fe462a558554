/*
 * Tests `useCarNames` on fake timers against a back-end reduced to `stored`. Reading and saving
 * take a second each, which leaves time to enter another text, reopen the page or switch vehicles
 * while a save is under way. Tests look at `page.names` before and after running the timers.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { delay } from '@/kit/delay'
import type { LoadedRecord } from '@/kit/state'
import { openProtectedStorage } from '@/kit/storage/protected'
import { open } from '@/phone/core/routes'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getCarNames, saveCarNames } from './api'
import { useCarNames } from './useCarNames'

vi.mock('@/kit/feedback')
vi.mock('@/phone/core/routes')
vi.mock('./api')

const details = reactive({ data: {}, reload: async () => true }) as LoadedRecord<CarDetailInfo>
let stored: object
let page: ReturnType<typeof useCarNames>
let scope = effectScope()

/**
 * Stopping the scope ends the old page's watcher, but not its saves: their queue belongs to the
 * module.
 */
function openPage(): void {
  scope.stop()
  scope = effectScope()
  scope.run(() => (page = useCarNames(details)))
}

/** What the rider types in the editor and saves there. */
async function enter(field: 'carNo' | 'nickName', text: string): Promise<void> {
  // Calls the listener at once, so `enter` returns while the save is still running.
  const once = (event: string, listener: (text: string) => void) => event === 'saveEvent' && listener(text)
  vi.mocked(open).mockResolvedValueOnce({ once } as never)
  await page.edit(field)
}

beforeEach(async () => {
  await openProtectedStorage()
  vi.useFakeTimers()
  setActivePinia(createPinia())
  useVehicleStore().setCarBaseInfo({ carVin: 'red', carUuid: 'r' })
  stored = { carNo: '浙A1', nickName: '小红' }
  details.data = { ...stored }
  vi.mocked(getCarNames).mockImplementation(async () => delay(1000).then(() => ({ ...stored })))
  // Replaces both names, as the back-end does: a stale name in a request would overwrite the newer
  // one.
  vi.mocked(saveCarNames).mockImplementation(async (_, names) =>
    delay(1000).then(() => ((stored = names), '')),
  )
  openPage()
})
// The texts being saved and the queue outlive a page, so they have to finish before the next test.
afterEach(async () => {
  await vi.runAllTimersAsync()
  scope.stop()
})

it.each([
  ['one right after the other', () => {}],
  ['before and after the page was left', openPage],
])('stores a name and a plate that are entered %s', async (_, meanwhile) => {
  // The first save stores 浙B2 with 小红. The second must read the names after that, or it would send
  // 浙A1 back.
  await enter('carNo', '浙B2')
  meanwhile()
  await enter('nickName', '阿红')
  expect(page.names.value).toEqual({ carNo: '浙B2', nickName: '阿红' })
  await vi.runAllTimersAsync()
  expect(stored).toEqual({ carNo: '浙B2', nickName: '阿红' })
  // `reload` changes nothing here, so the new names reach the details through the vehicle store.
  expect(page.names.value).toEqual(stored)
})

it('takes back only the text that was refused, and offers it again', async () => {
  // Hits the plate, whose save is first in the queue; the nickname's save then reads 浙A1 from the
  // back-end.
  vi.mocked(saveCarNames).mockRejectedValueOnce(new Error('refused'))
  await enter('carNo', '浙B2')
  await enter('nickName', '阿红')
  await vi.runAllTimersAsync()
  expect(page.names.value).toEqual({ carNo: '浙A1', nickName: '阿红' })
  await enter('carNo', '')
  expect(vi.mocked(open).mock.lastCall?.[1]).toMatchObject({
    messages: { getFieldData: { defaultValue: '浙B2' } },
  })
})

it('shows what is being saved, also when older details arrive meanwhile', async () => {
  await enter('nickName', '阿红')
  // These details still have 小红, and the text being saved must win over them.
  details.data = { ...stored }
  expect(page.names.value).toEqual({ carNo: '浙A1', nickName: '阿红' })
})

it('sends nothing once another vehicle has become current', async () => {
  // Drops the calls of earlier tests but keeps the implementation.
  vi.mocked(saveCarNames).mockClear()
  await enter('nickName', '阿红')
  // Happens while the names are being read, so the check before sending finds another vehicle. The
  // pending text is kept under the red one's VIN and doesn't show here.
  useVehicleStore().setCarBaseInfo({ carVin: 'blue', carUuid: 'b' })
  expect(page.names.value.nickName).toBe('小红')
  await vi.runAllTimersAsync()
  expect(saveCarNames).not.toHaveBeenCalled()
})
