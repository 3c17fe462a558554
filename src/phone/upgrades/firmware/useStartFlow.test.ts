/*
 * Checks that useStartFlow sends a start exactly once, after consent, and not at all when
 * something has changed by the last check. Before each test the flow is taken to its notices, so
 * that the next tap is the one that can start the upgrade.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { confirm } from '@/kit/feedback'
import { getConditions, getReminders, startTask } from './api'
import { type StartFlow, useStartFlow } from './useStartFlow'

vi.mock('@/kit/feedback')
const vehicle = { carBaseInfo: {} }
vi.mock('@/phone/store/vehicle', () => ({ useVehicleStore: () => vehicle }))
vi.mock('./api')

const engineOff = (flag: boolean) => [{ tip: 'engine off', desc: '', flag }]
const onStarted = vi.fn()
let flow: StartFlow
let page: VueWrapper

beforeEach(async () => {
  vi.resetAllMocks()
  vehicle.carBaseInfo = { carVin: 'VIN' }
  vi.mocked(getConditions).mockResolvedValue(engineOff(true))
  vi.mocked(getReminders).mockResolvedValue([])
  page = mount({ setup: () => ((flow = useStartFlow(() => ({ taskId: 't1' }), onStarted)), () => null) })
  // Three taps lead from overview through preparation and conditions to notices; the last one
  // already checks the conditions again.
  for (let steps = 0; steps < 3; steps++) await flow.next()
})

it('starts once, however often it is tapped, and only with the rider’s consent', async () => {
  await flow.next()
  expect(startTask).not.toHaveBeenCalled()
  flow.noticeChecked = true
  // The second tap comes while the first is still at work and must not send another start.
  await Promise.all([flow.next(), flow.next()])
  expect(startTask).toHaveBeenCalledExactlyOnceWith('VIN', 't1')
  expect([flow.step, flow.noticeChecked, onStarted.mock.calls.length]).toEqual(['overview', false, 1])
})

// The last column counts the dialogs: an unmet condition is explained in one, the other cases end
// without.
it.each([
  ['a condition is no longer met', () => Promise.resolve(engineOff(false)), 1],
  ['a condition can’t be loaded', () => Promise.reject(new Error('lost')), 0],
  [
    'another vehicle has become current',
    async () => {
      vehicle.carBaseInfo = { carVin: 'another' }
      return engineOff(true)
    },
    0,
  ],
  [
    'the rider has gone back',
    async () => {
      page.unmount()
      return engineOff(true)
    },
    0,
  ],
])('doesn’t start when %s', async (_, conditions, dialogs) => {
  vi.mocked(getConditions).mockImplementation(conditions)
  flow.noticeChecked = true
  await flow.next()
  expect(startTask).not.toHaveBeenCalled()
  expect(confirm).toHaveBeenCalledTimes(dialogs)
})
