/*
 * Checks what a reopened feedback form offers after a successful, failed or pending submit, after
 * the app ended and after a logout. Drafts live in the module and in the phone's storage, which
 * the tests share, so a form may start with text from the test before. Each test therefore sets
 * the fields that it checks.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { bus } from '@/kit/bus'
import { onUnload } from '@/kit/pages'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { useFeedbackForm } from './useFeedbackForm'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  onUnload: vi.fn(),
  // Route and query are fixed, so drafts differ only by the rider's id.
  usePage: () => ({ route: 'form', query: {} }),
}))

/**
 * Each call makes a new form in its own scope. Nothing is required, so `submit` goes straight on
 * to `save`.
 */
const openForm = (vin = '', save = async () => {}) =>
  effectScope().run(() => useFeedbackForm({ initial: { vin }, required: () => [], save, onSaved: () => {} }))!
/**
 * Runs the unload handler of the form that was opened last, so it must come before the next
 * `openForm`.
 */
const leave = () => vi.mocked(onUnload).mock.lastCall?.[0]()

it('keeps what was written after the last feedback was sent', async () => {
  await openProtectedStorage()
  const form = openForm()
  form.fields.problemDescription = '怠速不稳'
  await form.submit()
  leave()
  const second = openForm()
  expect(second.fields.problemDescription).toBe('')

  second.fields.problemDescription = '怠速不稳'
  await second.submit()
  second.fields.problemDescription = '大灯不亮'
  // The form's watcher marks the new text as unsaved, and it runs only on the next tick. Leaving
  // earlier would still count as saved and drop the text.
  await nextTick()
  leave()
  expect(openForm().fields.problemDescription).toBe('大灯不亮')
})

it('comes back whole although the phone ends the app, and says that the photos are lost', async () => {
  const form = openForm('LF1')
  Object.assign(form.fields, { type: '2', vin: 'LF2', problemDescription: '仪表黑屏' })
  form.pictures = [{ url: '_doc/temporary/1.png', name: '1.png', size: 1 }]
  await nextTick()
  // Without `leave()` no draft is held in memory, as when the app is ended, so the fields come
  // from storage. The stored LF2 must win over the initial LF1.
  expect(openForm('LF1').fields).toEqual(form.fields)
  const { toast } = await import('@/kit/feedback')
  // Storage holds only the number of files, here 1, which is enough to say that they are gone.
  expect(toast).toHaveBeenCalledOnce()
})

it.each([
  ['succeeds', ''],
  ['fails', '离合打滑'],
])("doesn't offer what is still being sent; once that %s, the form has %j", async (_, offered) => {
  let settle = () => {}
  const form = openForm('', () => new Promise((resolve, reject) => (settle = offered ? reject : resolve)))
  form.fields.problemDescription = '离合打滑'
  const submit = form.submit()
  leave()
  // Lets the submit get as far as `save`, which puts the real function into `settle`.
  await flushPromises()
  expect(openForm().fields.problemDescription).toBe('')
  settle()
  await submit
  expect(openForm().fields.problemDescription).toBe(offered)
})

it('comes back with what was written while the last feedback was being sent, although the phone ends the app', async () => {
  let settle = () => {}
  const sent = openForm('', () => new Promise((resolve) => (settle = resolve)))
  sent.fields.problemDescription = '后视镜松动'
  const submit = sent.submit()
  leave()
  await flushPromises()
  // Both forms share one storage key. When the first is sent, it may remove the stored text only
  // if that is still its own.
  openForm().fields.problemDescription = '转向灯不闪'
  await nextTick()
  settle()
  await submit
  expect(openForm().fields.problemDescription).toBe('转向灯不闪')
})

it('forgets what a rider left unsent who chooses to log out, and nothing of the others', () => {
  const riders = ['7', '8']
  const openAs = (userId: string) => {
    UserUtil.save({ userId })
    return openForm()
  }
  for (const rider of riders) {
    openAs(rider).video = `_doc/${rider}.mp4`
    leave()
  }
  // The rider saved last is 8, so only that draft goes and the one of 7 stays.
  bus.emit('USER_LOGIN_OUT', UserUtil.get(), true)
  expect(riders.map((rider) => openAs(rider).video)).toEqual(['_doc/7.mp4', ''])
})
