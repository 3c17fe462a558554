/*
 * Opens and closes the popup to check what must not carry over from one opening to the next, the
 * scroll position, and what must return on closing, the focus.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AppPopup from './AppPopup.vue'

it('opens at its top, wherever it was scrolled to before', async () => {
  const popup = mount(AppPopup, { props: { label: 'Rights' }, slots: { default: () => 'Pin' } })
  const panel = () => document.querySelector('[aria-label=Rights]')
  await popup.setProps({ show: true })
  await flushPromises()
  panel()?.scrollTo(0, 300)
  // Makes sure that the panel did scroll, or the 0 at the end would prove nothing.
  expect(panel()?.scrollTop).toBe(300)

  await popup.setProps({ show: false })
  await popup.setProps({ show: true })
  await flushPromises()
  expect(panel()?.scrollTop).toBe(0)
  popup.unmount()
})

it('gives the focus back to its button, also if its content goes at once', async () => {
  const opener = document.body.appendChild(document.createElement('button'))
  // Vue Test Utils replaces transitions with stubs by default. Here the real one runs.
  const popup = mount(AppPopup, {
    attachTo: document.body,
    props: { destroyOnClose: true },
    global: { stubs: { transition: false } },
  })
  opener.focus()
  await popup.setProps({ show: true })
  await flushPromises()
  expect(document.activeElement).not.toBe(opener)

  await popup.setProps({ show: false })
  expect(document.activeElement).toBe(opener)
  popup.unmount()
})
