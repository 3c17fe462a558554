import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AppPopup from './AppPopup.vue'

it('opens at its top, wherever it was scrolled to before', async () => {
  const popup = mount(AppPopup, { props: { label: 'Rights' }, slots: { default: () => 'Pin' } })
  const panel = () => document.querySelector('[aria-label=Rights]')
  await popup.setProps({ show: true })
  await flushPromises()
  panel()?.scrollTo(0, 300)
  expect(panel()?.scrollTop).toBe(300)

  await popup.setProps({ show: false })
  await popup.setProps({ show: true })
  await flushPromises()
  expect(panel()?.scrollTop).toBe(0)
  popup.unmount()
})
