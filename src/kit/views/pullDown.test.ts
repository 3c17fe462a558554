/*
 * Pulls a mounted `ScrollArea` down by touch after its record has loaded once, and expects the
 * failing refresh to reach the failure handler exactly once.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { setFailureHandler, useRecord } from '@/kit/state'
import ScrollArea from './ScrollArea.vue'

it('tells who pulls down that it failed, also right after a change', async () => {
  const shown = vi.fn()
  setFailureHandler(shown)
  const load = vi.fn<() => Promise<string>>().mockResolvedValueOnce('old').mockRejectedValue('offline')
  const record = useRecord(load)
  const area = mount(ScrollArea, { props: { pullDown: true, onRefresh: record.refresh } })
  await record.reload()
  toast('saved')
  const touch = (event: string, clientY: number) =>
    area.trigger(event, { touches: [{ clientX: 0, clientY }] })
  await touch('touchstart', 0)
  // In `usePullDown`, 400 px of finger give about 88 px of pull, past the 56 that a refresh needs.
  await touch('touchmove', 400)
  await touch('touchend', 400)
  await vi.waitFor(() => expect(shown).toHaveBeenCalledExactlyOnceWith('offline'))
})
