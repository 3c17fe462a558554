import type { DataRecord } from '@/kit/data'
import { answers, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { ledger, toCents, toUnits } from '../world/community/ledger'
import { members, userRecord } from '../world/community/members'
import { orderType } from '../world/community/orders'
import type { Post } from '../world/community/post'
import { posts } from '../world/community/posts'
import { bit, viewOf } from '../world/community/records'
import { mayLook } from '../world/community/rights'
import { postOf, readablePost } from './posts'
import { tokensOf } from './wallet'

const scoreType = [{ id: 1, name: '积分', flag: 'score' }]

/** Values of `lookScoreType` that name no kind of points. */
const LOOK_IN_TOKENS = 10_000
const LOOK_FREE = 20_000

function lookOf({ isOpen, lookScore, lookScoreType }: DataRecord): Post['look'] {
  if (!Number(isOpen)) return 'closed'
  if (Number(lookScoreType) === LOOK_FREE) return undefined
  const amount = Number(lookScore) > 0 ? Number(lookScore) : refuse(400, '围观费用有误')
  return { currency: Number(lookScoreType) === LOOK_IN_TOKENS ? 'token' : 'score', amount }
}

const looks = orderType<Post>({
  prefix: 'L',
  billType: 'onlookerFee',
  beforePay: ({ uid, details: post }) => post.buyers.has(uid) && refuse(400, '您已围观该问题'),
  onPaid({ uid, details: post }, { currency, cents }, world) {
    post.buyers.add(uid)
    ledger(world).of(post.author.uid).credit(currency, cents, { type: 'onlookerIncome', info: '围观收入' })
  },
})

export default answers({
  'GET /agapi/answer/getUserScore': ({ world, rider }) => ({
    openScore: 1,
    openMoney: 1,
    scoreType,
    scoreInfo: { score: toUnits(ledger(world).of(rider.userId).balance('score')) },
    wallet: tokensOf(ledger(world).of(rider.userId)),
    isWalletOpen: 1,
  }),
  'POST /agapi/answer/getUserHaveScore': ({ world, rider, data }) => ({
    enough: ledger(world).of(rider.userId).balance('score') >= toCents(data.score) ? 1 : 0,
  }),
  'POST /agapi/answer/getUserScoreAnswer': () => ({
    scoreType,
    openScore: 1,
    openMoney: 0,
    selfWalletOpen: 1,
    acceptWalletOpen: 1,
  }),
  'POST /agapi/answer/setLook': (call) => {
    const post = postOf(call, 'tid')
    if (post.author !== viewOf(call).viewer) return refuse(400, '没有权限')
    post.look = lookOf(call.data)
    return { info: '设置成功' }
  },
  'POST /agapi/answer/payLook': (call) => {
    const { world, rider } = call
    const post = readablePost(call, 'tid')
    if (mayLook(viewOf(call).viewer, post)) return { needPay: 0 }
    if (!post.look || post.look === 'closed') return refuse(400, '该问题未开启围观')
    const { currency, amount } = post.look
    const title = `围观：${post.title}`
    const order = looks.create(
      world,
      { uid: rider.userId, title, price: { [currency]: toCents(amount) } },
      post,
    )
    if (currency === 'score') order.pay('integral')
    return {
      needPay: bit(currency === 'token'),
      orderId: order.id,
      title,
      money: amount,
      successTip: '围观支付成功！',
    }
  },
  'POST /agapi/answer/acceptAnswer'(call) {
    const { id, post, author } = posts(call.world).comment(call.data.answerId) ?? refuse(400, '回答不存在')
    if (post.author !== viewOf(call).viewer || author === post.author) return refuse(400, '没有权限')
    if (post.acceptedAnswer) return refuse(400, '该问题已采纳回答')
    post.acceptedAnswer = id
    const note = { type: 'answerReward', info: '回答被采纳' } as const
    if (post.award) ledger(call.world).of(author.uid).credit('score', toCents(post.award), note)
    return { info: '采纳成功' }
  },
  'POST /agapi/answer/getInviteUser'(call) {
    const { viewer } = viewOf(call)
    const keyword = String(call.data.keyword ?? '')
    const found = members(call.world).all.filter(({ uid, nickname }) =>
      keyword ? nickname.includes(keyword) : viewer?.follows.has(uid),
    )
    return rowsOfPage(found, call.data).map((member) => userRecord(member, call.origin, viewer))
  },
  'POST /agapi/answer/inviteAnswer': () => '邀请已发送',
})
