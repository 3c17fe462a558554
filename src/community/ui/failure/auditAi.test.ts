/*
 * Passes made-up refusals to `showFailure` and checks which way each one takes: a dialog about the
 * refused word, a manual review, or a toast and then the login. Feedback and `fetch` are mocked,
 * while the store and the code between them are real. Timers are faked because the login opens
 * only 1000 ms after its toast.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import * as feedback from '@/kit/feedback'
import * as pages from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { Refused } from '@/community/core/http'
import '@/community/core/texts'
import { useInit } from '@/community/store'
import { showFailure } from '.'

vi.mock('@/kit/feedback', () => ({ confirm: vi.fn(), toast: vi.fn() }))
// With `spy: true` the module keeps its real behaviour, and a test overrides single functions,
// such as `byAddress.open`.
vi.mock('@/kit/pages', { spy: true })

/**
 * The HTTP status is 200 and the refusal is in the body, whose `code` is 400.
 */
const refusal = (data: object) =>
  new Refused({ statusCode: 200, data: { code: 400, msg: 'error', data }, header: {}, config: { url: '' } })
const audited = refusal({ is_ai: 1, info: '广告', word: '加微信' })
const rawData = { thread_id: 7, content: '加微信' }

const server = vi.fn<typeof fetch>()
const confirm = vi.mocked(feedback.confirm)

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  useInit().setInitConfig({ artificial_audit: '1' })
  vi.stubGlobal('fetch', server)
  vi.mocked(feedback.toast).mockReset()
  confirm.mockReset().mockResolvedValue(true)
})
afterEach(() => {
  vi.useRealTimers()
})

it('names the word that the audit refused', () => {
  // Without a request there is nothing to send again, so the dialog has one button although
  // `beforeEach` turned manual review on.
  showFailure(audited)
  expect(confirm).toHaveBeenCalledWith(
    expect.objectContaining({ content: '您提交的内容违规，请修改后提交\n原因：广告“加微信”', single: true }),
  )
  expect(feedback.toast).not.toHaveBeenCalled()
})

it.each([
  ['accepted', { code: 200, msg: 'ok', data: { info: '已提交审核' } }, '已提交审核', 1],
  ['refused', { code: 400, msg: 'error', data: { info: '今日发帖已达上限' } }, '今日发帖已达上限', 0],
])('empties the input only when the review was accepted: %s', async (_, answer, text, calls) => {
  const onSent = vi.fn()
  server.mockReset().mockImplementation(async () => Response.json(answer))
  // `confirm` is mocked to say yes, so this goes straight on to `askForReview`, which adds
  // `artificial: 1` to `rawData`.
  showFailure(audited, { rawData, is_comment: true, onSent })
  // The request's code loads on demand.
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(2000)
  expect(JSON.parse(String(server.mock.calls[0]?.[1]?.body))).toMatchObject({
    content: '加微信',
    artificial: 1,
  })
  expect(feedback.toast).toHaveBeenCalledWith(text)
  // A refused review ends in the `catch` of `offerReview`, which shows the reason and returns
  // before `onSent`, so the writer's text stays in the input.
  expect(onSent).toHaveBeenCalledTimes(calls)
})

it('leads a guest to the login, after the reason', async () => {
  const open = vi.mocked(pages.byAddress.open).mockReset().mockRejectedValue({ code: 404, message: '' })
  showFailure(refusal({ info: '请先登录', need_login: 1 }))
  expect(feedback.toast).toHaveBeenCalledWith('请先登录')
  expect(open).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(open).toHaveBeenCalledWith('/user/login-reg/ophonelogin')
})

it("doesn't lead somebody who leaves the login straight back, but does after a tap, a pull-down or in a new session", async () => {
  vi.spyOn(pages, 'getCurrentPages').mockReturnValue([{ route: 'packageA/im/index', options: {} }])
  const open = vi.mocked(pages.byAddress.open).mockReset().mockRejectedValue({ code: 404, message: '' })
  // Gives the total of openings so far, not those of this call: in `[1, 1]` the second refusal
  // opened nothing.
  const openings = async () => {
    showFailure(refusal({ info: '请先登录', need_login: 1 }))
    await vi.advanceTimersByTimeAsync(1000)
    return open.mock.calls.length
  }
  // A tap first, so that the login opened by the test before doesn't count here.
  document.body.click()
  expect([await openings(), await openings()]).toEqual([1, 1])
  document.body.click()
  expect([await openings(), await openings()]).toEqual([2, 2])
  bus.emit('pulledDown')
  expect([await openings(), await openings()]).toEqual([3, 3])
  // A new token stands for a new session, which allows the fourth opening without a tap.
  webStorage.set('token', 'new')
  expect(await openings()).toBe(4)
})
