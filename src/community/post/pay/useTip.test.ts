/*
 * Takes the tipping popup through whole tips, with the back-end, the messages and the page's show
 * event mocked. Each test opens it with `openTip`. The first `confirm` places the order through
 * `reward`, and the second goes on with the chosen channel: to the digits for the wallet, or away
 * to Alipay. `onPaid` counts how often a paid tip is told.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { getTipAlipayForm, storePayOrder } from '@/community/api/payments'
import { type OrderState, queryOrder } from '@/community/api/placedOrders'
import { getTipAmounts, reward } from '@/community/api/posts'
import { readPostDetail } from '@/community/api/records/post'
import { getMyWallet } from '@/community/api/wallet'
import { Refused } from '@/community/core/http'
import { isResolve } from '@/community/core/launched'
import { useInit } from '@/community/store'
import './texts'
import { CUSTOM } from './tipOptions'
import { useTip } from './useTip'

vi.mock('@/kit/feedback')
// The rest of the module stays real. `onShow` only records its callbacks, which tests run by hand
// to play a return to the page.
vi.mock('@/kit/pages', async (original) => ({ ...(await original<object>()), onShow: vi.fn() }))
vi.mock('@/community/api/payments')
vi.mock('@/community/api/placedOrders')
vi.mock('@/community/api/posts')
vi.mock('@/community/api/wallet')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))
// A delayed callback never runs in these tests.
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => vi.fn() }))

const onPaid = vi.fn()

/**
 * By default a new `useTip` is made; passing an earlier one reopens the same popup with the state
 * it kept.
 */
async function openTip(
  kind: 'rmb' | 'token',
  preset: string,
  tip = useTip(() => readPostDetail({ id: 7 }), onPaid),
) {
  tip.openForTip()
  // Lets the loading that opening starts settle before a kind and a preset are chosen.
  await flushPromises()
  tip.chooseKind({ type: kind })
  tip.choosePreset(preset)
  await flushPromises()
  return tip
}

beforeEach(() => {
  vi.resetAllMocks()
  // Stored values, such as the cached presets, would otherwise reach the next test.
  localStorage.clear()
  setActivePinia(createPinia())
  useInit().setInitConfig({
    reward_type_other: 'rmb,token',
    reward_single_min: 1,
    reward_single_max: 200,
    wallet_balance_pay: 1,
  })
  vi.mocked(getTipAmounts).mockResolvedValue(['5'])
  vi.mocked(reward).mockResolvedValue('T1')
  // Nine in money but two tokens, on iOS and elsewhere: a tip of 5 is covered by the one balance
  // and not by the other.
  vi.mocked(getMyWallet).mockResolvedValue({
    all_money: '9',
    enable_money: '9',
    disable_money: '0',
    token_ios: 2,
    token_other: 2,
    status: true,
  })
})

// The limits set above are 1 and 200. By the rule of `amountProblem`, an empty input fails as no
// amount before its numeric value, 0, could be called too little.
it.each([
  ['', '请指定自定义金额'],
  ['abc', '请指定自定义金额'],
  ['200.01', '打赏金额不能大于200'],
  ['0.5', '打赏金额不能小于1'],
])('orders no tip of "%s"', async (input, message) => {
  const tip = await openTip('rmb', CUSTOM)
  tip.state.input = input
  await tip.confirm()
  expect(toast).toHaveBeenCalledWith(message)
  expect(reward).not.toHaveBeenCalled()
})

it('takes any amount where the site sets no limit', async () => {
  useInit().setInitConfig({ reward_single_min: null, reward_single_max: null })
  const tip = await openTip('rmb', CUSTOM)
  tip.state.input = '500'
  await tip.confirm()
  // The typed text goes out as a number, and the post's numeric id as text.
  expect(reward).toHaveBeenCalledWith({ amount: 500, thread_id: '7' })
})

it.each([
  ['rmb', 'yue', true],
  ['token', 'virtual', false],
] as const)('checks a tip in %s against its own balance', async (kind, channel, isEnough) => {
  const tip = await openTip(kind, '5')
  await tip.confirm()
  expect([tip.channel, tip.hasEnoughBalance]).toEqual([channel, isEnough])
})

it.each([true, false])(
  'asks the back-end after a lost response (paid: %s), and drops the digits',
  async (isPaid) => {
    vi.mocked(storePayOrder).mockRejectedValue({ code: 0, message: '网络繁忙' })
    vi.mocked(queryOrder).mockResolvedValue(isPaid ? 'paid' : 'unpaid')
    const tip = await openTip('rmb', '5')
    await tip.confirm()
    await tip.confirm()

    // Typed twice before any answer, as by a double tap: only one payment may start.
    tip.typeDigits('246810')
    tip.typeDigits('246810')
    await flushPromises()

    expect(storePayOrder).toHaveBeenCalledOnce()
    // A paid order is told and closes the popup; an unpaid one leaves it open for another try. The
    // digits are emptied either way.
    expect([onPaid.mock.calls.length > 0, tip.isShown, tip.digits]).toEqual([isPaid, !isPaid, ''])
  },
)

