/*
 * Answers the cashier's requests: paying for an order, describing it, asking its state, cancelling
 * it and binding WeChat. Requests for a member's own order go through orderOf, which refuses all
 * others. The pay type then decides the path: points and balances are charged at once, while
 * WeChat and Alipay quote the order and open a trade whose id goes back to the caller. Orders,
 * trades and ledger accounts are reached through the world, so a later request sees what an
 * earlier one changed.
 */
import { asText } from '@/kit/data'
import type { CashierOrder } from '@/community/cashier/order'
import type { Examples, Scene } from '../examples'
import { answers, open, refuse, type RiderCall, type Situations } from '../frame'
import { encipher } from '../world/community/cipher'
import { identities } from '../world/community/identities'
import { isPointKind, ledger, moneyText, POINT_KINDS, toUnits } from '../world/community/ledger'
import { findOrder, type Order, orderType } from '../world/community/orders'
import { openTrade } from '../world/community/trades'
import { riders } from '../world/riders'
import { redirect } from '../webPage'
import { logIn } from './account'
import { bindProvider } from './otherLogins'

function orderOf({ world, rider }: RiderCall, id: unknown): Order {
  const order = findOrder(world, id)
  // A missing order and another rider's order get the same refusal, so the answer does not tell
  // them apart.
  return order?.uid === rider.userId ? order : refuse(400, '订单不存在')
}

/** Pays from the member's account. A repeated request for a paid order charges nothing and says so. */
export function payFromAccount(call: RiderCall, order: Order) {
  const { paytype, password, flag = 'score' } = call.data
  // The password is checked before the paid state is looked at, so a repeated request needs it
  // too. Points need no password.
  if (paytype === 'yue' || paytype === 'virtual') ledger(call.world).of(order.uid).checkPassword(password)
  else if (paytype !== 'integral') return refuse(400, '支付方式有误')
  // Whoever pays with points is told no status.
  const status = paytype === 'integral' ? undefined : 1
  if (order.status === 'paid') return { status, info: '订单已支付' }
  // The point kind is checked only here, after the paid check. A repeated request with an unknown
  // flag therefore still hears that the order is paid.
  order.pay(paytype, { pointKind: isPointKind(flag) ? flag : refuse(400, '积分类型有误') })
  return { status, info: '支付成功' }
}

function startWeChat({ world, now }: RiderCall, order: Order) {
  // Comes before the quote and the trade, so a member without WeChat leaves no trade behind.
  if (!ledger(world).of(order.uid).hasWeChat) refuse(400, '该用户没有绑定微信!')
  order.quote('wechat')
  const { id } = openTrade(world, { order, provider: 'wechat' })
  // The clock runs in milliseconds and WeChat takes whole seconds as text: 1700000000999 becomes
  // "1700000000".
  const jsConfig = { timeStamp: String(Math.floor(now / 1000)), package: `prepay_id=${id}` }
  return { data: { jsConfig }, result: { jsConfig } }
}

/** Alipay takes no longer address to return to. */
const MAX_RETURN_URL = 256

function startAlipay({ world, data, origin }: RiderCall, order: Order) {
  // An address of exactly 256 characters still passes. The check comes first, so a refusal opens
  // no trade.
  if (asText(data.return_url).length > MAX_RETURN_URL) refuse(400, '返回地址过长')
  order.quote('alipay')
  const addresses = { returnUrl: asText(data.return_url), quitUrl: asText(data.quit_url) }
  const { id } = openTrade(world, { order, provider: 'alipay', ...addresses })
  const field = `<input type="hidden" name="trade" value="${id}">`
  return { data: { order_info: `<form action="${origin}/alipay/gateway" method="POST">${field}</form>` } }
}

/** Each path has its own name for the order's number. */
const payOrder = (field: 'order_id' | 'uni') => (call: RiderCall) => {
  // Any pay type other than the two providers goes to payFromAccount, which refuses those it does
  // not know.
  const order = orderOf(call, call.data[field])
  if (call.data.paytype === 'weixin') return startWeChat(call, order)
  return call.data.paytype === 'alipay' ? startAlipay(call, order) : payFromAccount(call, order)
}

