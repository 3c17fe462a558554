import { confirm, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { forumconfirmorder, forumcreateorder, forumpayorder } from '@/community/api/boards'
import type { ForumJoinOffer, ForumRecord } from '@/community/api/records/forum'
import { openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { needsLogin, Refused } from '@/community/core/http'
import { PriceType, subscriptionLength } from './model'

const RESULT_TOAST_MS = 2000

/**
 * Joins a paid board or renews the membership. Points are paid in place, money and tokens at the cashier.
 * `onCharged` runs whenever points may have been taken, which includes a lost response.
 */
export async function joinforumuser(
  forum: ForumRecord,
  offer: ForumJoinOffer,
  onCharged: () => unknown,
): Promise<void> {
  const fid = forum.id
  const quote = await forumconfirmorder(fid).catch((reason: unknown) => {
    if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
  })
  if (!quote) return
  const orderId = await forumcreateorder({ midkey: encrypt(quote.order_key), fid, system: 'android' })
  if (!orderId) return toast(t('boardHome.noOrder'))

  if (offer.pay_forum_price_type !== PriceType.points) {
    return openCashier({
      orderId,
      fid,
      type: 'forum',
      storeName: t('boardHome.order', { name: forum.name, period: subscriptionLength(forum) }),
      isType:
        offer.pay_forum_price_type === PriceType.tokens ? PayChannelScope.tokenOnly : PayChannelScope.noToken,
      toPage: PayReturnRoute.board,
      totalPrice: offer.price,
    })
  }

  if (!(await confirm({ content: t('boardHome.askPay') }))) return
  try {
    const text = await forumpayorder({
      order_id: orderId,
      paytype: 'integral',
      flag: quote.pay_type.flag.flag,
    })
    toast({ text, duration: RESULT_TOAST_MS })
  } finally {
    await onCharged()
  }
}
