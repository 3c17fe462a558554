import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { delay } from '@/kit/delay'
import type { LoadedRecord } from '@/kit/state'
import { openProtectedStorage } from '@/kit/storage/protected'
import { open } from '@/phone/core/routes'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { getCarNames, saveCarNames } from './api'
import { useCarNames } from './useCarNames'

vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  usePageTimer: () => ({ after() {} }),
}))
vi.mock('@/kit/feedback')
vi.mock('@/phone/core/routes')
vi.mock('./api')
const vehicle = reactive({ carBaseInfo: { carVin: 'red', carUuid: 'r' }, setCarBaseInfo() {} })
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => vehicle }))

const details = reactive({ data: {} }) as LoadedRecord<CarDetailInfo>
let stored: object
let names: ReturnType<typeof useCarNames>
let page = effectScope()

/** What the rider types in the editor and saves there. */
async function enter(field: 'carNo' | 'nickName', text: string): Promise<void> {
  const once = (event: string, listener: (text: string) => void) => event === 'saveEvent' && listener(text)
  vi.mocked(open).mockResolvedValueOnce({ once } as never)
  await names.edit(field)
}

beforeEach(async () => {
  await openProtectedStorage()
  vi.useFakeTimers()
  page.stop()
  stored = { carNo: '浙A1', nickName: '小红' }
  details.data = { ...stored }
  vi.mocked(getCarNames).mockImplementation(async () => delay(1000).then(() => ({ ...stored })))
  vi.mocked(saveCarNames).mockImplementation(async (_, names) =>
    delay(1000).then(() => ((stored = names), '')),
  )
  page = effectScope()
  page.run(() => (names = useCarNames(details)))
})

it('stores a name and a plate that are entered one right after the other', async () => {
  await enter('carNo', '浙B2')
  await enter('nickName', '阿红')
  expect(details.data).toEqual({ carNo: '浙B2', nickName: '阿红' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(stored).toMatchObject({ carNo: '浙B2', nickName: '阿红' })
})

it('takes back only the text that was refused', async () => {
  vi.mocked(saveCarNames).mockRejectedValueOnce(new Error('refused'))
  await enter('carNo', '浙B2')
  await enter('nickName', '阿红')
  await vi.advanceTimersByTimeAsync(5000)
  expect(details.data).toEqual({ carNo: '浙A1', nickName: '阿红' })
})

it('shows what is being saved, also when older details arrive meanwhile', async () => {
  const before = { ...stored }
  await enter('nickName', '阿红')
  details.data = before
  expect(details.data).toEqual({ carNo: '浙A1', nickName: '阿红' })

  vi.mocked(saveCarNames).mockRejectedValueOnce(new Error('refused'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(details.data).toEqual(before)
})
