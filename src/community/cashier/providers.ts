import { t } from '@/kit/text'
import type { Id } from '@/community/api/arguments'
import { isWeixin, weChatPayment } from '@/community/ui/browsers/weixin'
import { submitAlipayForm } from './alipayForm'
import { isPaid } from './payments'
import { offerWeChatBinding } from './weChatBinding'

/** What paying through WeChat or Alipay needs to know. */
export interface ProviderBill {
  orderId: Id
  /** Loads what WeChat's own browser needs to pay. */
  weChatConfig: () => Promise<object>
  /** Pays by WeChat from any other browser, where the page offers that. */
  leaveForWeChat?: () => void
  /** Loads the HTML of the form that leads to Alipay. */
  alipayForm: () => Promise<string>
  /** False once the member has gone elsewhere. */
  isWanted: () => boolean
}

/** "left" for the provider's page; undefined if nothing was tried. */
type Outcome = 'paid' | 'failed' | 'left' | undefined

/** The order may have been paid meanwhile, on another page or at an earlier try. */
export async function payThroughProvider(channel: 'wechat' | 'alipay', bill: ProviderBill): Promise<Outcome> {
  if (await isPaid(bill.orderId)) return 'paid'
  if (!bill.isWanted()) return undefined
  if (channel === 'alipay') return leaveForAlipay(bill)
  if (isWeixin() || !bill.leaveForWeChat) return payInWeChat(bill)
  bill.leaveForWeChat()
  return 'left'
}

async function payInWeChat({ orderId, weChatConfig, isWanted }: ProviderBill): Promise<Outcome> {
  const jsConfig = await weChatConfig().catch(offerWeChatBinding)
  if (!jsConfig || !isWanted()) return undefined
  const hasPaid = await weChatPayment(jsConfig).then(
    () => true,
    () => isPaid(orderId),
  )
  return hasPaid ? 'paid' : 'failed'
}

async function leaveForAlipay({ alipayForm, isWanted }: ProviderBill): Promise<Outcome> {
  const form = await alipayForm()
  if (!isWanted()) return undefined
  if (!submitAlipayForm(form)) throw new Error(t('failure.payment'))
  return 'left'
}
