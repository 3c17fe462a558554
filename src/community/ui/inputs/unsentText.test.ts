/*
 * Checks who gets an unsent text back, how long it is kept and what happens when it changes after
 * its page has closed. The mocked `uid` switches between members who share one phone. Calling
 * `useUnsentText` again with the same key stands for opening the page anew.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { record, text, texts } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
import { requestCache } from '@/community/core/http'
import { useUnsentRecord } from './unsentForm'
import { forgetPrivateTexts, useUnsentText } from './unsentText'

const uid = ref('')
// `vi.mock` is hoisted above `uid`, which works because `uid` is read only when `viewerId` is
// called.
vi.mock('../viewer', () => ({ viewerId: () => uid.value }))

beforeEach(() => {
  webStorage.clear()
  uid.value = '7'
})

it('gives a text back to its writer only, with what was typed after the session ended', () => {
  const text = useUnsentText('comment:1')
  uid.value = ''
  text.value = '下次一起'
  expect(useUnsentText('comment:1').value).toBe('')

  uid.value = '8'
  // The ref that 7 opened shows nothing to 8 either, though it is still in use.
  expect([text.value, useUnsentText('comment:1').value]).toEqual(['', ''])

  uid.value = '7'
  expect([useUnsentText('comment:1').value, useUnsentText('comment:2').value]).toEqual(['下次一起', ''])
})

it('leaves nothing to send again on a page below', () => {
  // Two refs with one key stand for two open pages and share one entry, so clearing either clears
  // both.
  const [below, above] = [useUnsentText('chat:1'), useUnsentText('chat:1')]
  below.value = '下次一起'
  expect(above.value).toBe('下次一起')
  above.value = ''
  expect(below.value).toBe('')
})

it('gives a form back whole, and only to its writer', () => {
  const open = () => useUnsentRecord('payout', record({ account: text, channel: text, pictures: texts }))
  const { form } = open()
  Object.assign(form, { account: '138', channel: 'alipay', pictures: ['code.png'] })
  expect({ ...open().form }).toEqual({ account: '138', channel: 'alipay', pictures: ['code.png'] })

  uid.value = '8'
  form.account = '139'
  // The same form object follows the viewer. For 8 it starts from an empty record, so only
  // `account` is filled, and the record of 7 stays as it was.
  expect({ ...form }).toEqual({ account: '139', channel: '', pictures: [] })
  uid.value = '7'
  expect(form.account).toBe('138')
  open().clear()
  expect(open().form.channel).toBe('')
})

it.each([
  ['下次一起', ''],
  ['山顶见', '山顶见'],
])('forgets a text that was sent after its page closed, and not the next one (%s)', (next, left) => {
  const page = effectScope()
  const text = page.run(() => useUnsentText('comment:1'))!
  text.value = '下次一起'
  page.stop()
  useUnsentText('comment:1').value = next
  // This late clearing is meant for the text that the closed page held. It empties an equal one,
  // but leaves '山顶见', which was written since.
  text.value = ''
  expect(useUnsentText('comment:1').value).toBe(left)
})

it('gives a text that comes back after its page closed to nobody who has logged in since', () => {
  const page = effectScope()
  const text = page.run(() => useUnsentText('address'))!
  page.stop()
  uid.value = '8'
  // The text belongs to 7, for whom the page was opened, although 8 is the viewer by now.
  text.value = '体育场路 1 号'
  expect(useUnsentText('address').value).toBe('')
  uid.value = '7'
  expect(useUnsentText('address').value).toBe('体育场路 1 号')
})

it('keeps the texts of everybody who shares the phone, for a month', () => {
  vi.useFakeTimers()
  useUnsentText('editor').value = '川西七天'
  uid.value = '8'
  // Thirty entries of another member must not push out the one that 7 has kept.
  for (let id = 0; id < 30; id++) useUnsentText(`comment:${id}`).value = '同去'
  useUnsentText('editor').value = ''

  uid.value = '7'
  expect(useUnsentText('editor').value).toBe('川西七天')
  vi.advanceTimersByTime(31 * 24 * 3_600_000)
  expect(useUnsentText('editor').value).toBe('')
  vi.useRealTimers()
})

it('forgets what is private, and nothing else, when a member chooses to log out', () => {
  useUnsentText('payout', { isPrivate: true }).value = '6222 0000'
  useUnsentText('editor').value = '川西七天'
  forgetPrivateTexts()
  const left = [useUnsentText('payout', { isPrivate: true }), useUnsentText('editor')]
  expect(left.map((text) => text.value)).toEqual(['', '川西七天'])
})

it('stores a text in full storage, in place of cached responses', () => {
  requestCache.put('goods', '头盔')
  const write = localStorage.setItem.bind(localStorage)
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation((key, text) => {
    // Storage counts as full while the cached goods are in it, so the write succeeds only once
    // they have been dropped.
    if (webStorage.get('goods')) throw new DOMException('', 'QuotaExceededError')
    write(key, text)
  })
  useUnsentText('editor').value = '川西七天'
  // Read from `localStorage` itself, to show that the text was really stored and isn't just held
  // in memory.
  expect(localStorage.getItem('web:unsentTexts')).toContain('川西七天')
  vi.restoreAllMocks()
})
