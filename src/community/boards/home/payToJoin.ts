/*
 * Takes a viewer through paying for a board. A quote comes first, and its order key is needed to
 * create the order. The price type of the offer then decides the way: points are confirmed and
 * paid on the page, anything else creates an order and hands it to the cashier.
 */
import { confirm, toast } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { t } from '@/kit/text'
import { forumconfirmorder, forumcreateorder, forumpayorder } from '@/community/api/boards'
import type { ForumJoinOffer, ForumRecord } from '@/community/api/records/forum'
import { buyWithPoints, openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { needsLogin, Refused } from '@/community/core/http'
import { PriceType } from './model'

const RESULT_TOAST_MS = 2000

/**
 * Joins a paid board or renews the membership. Points are paid in place, money and tokens at the cashier. `reload` runs
 * when points may have been taken or the price has changed. Whoever has left the page by the next step buys nothing.
 */
export async function joinforumuser(
  forum: ForumRecord,
  offer: ForumJoinOffer,
  reload: () => unknown,
  untilVisible: () => Promise<void>,
): Promise<void> {
  const fid = forum.id
  // A refusal ends the attempt quietly, as quote stays undefined. A missing login and all other
  // failures go on to the caller.
  const quote = await whileHere(forumconfirmorder(fid)).catch((reason: unknown) => {
    if (!(reason instanceof Refused) || needsLogin(reason)) throw reason
  })
  if (!quote) return
  await untilVisible()

  // An empty order id counts as a failure too, so neither way of paying goes on without an order.
  const createOrder = async () =>
    (await forumcreateorder({
      midkey: encrypt(quote.order_key),
      fid,
      system: 'android',
      payPrice: offer.price,
    })) || Promise.reject(new Error(t('boardHome.noOrder')))

  async function payInPoints(flag: string): Promise<void> {
    // A "no" ends the payment normally: no order is created and nothing is reloaded.
    if (!(await confirm({ content: t('boardHome.askPay') }))) return
    const pay = (order_id: string) => forumpayorder({ order_id, paytype: 'integral', flag })
    const { info } = await buyWithPoints({ name: `board:${fid}`, createOrder, pay })
    toast({ text: info, duration: RESULT_TOAST_MS })
    await reload()
  }

  async function payAtCashier(): Promise<void> {
    const orderId = await createOrder()
    await untilVisible()
    await openCashier({
      orderId,
      fid,
      type: 'forum',
      storeName: t('boardHome.order', { name: forum.name, period: forum.date_subscribed }),
      isType:
        offer.pay_forum_price_type === PriceType.tokens ? PayChannelScope.tokenOnly : PayChannelScope.noToken,
      toPage: PayReturnRoute.board,
      totalPrice: offer.price,
    })
  }

  const isInPoints = offer.pay_forum_price_type === PriceType.points
  try {
    await (isInPoints ? payInPoints(quote.pay_type.flag.flag) : payAtCashier())
  } catch (reason) {
    // The terms on the page may be out of date after a failure, so they are loaded anew before the
    // caller gets the reason.
    await reload()
    throw reason
  }
}
