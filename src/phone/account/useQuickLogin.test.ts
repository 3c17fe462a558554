import { expect, it, vi } from 'vitest'
import { simulation } from '@/kit/devices/simulation'
import { Cancelled } from '@/kit/failure'
import { coverApp } from '@/kit/system'
import { quickOperateList } from './useQuickLogin'

it('gives up on WeChat once the rider has come back without an answer', async () => {
  vi.useFakeTimers()
  simulation.faults.signIn = 'hangs'
  const outcome = vi.fn()
  quickOperateList[0]?.authorize().catch(outcome)
  // The rider looks something up in the app, and goes back to WeChat.
  coverApp()()
  await vi.advanceTimersByTimeAsync(5000)
  const uncover = coverApp()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(outcome).not.toHaveBeenCalled()

  // Another short look.
  uncover()
  await vi.advanceTimersByTimeAsync(5000)
  coverApp()()
  await vi.advanceTimersByTimeAsync(9000)
  expect(outcome).not.toHaveBeenCalled()

  await vi.advanceTimersByTimeAsync(1000)
  expect(outcome).toHaveBeenCalledWith(expect.any(Cancelled))
})
