import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { PageOfRows } from '@/kit/lists'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'
import { getFirstCar, markCurrentCar } from '@/phone/store/api'
import { getCars } from './api'
import { useGarage } from './useGarage'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/phone/core/widget')
vi.mock('@/phone/store/api')
vi.mock('./api')

it('marks the vehicle that was switched to while the list was loading again', async () => {
  setActivePinia(createPinia())
  const rows = (): CarBaseInfo[] => [
    { carVin: 'A', userCarUseState: 1 },
    { carVin: 'B', userCarUseState: 0 },
  ]
  vi.mocked(getFirstCar).mockResolvedValue(rows()[0])
  vi.mocked(markCurrentCar).mockResolvedValue()
  vi.mocked(getCars).mockResolvedValueOnce({ rows: rows() })
  const { cars, switchTo } = effectScope().run(useGarage)!
  await cars.reload()

  let answer = (_: PageOfRows<CarBaseInfo>): void => {}
  vi.mocked(getCars).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const reloaded = cars.reload()
  await switchTo(cars.rows[1]!)
  answer({ rows: rows() })
  await reloaded
  expect(cars.rows.map(({ userCarUseState }) => userCarUseState)).toEqual([0, 1])
})
