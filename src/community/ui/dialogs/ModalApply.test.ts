/*
 * Types a reason, unmounts the dialog and mounts it again, to check that the text returns for its
 * own subject and not for another.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { webStorage } from '@/kit/storage'
import ModalApply from './ModalApply.vue'

vi.mock('../viewer', () => ({ viewerId: () => '7' }))

async function open(subject: string) {
  const view = mount(ModalApply, { props: { show: true, subject, title: '拒绝理由' } })
  await nextTick()
  return { view, field: document.querySelector('textarea')! }
}

it('has a reason ready after an expired session, for the same subject only', async () => {
  webStorage.clear()
  const { view, field } = await open('application 3')
  field.value = '请先完善资料'
  // Setting `value` from a script fires no event, so `input` is dispatched by hand.
  field.dispatchEvent(new Event('input'))
  view.unmount()

  // Application 4 is opened first, which must leave the reason of application 3 in place.
  for (const [subject, reason] of Object.entries({ 'application 4': '', 'application 3': '请先完善资料' })) {
    const { view, field } = await open(subject)
    expect(field.value).toBe(reason)
    view.unmount()
  }
})
