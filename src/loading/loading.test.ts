/*
 * Runs the loading page's script against the markup of its HTML file, then calls the global hooks
 * as the phone would. The script does its work while it is imported, so the query and the body
 * must be in place first.
 */
import { readFileSync } from 'node:fs'
import { beforeEach, expect, it, vi } from 'vitest'

/**
 * Without a match the body is empty, and the script then throws at the first element it cannot
 * find.
 */
const [, body = ''] =
  /<body>(.*?)<script/s.exec(readFileSync('hybrid/html/loading/loading.html', 'utf8')) ?? []

async function openPage(query: string): Promise<void> {
  history.replaceState(null, '', query)
  document.body.innerHTML = body
  await import('./main')
}
const run = (hook: string) => Reflect.get(window, hook)()
/**
 * A missing element gives undefined, not null, so it counts as not shown; a hidden ancestor hides
 * it, too.
 */
const isShown = (selector: string) => document.querySelector(selector)?.closest('[hidden]') === null

// Otherwise a second import would return the cached module and leave the new body without a
// spinner or listeners.
beforeEach(() => vi.resetModules())

// Only the exact `zh-CN` keeps the Chinese text, so `zh-cn` gives English. An empty `showBack`
// hides the button, while `0` is a non-empty string and shows it.
it.each([
  ['?APP_ENV=prod&APP_LANG=zh-CN', '重新加载', false],
  ['?showBack=&APP_LANG=zh-cn', 'Reload', false],
  ['?showBack=0&APP_ENV=prod&APP_LANG=en-US', 'Reload', true],
  ['?showBack=1', 'Reload', true],
])('speaks the language and offers the way out that %s names', async (query, reload, hasBack) => {
  await openPage(query)
  run('showFail')
  expect(document.getElementById('reload')?.textContent).toBe(reload)
  expect(isShown('#back')).toBe(hasBack)
})

it('turns to the failure and back as often as it is told', async () => {
  await openPage('?APP_LANG=zh-CN')
  for (const [hook, spinners] of [
    ['showFail', 0],
    ['showFail', 0],
    ['showLoading', 1],
    ['showLoading', 1],
  ] as const) {
    run(hook)
    expect(document.querySelectorAll('.u-loading-icon')).toHaveLength(spinners)
    expect(isShown('#message')).toBe(spinners === 0)
  }
})
