/*
 * Checks how the firmware calls read an empty or a lost answer, with request replaced and the rest
 * of the http module real.
 */
import { expect, it, vi } from 'vitest'
import { getConditions, startTask } from './api'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))

it('an upgrade may have no conditions, which come as null', async () => {
  request.mockResolvedValue({ data: null })
  expect(await getConditions('VIN')).toEqual([])
})

// Status 3 counts as running, so the start went through; 1 is still offered, and a missing status
// proves nothing.
it.each([
  [3, 'fulfilled'],
  [1, 'rejected'],
  [undefined, 'rejected'],
])('a start whose answer was lost, with the task in status %s, is %s', async (taskStatus, status) => {
  request.mockRejectedValueOnce({ isUnanswered: true }).mockResolvedValue({ data: { taskStatus } })
  expect(await Promise.allSettled([startTask('VIN', '7')])).toMatchObject([{ status }])
})
