/*
 * Checks the popup page through the functions that the rest of the app calls, inside a small app
 * with a home page and the real popup routes. Fake timers let `settle` run every pending step, and
 * `isOpen` looks for the popup in the page stack.
 */
import { createApp } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { back, createPages, getCurrentPages } from '@/kit/pages'
import { texts } from '@/kit/text'
import { hidePageLoading, openPagePopup, PAGE_POPUP, showPageLoading } from '@/phone/core/pagePopup'
import popups from './pages'

let unmount = () => {}

const settle = () => vi.runAllTimersAsync()
const isOpen = () => getCurrentPages().some(({ route }) => `/${route}` === PAGE_POPUP)
const button = (text: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === text)

beforeEach(async () => {
  // Loads the component while the timers are still real, so that the route's later import finds
  // the module ready.
  await popups['pages/popup/pagePopup'].page()
  vi.useFakeTimers()
  history.replaceState(null, '', '#/')
  const home = { page: async () => ({ default: { setup: () => () => 'home' } }) }
  const app = createApp(createPages({ routes: { home, ...popups }, entry: 'home', topLevel: [] }))
  app.use(texts).mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  await settle()
})
afterEach(() => {
  unmount()
  vi.useRealTimers()
})

it('never leaves the app behind a loading page, however soon that is hidden', async () => {
  showPageLoading()
  // Hidden before the page has had time to open, the popup must still not be left standing.
  hidePageLoading()
  await settle()
  expect(isOpen()).toBe(false)

  showPageLoading()
  showPageLoading({ loadingText: 'Still looking' })
  await settle()
  expect(document.body.textContent).toContain('Still looking')
  // While the loading page shows, going back as the user would is refused with code 423.
  await expect(back(1, 'person')).rejects.toMatchObject({ code: 423 })
  hidePageLoading()
  await settle()
  expect(isOpen()).toBe(false)
})

it('tells of an answer once the dialog is gone, or at once when it is to stay', async () => {
  const told = vi.fn()
  const btnList = [
    { name: 'check', text: 'Check', autoClose: false },
    { name: 'confirm', text: 'Delete' },
  ]
  const channel = await openPagePopup({ title: 'Delete this trip?', btnList })
  // `isOpen()` is read at the moment of the event, so each call records whether the dialog was
  // still there.
  channel.on('onEvent', (event) => told(event, isOpen()))
  await settle()

  button('Check')?.click()
  expect(told).toHaveBeenLastCalledWith({ ...btnList[0], autoClose: false }, true)
  button('Delete')?.click()
  // The closing button's event hasn't been told yet; it follows once the dialog is gone.
  expect(told).toHaveBeenCalledOnce()
  await settle()
  // A button without `autoClose` closes the dialog, and its event carries the value filled in as
  // true.
  expect(told).toHaveBeenLastCalledWith({ ...btnList[1], autoClose: true }, false)
})
