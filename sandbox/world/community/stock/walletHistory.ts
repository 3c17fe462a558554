/*
 * Fills an account's ledger with sample movements, oldest first. Amounts are in hundredths of a
 * yuan or token, and every time is counted back from `now`.
 */
import { DAY, HOUR } from '../../time'
import type { Account } from '../ledger'

/** Three months in the wallet of an active rider. They leave 218.50 yuan, 520 tokens and a withdrawal under way. */
export function walletHistory(account: Account, now: number): void {
  const ago = (days: number, hours: number) => now - days * DAY - hours * HOUR

  // The payment comes from outside the wallet, so it is only recorded and leaves the money balance
  // alone. What it buys is credited in tokens: 30 yuan gives 300 tokens, which is 30,000
  // hundredths.
  function topUp(yuan: number, provider: 'wechat' | 'alipay', time: number): void {
    const info = `充值${yuan * 10}岚币`
    const providerOrderId = `4200${time}`
    const { orderId } = account.record('money', -yuan * 100, {
      type: 'topUp',
      info,
      provider,
      providerOrderId,
      time,
    })
    account.credit('token', yuan * 1000, { type: 'tokensBought', info: '岚币到账', orderId, time })
  }

  account.credit('money', 32_000, { type: 'promotion', info: '推广收益转入', time: ago(75, 3.2) })
  account.credit('fuel', 8600, { type: 'income', info: '骑行打卡奖励', time: ago(70, 1.4) })
  topUp(30, 'alipay', ago(62, 5.7))
  account.debit('money', 10_000, {
    type: 'withdrawal',
    info: '提现到支付宝',
    provider: 'alipay',
    time: ago(48, 2.1),
  })
  account.debit('token', 6000, { type: 'bounty', info: '悬赏：冷车启动抖动是什么原因', time: ago(41, 7.3) })
  account.credit('money', 4500, {
    type: 'postSold',
    info: '付费帖收入：皖南川藏线三日路书',
    time: ago(33, 4.6),
  })
  // The debit and the refund two hours after it cancel out. The debit has to come first, because
  // the refund links to its id.
  const rejected = account.debit('money', 8000, {
    type: 'withdrawal',
    info: '提现到微信',
    provider: 'wechat',
    rejection: '收款人姓名与账号实名不一致',
    time: ago(12, 6.4),
  })
  account.credit('money', 8000, {
    type: 'refund',
    info: '提现退回',
    route: `/packageB/wallet/withdraw_plan?id=${rejected.id}`,
    time: ago(12, 4.4),
  })
  account.debit('money', 2000, { type: 'activity', info: '活动报名：周末安全驾驶训练', time: ago(9, 1.8) })
  topUp(30, 'wechat', ago(6, 3.5))
  account.credit('money', 1500, {
    type: 'answerReward',
    info: '回答被采纳：链条多久保养一次',
    time: ago(4, 8.2),
  })
  account.debit('token', 2000, { type: 'tipGiven', info: '打赏：雨天骑行的五个细节', time: ago(2, 2.7) })
  account.credit('money', 850, { type: 'tipReceived', info: '收到打赏：云顶山看日出', time: ago(0, 5.3) })
  // Money now stands at 32,000 - 10,000 + 4500 - 2000 + 1500 + 850 - 5000 = 21,850, and tokens at
  // 60,000 - 6000 - 2000 = 52,000. A changed amount above changes these totals.
  account.debit('money', 5000, {
    type: 'withdrawal',
    info: '提现到微信',
    provider: 'wechat',
    time: ago(0, 3.1),
  })
}
