/*
 * Handles what surrounds a question with a bounty: the asker's balances, accepting an answer,
 * inviting members to answer, and charging others for a look at the answer. Accepting pays the
 * award to the winner and fixes `acceptedAnswer`. `setLook` stores the price on the post, and
 * `payLook` turns that price into an order which, once paid, adds the rider to the post's `buyers`
 * and credits the asker. Amounts on a post are in units and are converted to cents when they reach
 * the ledger or an order.
 */
import { asNumber } from '@/kit/data'
import { words } from '@/kit/fields'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { bountyCoin, coinOf, COINS, LOOK_FREE } from '../world/community/bounties'
import { notify } from '../world/community/notices'
import { initConfig } from '../world/community/initConfig'
import { ledger, toCents, toUnits } from '../world/community/ledger'
import { type Member, members, userRecord } from '../world/community/members'
import { orderType, requireShown } from '../world/community/orders'
import type { Post } from '../world/community/post'
import { posts } from '../world/community/posts'
import { bit, viewOf } from '../world/community/records'
import { mayLook } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import type { World } from '../world/world'
import { postOf, readablePost } from './posts'
import { tokensOf } from './wallet'

const scoreType = [COINS.score, COINS.fuel]
/**
 * Read once when the module loads. `lookOf` takes the limits for the price of a look from it.
 */
const { questionConfig } = initConfig('')

/**
 * A wallet counts as activated once it has a payment password. Without a member the answer is
 * false, which covers a question that has no winner yet.
 */
const hasWallet = (world: World, member?: Member): boolean =>
  Boolean(member && ledger(world).of(member.uid).payPassword)

const winnerOf = (world: World, post: Post): Member | undefined =>
  posts(world).comment(post.acceptedAnswer)?.author

function ownQuestion(call: RiderCall): Post {
  const post = postOf(call, 'tid')
  return post.kind === 'question' && post.author.uid === call.rider.userId ? post : refuse(400, '没有权限')
}

/**
 * There are three outcomes: `closed` when looking is switched off, undefined when it is free, and
 * a currency with an amount when it has to be paid.
 */
function lookOf({ world, data }: RiderCall, post: Post): Post['look'] {
  if (!Number(data.isOpen)) return 'closed'
  if (Number(data.lookScoreType) === LOOK_FREE) return undefined
  const [currency, amount] = [coinOf(data.lookScoreType), asNumber(data.lookScore)]
  // Tokens are held to the money limits and both kinds of points to the score limits. The limits
  // themselves are allowed.
  const unit = currency === 'token' ? 'money' : 'score'
  const isInRange =
    amount >= questionConfig[`agapi_question_look_${unit}_min`] &&
    amount <= questionConfig[`agapi_question_look_${unit}_max`]
  if (!isInRange) return refuse(400, '围观费用超出范围', '围观费用超出范围')
  // Charging tokens needs an active wallet for both the asker and the winner, so it is refused as
  // long as no answer has been accepted.
  if (currency === 'token' && !(hasWallet(world, post.author) && hasWallet(world, winnerOf(world, post)))) {
    return refuse(400, '钱包未激活', '钱包未激活')
  }
  return { currency, amount }
}

const looks = orderType<Post>({
  prefix: 'L',
  billType: 'onlookerFee',
  // Two orders for the same question can be open at once. This stops the second from being paid
  // after the first.
  beforePay: ({ uid, details: post }) => post.buyers.has(uid) && refuse(400, '您已围观该问题'),
  onPaid({ uid, details: post }, { currency, cents }, world) {
    post.buyers.add(uid)
    ledger(world).of(post.author.uid).credit(currency, cents, { type: 'onlookerIncome', info: '围观收入' })
  },
})