it('takes a tip once, although the popup was closed before anybody could tell', async () => {
  const lost = { code: 0, message: '网络繁忙', isUnanswered: true }
  vi.mocked(storePayOrder)
    .mockRejectedValueOnce(lost)
    .mockRejectedValueOnce({ code: 400, message: '订单已支付' })
  // In the first round both the payment's answer and the query after it are lost, so the order
  // stays undecided. In the second the back-end knows it as paid. One call of `reward` shows that
  // reopening kept the order instead of placing another.
  vi.mocked(queryOrder).mockRejectedValueOnce(lost).mockResolvedValue('paid')
  const tip = await openTip('rmb', '5')
  const pay = async () => {
    await tip.confirm()
    await tip.confirm()
    tip.typeDigits('246810')
    await flushPromises()
  }
  await pay()
  tip.isShown = false
  await openTip('rmb', '5', tip)
  await pay()
  expect(reward).toHaveBeenCalledOnce()
  expect(onPaid).toHaveBeenCalledOnce()
})

it.each<[string, OrderState[], number, string]>([
  ['was paid, is told, and the next one is another', ['paid'], 1, 'T2'],
  ['is reported late isn’t ordered again', ['unpaid', 'paid'], 0, ''],
  ['was given up can be given anew', [], 0, 'T2'],
])('a tip by Alipay that %s', async (_, states, toldCount, nextOrder) => {
  isResolve()
  // Alipay's setting is the second entry, so it is on and WeChat is off.
  useInit().setInitConfig({ reward_type_other: 'rmb', pay_set: [{ status: 0 }, { status: 1 }] })
  // Keeps the form from really leaving the page, and counts the attempt.
  const leave = vi.spyOn(HTMLFormElement.prototype, 'submit').mockReturnValue()
  vi.mocked(queryOrder).mockResolvedValue('unpaid')
  vi.mocked(getTipAlipayForm).mockResolvedValue('<form action="https://pay.example.com/"></form>')
  const tip = await openTip('rmb', '5')
  await tip.confirm()
  await tip.confirm()
  expect(leave).toHaveBeenCalledOnce()

  // Forgets the callbacks of the first `useTip`, so that only those of the reopened one run below,
  // as on a page loaded anew.
  vi.mocked(onShow).mockClear()
  // These answers come before the default, which is unpaid. With "unpaid, paid" the return finds
  // nothing to tell, and the payment shows only when the order is next asked about, so no new one
  // is placed. With no states it stays unpaid, and T2 is ordered.
  for (const state of states) vi.mocked(queryOrder).mockResolvedValueOnce(state)
  vi.mocked(reward).mockResolvedValue('T2')
  const reopened = useTip(() => readPostDetail({ id: 7 }), onPaid)
  for (const [show] of vi.mocked(onShow).mock.calls) await show()
  expect(onPaid).toHaveBeenCalledTimes(toldCount)
  await openTip('rmb', '5', reopened)
  await reopened.confirm()
  expect(reopened.state.orderId).toBe(nextOrder)
})

it('tells of a tip once, also if the app is left and opened again while it is paid', async () => {
  isResolve()
  // Fires the show callbacks while the payment is still running, so the check on return and the
  // payment's own answer both find the order paid, yet `onPaid` may run only once.
  vi.mocked(storePayOrder).mockImplementation(async () => {
    for (const [show] of vi.mocked(onShow).mock.calls) await show()
    return ''
  })
  vi.mocked(queryOrder).mockResolvedValue('paid')
  const tip = await openTip('rmb', '5')
  await tip.confirm()
  await tip.confirm()
  tip.typeDigits('246810')
  await flushPromises()
  expect(onPaid).toHaveBeenCalledOnce()
})

it.each([
  ['sends to the setup of the wallet', true],
  ['leads nobody there who has closed the popup', false],
])('%s', async (_, isStillShown) => {
  const reply = { statusCode: 200, header: {}, config: { url: '' } }
  const data = { error_code: 'no_password', info: '请先设置支付密码' }
  vi.mocked(getMyWallet).mockRejectedValue(new Refused({ ...reply, data: { code: 400, msg: 'error', data } }))
  const tip = await openTip('rmb', '5')
  const confirmed = tip.confirm()
  // Set before `confirm` is awaited, so the wallet's refusal arrives when the popup is already
  // closed, and its message must not appear.
  tip.isShown = isStillShown
  await confirmed
  expect(vi.mocked(toast).mock.calls.length > 0).toBe(isStillShown)
})

it('shows a payment again that was closed while its answer was under way', async () => {
  // Never settles, so the payment stays under way to the end of the test.
  vi.mocked(storePayOrder).mockReturnValue(new Promise(() => {}))
  const tip = await openTip('rmb', '5')
  await tip.confirm()
  await tip.confirm()
  tip.typeDigits('246810')
  tip.isShown = false
  // Without this tick `isShown` would be true again before Vue's watchers ran, and they would miss
  // the closing.
  await nextTick()
  tip.openForTip()
  // Reopening returns to the running payment, digits included, instead of starting a new tip.
  expect([tip.isShown, tip.state.step, tip.digits]).toEqual([true, 'password', '246810'])
})
