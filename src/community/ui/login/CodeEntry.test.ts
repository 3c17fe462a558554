import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import CodeEntry from './CodeEntry.vue'
import { useCodeSender } from './codes'

it('takes no other digits until it knows whether the code is right', async () => {
  let refuse = (): void => {}
  const check = () => new Promise<boolean>((resolve) => (refuse = () => resolve(false)))
  const sender = useCodeSender(async () => '')
  const view = mount(CodeEntry, {
    props: { account: '13800000001', sender, check },
    global: { plugins: [texts] },
  })
  const input = view.get('input')
  await input.setValue('123456')
  expect(input.element).toMatchObject({ readOnly: true, value: '123456' })

  refuse()
  await flushPromises()
  expect(input.element).toMatchObject({ readOnly: false, value: '' })
})
