/*
 * Confirms a reward, switches the dialog to another post before the answer comes, and confirms
 * again. Each call of the mocked request leaves its resolver in a list, so that the test can
 * answer the first one late and watch what the dialog emits.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { texts } from '@/kit/text'
import AppDialog from '@/kit/views/AppDialog.vue'
import { readPost } from '@/community/api/records/post'
import { rewardPost } from './moderation'
import RewardDialog from './RewardDialog.vue'

vi.mock('./moderation', () => ({ rewardPost: vi.fn(), pointsName: () => '积分' }))

it('lets a late answer neither hold up the next reward nor close its dialog', async () => {
  const answers: (() => void)[] = []
  vi.mocked(rewardPost).mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  const props = { show: true, post: readPost({ id: 1 }) }
  const view = mount(RewardDialog, { props, global: { plugins: [texts, createPinia()] } })
  const confirm = () => view.getComponent(AppDialog).vm.$emit('confirm')

  confirm()
  await view.setProps({ post: readPost({ id: 2 }) })
  confirm()
  // A pending reward for post 1 must not block the one for post 2.
  expect(answers).toHaveLength(2)

  answers[0]?.()
  await flushPromises()
  expect(view.emitted('update:show')).toBeUndefined()
  answers[1]?.()
  await flushPromises()
  // The exact list also proves that the dialog asks to close once, not once per answer.
  expect(view.emitted('update:show')).toEqual([[false]])
})
