/*
 * Mounts the dialog, opens it through its exposed methods and presses its buttons as a rider
 * would. Only `request` is replaced, so the region lists pass through the real reading code. The
 * cases cover confirming regions, chaining two lists, reporting how a dialog ended, and the back
 * key.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { closeLayer } from '@/kit/pages'
import { texts } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import type { RequestOptions } from '@/phone/core/http'
import TipDialog from './TipDialog.vue'

/**
 * `vi.mock` is hoisted above the imports, so the function that its factory uses must be hoisted as
 * well.
 */
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<unknown>>())
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))

/**
 * The ids are numbers here but reach `change` as texts, because the reader converts them.
 */
const REGIONS: Record<string, unknown[]> = {
  [BaseUrl.getProvinceList]: [{ id: 330000, name: '浙江省' }],
  [BaseUrl.getCityList]: [{ id: 330100, name: '杭州市' }],
  [BaseUrl.getDistrictList]: [{ id: 330106, name: '西湖区' }],
}

// `button` searches the whole document, so a dialog left over from an earlier test could be found
// instead.
enableAutoUnmount(afterEach)

const place = () => mount(TipDialog, { attachTo: document.body, global: { plugins: [texts] } })
/**
 * Throws when there is no match, which makes `vi.waitFor` try again until the button is rendered.
 */
const button = (text: string) => {
  const found = [...document.querySelectorAll('button')].find(
    ({ textContent }) => textContent.trim() === text,
  )
  if (!found) throw new Error(`There is no button "${text}".`)
  return found
}

it('confirms a region only once there is one', async () => {
  // The promise's executor runs at once, so `arrive` is the real resolver before any request waits
  // on it. All three lists stay pending until it is called.
  let arrive = () => {}
  const arrived = new Promise<void>((resolve) => (arrive = resolve))
  request.mockImplementation(async ({ url }) => {
    await arrived
    return { code: 200, message: '', data: REGIONS[url] }
  })
  const change = vi.fn()
  const options = { controlType: 'regionSelection' as const, change }
  place().vm.openUserHeadDialog(options)
  await vi.waitFor(() => expect(button('确定').disabled).toBe(true))

  arrive()
  await vi.waitFor(() => expect(button('确定').disabled).toBe(false))
  button('确定').click()
  const [ids, names] = [
    ['330000', '330100', '330106'],
    ['浙江省', '杭州市', '西湖区'],
  ]
  // Nothing was scrolled, so the first entry of each list is what gets confirmed.
  expect(change).toHaveBeenCalledExactlyOnceWith(ids, options, names)
})

it('opens a second list from the choice in the first', async () => {
  const dialog = place()
  const change = vi.fn()
  const list = (fieldName: string) => ({ controlType: 'select' as const, listData: [{ fieldName }] })
  // Runs inside the first list's `change`: the dialog must not close the second list while it
  // finishes with the first.
  const openNext = () => dialog.vm.openUserHeadDialog({ ...list('Camera'), change })
  dialog.vm.openUserHeadDialog({ ...list('Picture'), change: openNext })
  await vi.waitFor(() => button('Picture').click())
  await vi.waitFor(() => button('Camera').click())
  expect(change).toHaveBeenCalledOnce()
})

it('tells how a dialog ended, and leaves closing to a page that wants to', async () => {
  const dialog = place()
  const dialogCallback = vi.fn()
  const message = { content: 'Upgrade now?', confirmText: 'Go', dialogType: 'upgrade', dialogCallback }
  // `beforeClose` keeps the dialog open after "Go", so "Later" can still be pressed and both
  // endings show up in one run.
  dialog.vm.openDialog1({ ...message, cancelText: 'Later', beforeClose: true })
  await vi.waitFor(() => button('Go').click())
  button('Later').click()
  expect(dialogCallback.mock.calls).toEqual([
    ['confirm', 'upgrade'],
    ['close', 'upgrade'],
  ])
  expect(dialog.emitted()).toMatchObject({ dialogConfirm: [['upgrade']], dialogClose: [['upgrade']] })
})

it('takes the back key from its page, and never counts it as a yes', async () => {
  const dialog = place()
  dialog.vm.openDialog('Unbind the vehicle?', '', 'Unbind', 'unbind')
  await flushPromises()
  // The first call finds the dialog's layer and closes it; the second finds none, so the dialog
  // has given its layer up.
  expect(closeLayer()).toBe(true)
  await flushPromises()
  expect(closeLayer()).toBe(false)
  // An exact match, so a `dialogConfirm` event would fail the test.
  expect(dialog.emitted()).toEqual({ dialogClose: [['unbind']] })
})