export default answers({
  'GET /agapi/answer/getUserScore'({ world, rider }) {
    const account = ledger(world).of(rider.userId)
    return {
      openScore: 1,
      openMoney: 1,
      scoreType,
      scoreInfo: Object.fromEntries(scoreType.map(({ flag }) => [flag, toUnits(account.balance(flag))])),
      wallet: tokensOf(account),
      isWalletOpen: bit(account.payPassword),
    }
  },
  'POST /agapi/answer/getUserHaveScore': ({ world, rider, data }) => {
    // The request names the kind of points by its number, while the ledger knows it by its flag.
    const { flag } = scoreType.find(({ id }) => id === Number(data.type)) ?? refuse(400, '参数错误')
    return { enough: bit(ledger(world).of(rider.userId).balance(flag) >= toCents(data.score)) }
  },
  'POST /agapi/answer/getUserScoreAnswer'(call) {
    const post = ownQuestion(call)
    return {
      scoreType,
      openScore: 1,
      openMoney: 1,
      selfWalletOpen: bit(hasWallet(call.world, post.author)),
      acceptWalletOpen: bit(hasWallet(call.world, winnerOf(call.world, post))),
    }
  },
  'POST /agapi/answer/setLook': (call) => {
    const post = ownQuestion(call)
    post.look = lookOf(call, post)
    return { info: '设置成功' }
  },
  'POST /agapi/answer/payLook': (call) => {
    const { world, rider } = call
    const post = readablePost(call, 'tid')
    // Whoever may already look, for instance after paying, gets no second order.
    if (mayLook(viewOf(call).viewer, post)) return { needPay: 0 }
    if (!post.look || post.look === 'closed') return refuse(400, '该问题未开启围观')
    const { currency, amount } = post.look
    // Comes before the order is created, so a refusal leaves no order behind.
    requireShown(call.data, toCents(amount))
    const title = `围观：${post.title}`
    const order = looks.create(
      world,
      { uid: rider.userId, title, price: { [currency]: toCents(amount) } },
      post,
    )
    // Points are taken at once, and the client has nothing more to do. A token order stays open,
    // and `needPay` 1 tells the client to pay it.
    if (currency !== 'token') order.pay('integral', { pointKind: currency })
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
    // Only the asker can accept, and not an answer of their own, which would bring the bounty
    // straight back.
    if (post.author !== viewOf(call).viewer || author === post.author) return refuse(400, '没有权限')
    // An answer can be accepted once, so the award is not paid a second time.
    if (post.acceptedAnswer) return refuse(400, '该问题已采纳回答')
    post.acceptedAnswer = id
    const note = { type: 'answerReward', info: '回答被采纳' } as const
    // Only the credit is needed: the asker was charged for the bounty when the question was sent.
    if (post.award) ledger(call.world).of(author.uid).credit(bountyCoin(post), toCents(post.award), note)
    notify(call.world, author, {
      title: '你的回答被采纳',
      content: post.title,
      route: 'thread',
      thread_id: post.id,
    })
    return { info: '采纳成功' }
  },
  'POST /agapi/answer/getInviteUser'(call) {
    const { viewer } = viewOf(call)
    const keyword = String(call.data.keyword ?? '')
    // A keyword searches all members except the viewer, with matching case. Without one, the list
    // holds the members the viewer follows.
    const found = members(call.world).all.filter(({ uid, nickname }) =>
      keyword ? nickname.includes(keyword) && uid !== viewer?.uid : viewer?.follows.has(uid),
    )
    return rowsOfPage(found, call.data).map((member) => userRecord(member, call.origin, viewer))
  },
  'POST /agapi/answer/inviteAnswer'(call) {
    const post = ownQuestion(call)
    // All ids are resolved before the first notice goes out, so one unknown member means that
    // nobody is invited.
    const invited = words(call.data.uids).map(
      (uid) => members(call.world).byId(uid) ?? refuse(400, '用户不存在'),
    )
    for (const member of invited)
      notify(call.world, member, {
        title: '邀请你回答问题',
        content: post.title,
        route: 'thread',
        thread_id: post.id,
      })
    return '邀请已发送'
  },
})

export function acceptAnAnswer({ world }: Scene): void {
  const question = posts(world).byId(SAMPLE.ownQuestion)
  if (!question) return
  // Accepts the first answer without paying an award, so the page for the price of a look has a
  // winner to show.
  question.acceptedAnswer = question.comments[0]?.id
  question.look = { currency: 'score', amount: 5 }
}

export const examples: Examples = {
  'packageB/publish/select-reward': [
    {},
    { name: 'of a published question', query: { isEdit: 'true', editType: 1, editScore: 20 } },
  ],
  'packageB/publish/post-invite': { query: { fid: SAMPLE.ownQuestion } },
  'packageB/publish/post-circusee': { prepare: acceptAnAnswer, query: { fid: SAMPLE.ownQuestion } },
}
