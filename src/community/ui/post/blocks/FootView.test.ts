/*
 * Mounts FootView for an activity whose entry doesn't say whether it is collected. The star has to
 * come from getEvent's answer, and must still be pressed after the entry has been replaced by an
 * equal one.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { texts } from '@/kit/text'
import { getEvent } from '@/community/api/event'
import { readEvent } from '@/community/api/records/event'
import { readPost } from '@/community/api/records/post'
import FootView from './FootView.vue'

vi.mock('@/community/api/event')
vi.mock('../../viewer', () => ({ isMember: () => true }))

it('keeps the star of a collected activity when a list that leaves it out loads anew', async () => {
  vi.mocked(getEvent).mockResolvedValue(readEvent({ id: 7, is_collect: 1 }))
  // Each call builds a new object, as a reloaded list does, so nothing stored on the first entry
  // carries over to the second.
  const entry = () => reactive(readPost({ type: 13, event: { id: 7 } }))
  const bar = mount(FootView, { props: { post: entry() }, global: { plugins: [texts, createPinia()] } })
  await flushPromises()
  await bar.setProps({ post: entry() })
  await flushPromises()
  expect(bar.get('.star').attributes('aria-pressed')).toBe('true')
})
