/*
 * Checks with fake timers that the guest's invitation holds back while another layer is open and
 * comes once that has closed.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { closeOnBack } from '@/kit/pages'
import { useGuestPrompt } from './useGuestPrompt'

vi.mock('@/community/ui/viewer', () => ({ isMember: () => false }))
vi.mock('@/community/ui/page/delay', () => ({
  useDelay: () => (ms: number, run: () => void) => setTimeout(run, ms),
}))

it("waits with the guest's invitation until nothing else is open", async () => {
  vi.useFakeTimers()
  const isSharing = ref(true)
  const prompt = effectScope().run(() => {
    closeOnBack(
      () => isSharing.value,
      () => {},
    )
    return useGuestPrompt('')
  })!
  // Tries at 3, 6 and 9 seconds each find the layer open and schedule another.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(prompt.isShown.value).toBe(false)

  isSharing.value = false
  // The next try is due at 12 seconds, within these three.
  await vi.advanceTimersByTimeAsync(3000)
  expect(prompt.isShown.value).toBe(true)
})
