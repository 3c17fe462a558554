/*
 * Checks the vehicle facts that buildCustomerServiceUrl puts into the chat address by parsing them
 * back out of the query's JSON. The two back-end calls are mocked, while the rider is saved
 * through the real UserUtil once the storage is open. One case has both calls answer, the other
 * has both fail.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { parseJson } from '@/kit/data'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { getCars, getRealTimeData } from './api'
import { buildCustomerServiceUrl } from './customerService'

vi.mock('./api')

/**
 * These equal the ids in FIELDS.prod, so the expectations hold only while ENV is 'prod' in the
 * test run.
 */
const VINS = 'text_k1az_1774080028487'
const ENGINES = 'text_e001_1774140566551'
const MILEAGES = 'text_kzdv_1787640205254'
const rider = { customerName: '风 & 山', userPhone: '13800000001' }

const first = { carVin: 'V1', carModelName: 'LF500', engineModelNo: 'E1', totalMileage: 10 }
/**
 * The real model name wins over carModelName, and the blank engine number is dropped: the engines
 * read "E1", not "E1+ ".
 */
const second = {
  carVin: 'V2',
  carModelNameReal: '山行 700',
  carModelName: 'LF700',
  engineNo: ' ',
  totalMileage: 20,
}

async function customerOf(currentCar = {}): Promise<unknown> {
  const chat = new URL(await buildCustomerServiceUrl(currentCar))
  return parseJson(chat.searchParams.get('otherParams') ?? '')
}

beforeEach(async () => {
  await openProtectedStorage()
  UserUtil.save({ userId: '7', nickName: rider.customerName, telephone: rider.userPhone })
})

it('tells the chat of all vehicles, with their newest mileage', async () => {
  vi.mocked(getCars).mockResolvedValue([first, second])
  // V1 has no live row, so its listed 10 stays, while 25 replaces V2's listed 20.
  vi.mocked(getRealTimeData).mockResolvedValue([{ carVin: 'V2', totalMileage: 25 }])
  expect(await customerOf()).toEqual({
    ...rider,
    [VINS]: 'V1+V2',
    carModels: 'LF500+山行 700',
    [ENGINES]: 'E1',
    [MILEAGES]: '10+25',
  })
})

it('does with the current vehicle, or none, when the back-end can’t be asked', async () => {
  vi.mocked(getCars).mockRejectedValue(new Error('offline'))
  vi.mocked(getRealTimeData).mockRejectedValue(new Error('offline'))
  expect(await customerOf({ carVin: 'V1' })).toEqual({ ...rider, [VINS]: 'V1' })
  expect(await customerOf()).toEqual(rider)
})
