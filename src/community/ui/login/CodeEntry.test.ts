/*
 * Types into a mounted `CodeEntry` while the check of its code is still pending, then lets the
 * check fail.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import CodeEntry from './CodeEntry.vue'
import { useCodeSender } from './codes'

it('takes no other digits until it knows whether the code is right', async () => {
  let refuse = (): void => {}
  // The promise stays open until the test calls `refuse`, which leaves time to type "12345" over
  // the full code.
  const check = () => new Promise<boolean>((resolve) => (refuse = () => resolve(false)))
  const sender = useCodeSender(async () => '')
  const view = mount(CodeEntry, {
    props: { account: '13800000001', sender, check },
    global: { plugins: [texts] },
  })
  const input = view.get('input')
  for (const typed of ['123456', '12345']) await input.setValue(typed)
  expect(input.element.value).toBe('123456')

  refuse()
  await flushPromises()
  expect(input.element.value).toBe('')
})
