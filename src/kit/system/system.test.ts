/*
 * Checks the system module across starts, each a fresh import that reads its state from storage
 * and the document's head again. What a case puts into either must therefore be there before it
 * calls `start`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { wearStoredTheme } from './storedTheme'

const start = async () => {
  vi.resetModules()
  return import('.')
}
const isDark = () => document.documentElement.classList.contains('theme_dark')

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

it('keeps language and theme for later starts, also in another tab', async () => {
  const first = await start()
  const listener = vi.fn()
  first.onThemeChange(listener)
  first.setLocale('en-US')
  first.setTheme('dark')
  // Vue hands a watcher's callback a third argument, the function that registers a cleanup.
  expect(listener).toHaveBeenCalledWith('dark', 'light', expect.anything())
  expect(isDark()).toBe(true)

  // A new tab has an empty sessionStorage but shares localStorage, where the choices are kept.
  sessionStorage.clear()
  const next = await start()
  expect([next.getLocale(), next.getTheme(), isDark()]).toEqual(['en-US', 'dark', true])
})

it('wears the stored theme before the app has loaded', async () => {
  const { setTheme } = await start()
  setTheme('dark')
  await nextTick()
  // Takes off the class that the running app put on, so only the stored theme can bring it back.
  document.documentElement.className = ''
  wearStoredTheme()
  expect(isDark()).toBe(true)
})

it('never shows a second look in a document that has one', async () => {
  document.head.innerHTML = '<meta name="color-scheme" content="light">'
  const { getTheme, setTheme } = await start()
  setTheme('dark')
  expect([getTheme(), isDark()]).toEqual(['light', false])
  document.head.innerHTML = ''
})

it('starts with a link once: a reload has none', async () => {
  sessionStorage.setItem('simulation', '{"nextLink":"lfmc://widget?action=findCar"}')
  expect((await start()).launchArguments().link).toBe('lfmc://widget?action=findCar')
  // The first start emptied the link in the simulation as it read it.
  expect((await start()).launchArguments().link).toBe('')
})

it('goes to the background under the first thing that covers it and returns from the last', async () => {
  const { coverApp, onAppHide, onAppShow } = await start()
  const events: string[] = []
  onAppHide(() => events.push('hide'))
  onAppShow(() => events.push('show'))
  const [one, other] = [coverApp(), coverApp()]
  one()
  // Undoing twice counts once. Otherwise the coverings would go 2, 1, 0 and "show" would come
  // while the other still covers the app.
  one()
  expect(events).toEqual(['hide'])
  other()
  expect(events).toEqual(['hide', 'show'])
})

it('leaves the document for web pages only', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const { openWindow } = await start()
  const addresses = [
    'javascript:alert(1)',
    ' JavaScript:alert(1)',
    'data:text/html,x',
    'lfmc://x',
    'https://x.cn/a',
  ]
  // The result tells whether the address was accepted, not whether a window opened: the mocked
  // `open` returns null.
  expect(addresses.filter(openWindow)).toEqual(['https://x.cn/a'])
  expect(open).toHaveBeenCalledExactlyOnceWith('https://x.cn/a', '_blank', 'noopener,noreferrer')
})
