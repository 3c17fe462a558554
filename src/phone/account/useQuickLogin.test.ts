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
  const uncover = coverApp()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(outcome).not.toHaveBeenCalled()

  uncover()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(outcome).toHaveBeenCalledWith(expect.any(Cancelled))
})
