import { asNumber } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { decimalOf } from '@/kit/views/field'
import type { CashOutReceiver } from '@/community/api/promotion'

const MIN_YUAN = 1

export const readCashOutForm = record({
  cashNum: text,
  /** "yue" is the wallet's balance. */
  activeTab: (value): 'wechat' | 'alipay' | 'yue' =>
    value === 'alipay' || value === 'yue' ? value : 'wechat',
  weixinAccount: text,
  weixinRealName: text,
  /** The stored path of the picture of WeChat's payment code. */
  paymentCode: text,
  aliAccount: text,
  realName: text,
})
export type CashOutForm = ReturnType<typeof readCashOutForm>

/** Keeps of what was typed an amount with at most two decimals. */
export function limitAmount(typed: string): string {
  const [amount = ''] = /^\d*(\.\d{0,2})?/.exec(decimalOf(typed).replace(/[^\d.]/g, '')) ?? []
  return amount.replace(/^0+(?=\d)/, '').replace(/^\./, '0.')
}

/** Undefined for the wallet, which needs no account. */
export function receiverOf(form: CashOutForm): CashOutReceiver | undefined {
  if (form.activeTab === 'yue') return undefined
  return form.activeTab === 'alipay'
    ? { type: 'alipay', account: form.aliAccount.trim(), real_name: form.realName.trim() }
    : {
        type: 'weixin',
        account: form.weixinAccount.trim(),
        real_name: form.weixinRealName.trim(),
        image: form.paymentCode,
      }
}

/** The text key of what keeps the form from being sent. An unknown `available` is left to the back-end. */
export function formProblem(form: CashOutForm, available: string | undefined): string | undefined {
  if (Number(form.cashNum) < MIN_YUAN) return 'cashOut.amountHint'
  if (Number(form.cashNum) > asNumber(available, Infinity)) return 'cashOut.tooMuch'
  const receiver = receiverOf(form)
  if (!receiver) return undefined
  const isWeChat = receiver.type === 'weixin'
  if (!receiver.account) return isWeChat ? 'cashOut.weChatAccountHint' : 'cashOut.aliAccountHint'
  if (!receiver.real_name) return isWeChat ? 'cashOut.weChatNameHint' : 'cashOut.aliNameHint'
  return isWeChat && !receiver.image ? 'cashOut.needsPaymentCode' : undefined
}
