import { asText } from '@/kit/data'
import { answers, type Call, open, Refusal, refuse } from '../frame'
import { escapeHtml, redirect, webPage } from '../webPage'
import { moneyText } from '../world/community/ledger'
import { type Trade, trades } from '../world/community/trades'

const looks = {
  wechat: { name: '微信支付', color: '#07803f' },
  alipay: { name: '支付宝', color: '#1366d9' },
}

const style = (color: string) => `
body { max-width: 480px; min-height: 100vh; margin: auto; padding: 72px 24px 40px; text-align: center }
h1 { margin: 0 0 40px; color: ${color} }
p { margin: 0; color: #6b7080; font-size: 14px }
strong { display: block; margin: 4px 0; font-size: 40px; line-height: 1.4 }
[role=alert] { margin-top: 24px; color: #c9252d }
div { display: grid; gap: 12px; margin-top: 56px }
button { height: 48px; border: 0; border-radius: 10px; background: #f3f3f3; color: inherit; font: inherit }
button[value=ok] { background: ${color}; color: #fff; font-weight: 600 }`

const tradeOf = ({ world, data }: Call): Trade =>
  trades(world).get(asText(data.trade)) ?? refuse(404, '交易不存在')

/** With a `problem`, the page only offers to go back. */
function payPage({ id, order, provider }: Trade, problem?: string) {
  const { name, color } = looks[provider]
  // Replacing the page keeps it out of the history, so that going back from the shop doesn't lead here again.
  const button = (outcome: string, label: string) =>
    `<button value="${outcome}" onclick="location.replace('/providers/outcome?trade=${id}&outcome=${outcome}')">${label}</button>`
  const buttons = problem
    ? button(order.status === 'paid' ? 'ok' : 'fail', '返回商户')
    : button('ok', '确认付款') + button('cancel', '取消支付') + button('decline', '模拟付款失败')
  return webPage(
    name,
    `<main><h1>${name}</h1><p>${escapeHtml(order.title)}</p><strong>¥${moneyText(order.price.money ?? 0)}</strong>
<p>岚峰车友社区 · ${order.id}</p>${problem ? `<p role="alert">${escapeHtml(problem)}</p>` : ''}
<div>${buttons}</div></main>`,
    style(color),
  )
}

/** The reason why the shop's back-end refuses the step, if it does. */
function problemOf(step: () => unknown): string | undefined {
  try {
    step()
    return undefined
  } catch (reason) {
    if (reason instanceof Refusal) return reason.message
    throw reason
  }
}

/** Inside WeChat's browser the page lies in a frame, and tells the bridge around it. */
function leave({ returnUrl, quitUrl }: Trade, outcome: 'ok' | 'cancel' | 'fail') {
  const url = outcome === 'ok' ? returnUrl : quitUrl
  if (url) return redirect(new URL(url).href)
  return webPage('微信支付', `<script>parent.postMessage('${outcome}', '*')</script>`)
}

const showTrade = open((call) => {
  const trade = tradeOf(call)
  return payPage(
    trade,
    problemOf(() => trade.order.quote(trade.provider)),
  )
})

/** The pages of WeChat and Alipay on which one pays, cancels or fails. */
export default answers({
  'GET /weixin/pay': showTrade,
  'GET /alipay/pay': showTrade,
  'POST /alipay/gateway': open((call) => redirect(`/alipay/pay?trade=${tradeOf(call).id}`)),

  'GET /providers/outcome': open((call) => {
    const trade = tradeOf(call)
    const { order, provider } = trade
    const { outcome } = call.data
    if (outcome === 'decline') return payPage(trade, '付款失败：银行卡余额不足')
    if (outcome !== 'ok') return leave(trade, outcome === 'cancel' ? 'cancel' : 'fail')
    if (order.status === 'paid') return leave(trade, 'ok')
    const problem = problemOf(() => order.pay(provider, { providerOrderId: `4200${call.now}` }))
    return problem ? payPage(trade, problem) : leave(trade, 'ok')
  }),
})