function describeOrder(call: RiderCall) {
  const order = orderOf(call, call.data.uni)
  const { price, points } = order
  // The price falls back from money to tokens to 0, so an order priced in points alone shows a
  // zero amount beside its points. What the order type's own describe returns is spread last and
  // replaces fields of the same name.
  return {
    order_id: order.id,
    pay_price: moneyText(price.money ?? price.token ?? 0),
    pay_integral: points && toUnits(points.cents),
    integral_name: points && POINT_KINDS[points.kind],
    ...order.rules.describe?.(order, call),
  }
}

export default answers({
  'GET /payapi/index/pay_order': payOrder('order_id'),
  'GET /payapi/Index/pay_order': payOrder('order_id'),
  'GET /ebapi/auth_api/pay_order_new': payOrder('uni'),
  'GET /shopapi/auth_api/pay_order_new': payOrder('uni'),

  'POST /ebapi/user_api/get_order': describeOrder,
  'POST /columnapi/user_api/get_order': describeOrder,
  'GET /shopapi/user_api/get_order': describeOrder,

  /** The browser itself comes here, so there is no session. */
  'GET /payapi/index/wxPay': open(({ world, data }) => {
    const order = findOrder(world, data.order_id) ?? refuse(400, '订单不存在')
    const returnUrl = asText(data.return_url)
    const { id } = openTrade(world, { order, provider: 'wechat', returnUrl, quitUrl: returnUrl })
    return redirect(`/weixin/pay?trade=${id}`)
  }),

  'POST /payapi/Index/query_order'(call) {
    // Translates the order's states into the trade states that WeChat Pay uses.
    const states = { unpaid: 'NOTPAY', paid: 'SUCCESS', cancelled: 'CLOSED', refunded: 'REFUND' }
    return { trade_state: states[orderOf(call, call.data.order_id).status] }
  },
  'POST /payapi/Index/cancel_pay'(call) {
    orderOf(call, call.data.orderId).cancel()
    return { info: '订单已取消' }
  },

  'POST /agapi/Weixin/weChatOauthBind'(call) {
    if (call.data.uid !== call.rider.userId) return refuse(400, '授权无效')
    bindProvider('weixin')(call)
    // startWeChat looks at this flag and not at the bound identity, so both must be set for WeChat
    // payments to work.
    ledger(call.world).of(call.rider.userId).hasWeChat = true
    return logIn(call, call.rider)
  },
})

export const situations: Situations = {
  'WeChat not bound'(world) {
    // Undoes both halves of the binding, the identity and the ledger's flag. With the flag left
    // on, startWeChat would still accept the rider.
    for (const rider of riders(world).all) {
      identities(world).unbind('weixin', rider)
      ledger(world).of(rider.userId).hasWeChat = false
    }
  },
}

/** Orders that deliver nothing, for looking at the cashier without a feature. */
const samples = orderType({ prefix: 'S', billType: 'spending', onPaid() {} })

/** The query that opens the cashier for a new sample order. */
export const sampleOrder =
  (order: Omit<CashierOrder, 'orderId'>, cents: number, points?: number) =>
  ({ world, rider }: Scene) => {
    // Points come in whole and are stored in hundredths, so 200 becomes 20000. Money and tokens
    // share one amount, already in cents: 19950 is shown as a totalPrice of 199.5.
    const fields = {
      uid: rider.userId,
      title: order.storeName ?? '商品',
      price: { money: cents, token: cents },
      points: points ? { kind: 'score' as const, cents: points * 100 } : undefined,
    }
    // The order must exist before the query is built, because its id goes into the enciphered key.
    const { id } = samples.create(world, fields, undefined)
    return {
      tokenKey: encipher(JSON.stringify({ ...order, orderId: id, midKey: id, totalPrice: cents / 100 })),
    }
  }

export const examples: Examples = {
  'packageB/pay/pay': [
    {
      query: sampleOrder({ type: 'shop', isType: 4, storeName: '碳纤维半盔 轻量化通勤款' }, 19_950, 200),
    },
    {
      name: 'short of tokens',
      query: sampleOrder({ type: 'forum', isType: 3, storeName: '摩旅路书版块年订阅' }, 68_000),
    },
    {
      name: 'password',
      query: sampleOrder({ type: 'question', isType: 3, storeName: '悬赏提问' }, 2000),
      taps: ['cashier.confirm'],
    },
  ],
  'packageB/pay/pay_success': { query: { type: 'shop' } },
}
