/*
 * Drives one mounted confirm dialog through its exposed `open` and reads the result from the
 * document, from `confirmFn` and from the emitted events, since the same instance serves one
 * question after another.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import AgrConfirm from './AgrConfirm.vue'

const buttons = () => [...document.querySelectorAll<HTMLElement>('.app-button')]

it('keeps the words of the last question, but not what its buttons did', async () => {
  const view = mount(AgrConfirm)
  const send = vi.fn()
  view.vm.open({ title: '内容违规', content: '申请人工审核？', cancelText: false, confirmFn: send })
  await nextTick()
  expect(buttons()).toHaveLength(1)
  buttons()[0]?.click()
  // The question is already answered here, so this click must neither call `send` again nor emit a
  // second `confirm`.
  buttons()[0]?.click()
  expect(send).toHaveBeenCalledOnce()

  view.vm.open({ content: '请修改后提交' })
  await nextTick()
  expect(document.body.textContent).toContain('内容违规')
  expect(buttons()).toHaveLength(1)
  buttons()[0]?.click()
  expect(send).toHaveBeenCalledOnce()
  expect(view.emitted('confirm')).toHaveLength(2)
  view.unmount()
})

it('closes by itself without an answer, at the time of the latest question', async () => {
  vi.useFakeTimers()
  const view = mount(AgrConfirm)
  const isShown = () => view.getComponent({ name: 'AppSheet' }).props('show')
  view.vm.open({ closeTime: 2000 })
  vi.advanceTimersByTime(1500)
  view.vm.open()
  // 3000 ms after the first question its 2000 ms are over, but the second is only 1500 ms old and
  // has 500 left.
  vi.advanceTimersByTime(1500)
  await nextTick()
  expect(isShown()).toBe(true)
  vi.advanceTimersByTime(500)
  await nextTick()
  expect(isShown()).toBe(false)
  expect(view.emitted()).toEqual({})
  vi.useRealTimers()
})
