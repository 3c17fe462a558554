/*
 * Confirms a mute, cancels the dialog while the request is pending and mutes a second member, then
 * lets the two answers arrive in order. The requests are promises that the test settles by hand,
 * so it decides when each one is late.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { texts } from '@/kit/text'
import ModalApply from '../../dialogs/ModalApply.vue'
import MuteDialog from './MuteDialog.vue'

vi.mock('@/kit/feedback')
vi.mock('./moderation', () => ({ chooseMuteLength: async () => ({ time: '7', reasons: [] }) }))

it('lets a late answer neither hold up the next mute nor close its dialog', async () => {
  const dialog = mount(MuteDialog, { global: { plugins: [texts, createPinia()] } })
  const reason = dialog.getComponent(ModalApply)
  const answers: (() => void)[] = []
  const send = () => new Promise<string>((resolve) => answers.push(() => resolve('')))
  // Where the site has no reasons to choose from, one is typed.
  const confirm = () => reason.vm.$emit('confirm', '广告')

  await dialog.vm.open('1', send)
  confirm()
  reason.vm.$emit('cancel')
  await dialog.vm.open('2', send)
  confirm()
  // The second confirmation must send although the first request is still open.
  expect(answers).toHaveLength(2)

  // The first answer belongs to a cancelled dialog and must leave the second one showing; only the
  // second answer closes it.
  for (const [index, isShown] of [true, false].entries()) {
    answers[index]?.()
    await flushPromises()
    expect(reason.props('show')).toBe(isShown)
  }
})
