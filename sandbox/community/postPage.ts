/*
 * Takes tips and payments for posts. Both requests only create an order and return its id; the
 * effects wait until that order is paid, when onPaid credits the author in the currency that was
 * used. The post itself travels as the order's details, so the payment changes the live post: a
 * tip adds to its tippers and a purchase to its buyers.
 */
import { asNumber } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse } from '../frame'
import { events } from '../world/community/events'
import { type Currency, ledger, toCents } from '../world/community/ledger'
import { members } from '../world/community/members'
import { type Order, orderType, requireShown } from '../world/community/orders'
import type { Post } from '../world/community/post'
import { mustPay } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import { readablePost } from './posts'

const MAX_TIP = 200
/** By a price's `type`. */
const CURRENCIES: Currency[] = ['money', 'score', 'token']

const route = ({ details: post }: Order<Post>) => `/packageA/post-page/post-page?id=${post.id}`

const tips = orderType<Post>({
  prefix: 'T',
  billType: 'tipGiven',
  route,
  onPaid({ uid, details: post }, { currency, cents }, world) {
    const tipper = members(world).byId(uid)
    // The set is made with the first tip, and a member who tips twice stands in it once. A payer
    // who is no longer a member is not listed, but the author is still credited.
    if (tipper) (post.tippers ??= new Set()).add(tipper)
    ledger(world).of(post.author.uid).credit(currency, cents, { type: 'tipReceived', info: '收到打赏' })
  },
})

const purchases = orderType<Post>({
  prefix: 'P',
  billType: 'postBought',
  route,
  // Two unpaid orders for one post can exist side by side. Paying the first adds the buyer, so
  // this check refuses the second before it is charged.
  beforePay: ({ uid, details: post }) => post.buyers.has(uid) && refuse(400, '您已购买该内容'),
  onPaid({ uid, details: post }, { currency, cents }, world) {
    post.buyers.add(uid)
    ledger(world).of(post.author.uid).credit(currency, cents, { type: 'postSold', info: '付费内容收入' })
  },
})

export default answers({
  'GET /agapi/user/getRewardPrice': open(() => [1, 2, 5, 10, 20].map((num) => ({ num }))),
  'POST /agapi/user/reward'(call) {
    const post = readablePost(call, 'thread_id')
    const uid = call.rider.userId
    const amount = asNumber(call.data.amount)
    if (!post.takesTips || post.author.uid === uid) return refuse(400, '该内容无法打赏')
    // Both ends are allowed, so 1 and 200 pass.
    if (amount < 1 || amount > MAX_TIP) return refuse(400, '打赏金额有误')
    const cents = toCents(amount)
    // The same amount is offered in each currency, and the payer picks one when paying. onPaid
    // then hands the author that currency.
    const price = { money: cents, token: cents, score: cents }
    return { order_id: tips.create(call.world, { uid, title: '打赏', price }, post).id }
  },
  'POST /agapi/com/createPayOrder'(call) {
    const post = readablePost(call, 'tid')
    const member = members(call.world).of(call.rider)
    if (!post.price || !mustPay(member, post)) return refuse(400, '该内容无需付费')
    requireShown(call.data, toCents(post.price.amount))
    // Unlike a tip, a purchase has a price in one currency only. A type of 1 picks score, and a
    // number outside the list falls back to money.
    const price = { [CURRENCIES[post.price.type] ?? 'money']: toCents(post.price.amount) }
    return { order_id: purchases.create(call.world, { uid: member.uid, title: '付费阅读', price }, post).id }
  },
})

// prettier-ignore
const kinds = [
  'article', 'short', 'video', 'questionnaire', 'ownQuestion', 'paidAnswers', 'voice', 'attachments', 'paidInMoney',
] as const

export const examples: Examples = {
  'packageA/post-page/post-page': [
    ...kinds.map((name) => ({ name, query: { id: SAMPLE[name] } })),
    { name: 'activity', query: ({ world }) => ({ activityId: events(world)[0]?.id ?? 0 }) },
    { name: 'comments', query: { id: SAMPLE.crowded, comment: 1 } },
    { name: 'shared with a guest', query: { id: SAMPLE.anonymous, h5guide: 1 }, guest: true },
  ],
  'packageA/post-page/post-preview': { query: { id: SAMPLE.ownInReview } },
  'packageA/post-page/post-delate': {
    query: { type: 'forum', id: SAMPLE.inReview, text: '周六夜骑，有一起的吗？不飙车，只吃宵夜。' },
  },
}
