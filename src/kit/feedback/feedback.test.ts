/*
 * Drives the feedback functions through the page as a user would: a test calls one, looks for its
 * text or button in the document, and checks what the promise gives. Fake timers control how long
 * notices show. The tests share one document, so those that open a dialog also see it closed.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { closeLayer } from '@/kit/pages'
import { alert, choose, confirm, hideLoading, previewImages, prompt, showLoading, toast } from '.'
import './dialogs'
import './preview'

const seen = () => document.body.textContent
const button = async (name: string) => {
  const find = () => [...document.querySelectorAll('button')].find((each) => each.textContent.trim() === name)
  // Rejecting while the button is missing makes waitFor try again, since the dialog's code arrives
  // asynchronously.
  return vi.waitFor(() => find() ?? Promise.reject(new Error(`There is no button "${name}".`)))
}

beforeEach(() => {
  // The fake clock also moves along with real time, so waits that no test advances by hand still
  // end.
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
})

it('shows the latest toast for its whole time, and nothing for an empty text', async () => {
  toast('第一条')
  await vi.advanceTimersByTimeAsync(1000)
  toast({ text: '第二条', icon: 'success' })
  toast('')
  // This reaches 2200 ms. The first toast's timer, due at 1500, would have removed the second
  // toast had it not been cancelled; the second lasts until 2500.
  await vi.advanceTimersByTimeAsync(1200)
  expect(seen()).toContain('第二条')
  expect(seen()).not.toContain('第一条')
  await vi.advanceTimersByTimeAsync(1000)
  expect(seen()).not.toContain('第二条')
})

it('closes the indicator of all callers at once, and leaves a toast alone', async () => {
  showLoading('加载中')
  showLoading('提交中')
  toast('网络异常')
  await vi.advanceTimersByTimeAsync(100)
  expect(seen()).toContain('提交中')
  hideLoading()
  hideLoading()
  await vi.advanceTimersByTimeAsync(500)
  expect(seen()).not.toContain('提交中')
  expect(seen()).toContain('网络异常')
})

it.each([
  ['a confirmed question', () => confirm({ content: '删除？' }), '确定', true],
  ['a refused question', () => confirm({ content: '删除？', cancelText: '保留' }), '保留', false],
  ['a message', () => alert('已绑定'), '确定', undefined],
  ['a text', () => prompt({ title: '昵称', value: '追风' }), '确定', '追风'],
  ['a refused text', () => prompt({ title: '昵称', value: '追风' }), '取消', undefined],
  ['the chosen entry', () => choose({ entries: ['拍照', { text: '相册' }] }), '相册', 1],
  ['no entry', () => choose({ entries: ['拍照'] }), '取消', undefined],
])('answers %s', async (_, ask, tapped, answer) => {
  const asked = ask()
  ;(await button(tapped)).click()
  expect(await asked).toBe(answer)
  // Waits for the sheet to go, or the next case could find a button of the same name in it.
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull())
})

it('asks about the row that was tapped last before the code of dialogs has loaded', async () => {
  // Both calls run before either has its code, so the second becomes the latest question and the
  // first resolves to false without being shown.
  const [first, last] = ['删除北山？', '删除龙井？'].map((content) => confirm({ content }))
  expect(await first).toBe(false)
  expect(seen()).not.toContain('北山')
  ;(await button('确定')).click()
  expect(await last).toBe(true)
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull())
})

it.each([
  ['a question', () => confirm({ content: '删除？' }), false],
  ['a message', () => alert('已绑定'), undefined],
  ['a choice', () => choose({ entries: ['拍照'] }), undefined],
])('takes going back from %s for giving up', async (_, ask, answer) => {
  const asked = ask()
  // The expectation fails until the dialog is there to be closed, which makes waitFor repeat the
  // call.
  await vi.waitFor(() => expect(closeLayer()).toBe(true))
  expect(await asked).toBe(answer)
  expect(closeLayer()).toBe(false)
})

it('opens one viewer, however often a picture is tapped before its code has loaded', async () => {
  const taps = [previewImages({ urls: ['/a.jpg'] }), previewImages({ urls: ['/a.jpg'] })]
  await vi.waitFor(() => expect(closeLayer()).toBe(true))
  await Promise.all(taps)
  // One closeLayer was enough, so the first tap opened no second viewer.
  expect(closeLayer()).toBe(false)
})
