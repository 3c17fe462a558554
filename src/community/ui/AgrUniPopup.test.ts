/*
 * Checks that an opened popup publishes a function on the bus with which others can close it. The
 * test takes that function from `add_router_popups`, calls it, and expects the very same one with
 * `remove_router_popups`.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { bus } from '@/kit/bus'
import AgrUniPopup from './AgrUniPopup.vue'

// The test looks for the content in the whole body, so leftovers would show up there.
afterEach(() => document.body.replaceChildren())

it('hands its way to close to the phone while it is open', async () => {
  const add = vi.fn()
  const remove = vi.fn()
  const stops = [bus.on('add_router_popups', add), bus.on('remove_router_popups', remove)]
  const popup = mount(AgrUniPopup, { props: { type: 'share' }, slots: { default: '内容' } })
  expect(document.body.textContent).not.toContain('内容')

  popup.vm.open()
  await nextTick()
  expect(document.body.textContent).toContain('内容')
  const [close] = add.mock.lastCall ?? []
  close()
  await nextTick()
  expect(remove).toHaveBeenCalledWith(close)
  expect(popup.emitted('change')).toEqual([[{ show: true, type: 'share' }], [{ show: false, type: 'share' }]])
  stops.forEach((stop) => stop())
})
