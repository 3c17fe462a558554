import { confirm } from '@/kit/feedback'
import { addressOf } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { t } from '@/kit/text'
import { weChatLogin } from '@/community/api/logins'
import {
  getAlipayForm,
  getTipWeChatConfig,
  payOrder,
  queryOrder,
  storePayOrder,
} from '@/community/api/payments'
import { submitAlipayForm } from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { needsLogin, Refused } from '@/community/core/http'
import { publicAddress } from '@/community/core/publicAddress'
import { open } from '@/community/core/routes'
import { weChatPayment } from '@/community/ui/browsers/weixin'
import { POST_PAGE } from '@/community/ui/post/openPost'

// Each of them resolves with whether the order is paid now, and rejects if paying failed.

/** A response can get lost after the money has moved, and the next try is then refused. So a failure is checked first. */
async function settle(order_id: string, payment: ReturnType<typeof payOrder>): Promise<true> {
  const { status, info } = await payment.catch(async (reason) => {
    if (!(await queryOrder({ order_id }).catch(() => false))) throw reason
    return { status: true, info: '' }
  })
  if (!status) throw new Error(info || t('failure.payment'))
  return true
}

export const payWithPoints = (order_id: string, flag: string): Promise<boolean> =>
  settle(order_id, payOrder({ order_id, paytype: 'integral', flag }))

export const payFromWallet = (
  order_id: string,
  paytype: 'yue' | 'virtual',
  digits: string,
): Promise<boolean> => settle(order_id, storePayOrder({ order_id, paytype, password: encrypt(digits) }))

/** Leaves for Alipay, which returns to the post. */
export async function payByAlipay(order_id: string, postId: string): Promise<boolean> {
  const address = addressOf(pageUrl(POST_PAGE, { id: postId }))
  const form = await getAlipayForm({ order_id, return_url: address, quit_url: address })
  if (!submitAlipayForm(form)) throw new Error(t('failure.payment'))
  return false
}

export async function payByWeChat(order_id: string): Promise<boolean> {
  const return_url = encodeURIComponent(`${publicAddress()}&pay_return=true`)
  const jsConfig = await getTipWeChatConfig({ order_id, return_url }).catch(offerWeChatBinding)
  if (jsConfig) await weChatPayment(jsConfig)
  return Boolean(jsConfig)
}

/** A refusal is taken to mean that the member hasn't bound WeChat. */
async function offerWeChatBinding(reason: unknown): Promise<void> {
  if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
  if (!(await confirm({ title: t('tipping.notBound'), confirmText: t('tipping.bindNow') }))) return
  await weChatLogin({ url: addressOf('/user/login-reg/logging') })
  await open('/packageA/adminsafe/index')
}
