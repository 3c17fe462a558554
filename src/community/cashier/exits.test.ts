import { expect, it } from 'vitest'
import { pageUrl } from '@/kit/pageUrl'
import type { Destination } from '@/community/core/navigation'
import {
  afterAlipayPaid,
  afterFailure,
  afterGivingUp,
  afterWalletPaid,
  afterWeChatPaid,
  asksBeforeLeaving,
} from './exits'
import { readOrder } from './order'

const orderOf = (fields: object) => readOrder({ orderId: 'A1', fid: 7, id: 8, boxId: 9, ...fields })

/** Without the package, and "result" for the result page. */
const short = ({ url, query }: Destination) =>
  url.endsWith('pay_success') ? 'result' : pageUrl(url.replace(/^\/\w+\//, ''), query)

const [shelf, column] = ['bookShelf/myBuy?is_column=1', 'columnsOrder/detail?id=A1&type=book']
const [centre, topUp, board] = ['member/member-center', 'wallet/recharge', 'forum-detail/index?fid=7']
const [pointsOrder, pointsShop] = ['points-order/detail?id=A1', 'points/index']
const [box, fortune] = ['blind-box/detail?id=9&orderId=A1', 'blind-box/luck?order_id=A1']

it.each([
  [{ type: 'shop' }, 'result', 'result', 'result', 'order/detail?id=A1&type=shop'],
  [{ type: 'book', toPage: 2 }, shelf, shelf, 'result', column],
  [{ type: 'points', toPage: 1 }, 'result', 'result', 'result', 'points-goods/detail?id=8'],
  [{ type: 'member', toPage: 9 }, centre, centre, 'result', centre],
  [{ type: 'points', toPage: 30 }, pointsOrder, pointsOrder, pointsOrder, pointsShop],
  [{ type: 'event', toPage: 4 }, 'result', 'result', 'result', 'activity/detail?id=8'],
  [{ type: 'forum', toPage: '10' }, board, 'result', board, board],
  [{ type: 'token', toPage: 9 }, topUp, topUp, 'result', topUp],
  [{ type: 1, toPage: 20 }, box, box, box, 'blind-box/detail?id=9'],
  [{ type: 1, toPage: 21 }, fortune, fortune, fortune, 'blind-box/luck'],
])('leads on from %j after WeChat, Alipay, the wallet and a failure', (fields, ...expected) => {
  const order = orderOf(fields)
  const exits = [
    afterWeChatPaid(order, true),
    afterAlipayPaid(order, true),
    afterWalletPaid(order),
    afterFailure(order),
  ]
  expect(exits.map(short)).toEqual(expected)
})

it.each([
  [{ toPage: 12 }, 'forum-detail/normal?fid=7'],
  [{ toPage: 12, fid: '' }, 'ucard/ucard?forumType=12'],
  [{ toPage: 13 }, 'post-page/post-page?id=7'],
])('leads on from the paid question %j', (fields, expected) => {
  expect(short(afterWalletPaid(orderOf(fields)))).toBe(expected)
})

it.each([
  [{ type: 'shop' }, 'order/detail?id=A1&type=shop'],
  [{ type: 'book', toPage: 2 }, column],
  [{ toPage: 4 }, 'activity/apply?id=8'],
  [{ toPage: 10 }, board],
  [{ toPage: 10, num: '555' }, topUp],
  [{ toPage: 13 }, 'cancel, back'],
  [{ toPage: 20 }, 'cancel, blind-box/detail?id=9'],
  [{ toPage: 21 }, 'cancel, blind-box/luck'],
  [{ toPage: 30 }, pointsShop],
  [{ toPage: 1 }, 'unasked'],
  [{ toPage: 9, source: 'orderList' }, 'unasked'],
])('leaves %j unpaid: %s', (fields, expected) => {
  const order = orderOf(fields)
  const { to, cancels } = afterGivingUp(order)
  const outcome = `${cancels ? 'cancel, ' : ''}${to ? short(to) : 'back'}`
  expect(asksBeforeLeaving(order) ? outcome : 'unasked').toBe(expected)
})
