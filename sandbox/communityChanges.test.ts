import { inspect } from 'node:util'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import { mallAddresses, pointsAddresses } from '@/community/api/addresses'
import { getBlessCollect } from '@/community/api/blessings'
import * as blindBox from '@/community/api/blindBox'
import { forumconfirmorder, forumcreateorder, joinBlock, transferForum } from '@/community/api/boards'
import { applyForCertification } from '@/community/api/certification'
import { doRecommend, saveChannelList } from '@/community/api/channels'
import * as chat from '@/community/api/chat'
import * as circles from '@/community/api/circles'
import * as columnOrders from '@/community/api/columnOrders'
import * as columns from '@/community/api/columns'
import { deleteComment, getThreadReply, setCommentTop } from '@/community/api/comments'
import { columnCoupons, mallCoupons } from '@/community/api/coupons'
import * as events from '@/community/api/events'
import { postAdd } from '@/community/api/forumPosts'
import * as logins from '@/community/api/logins'
import * as mallGoods from '@/community/api/mallGoods'
import * as mallOrders from '@/community/api/mallOrders'
import * as members from '@/community/api/members'
import { confirmOrder, createOrder } from '@/community/api/membership'
import * as messages from '@/community/api/messages'
import * as moderation from '@/community/api/moderation'
import * as queues from '@/community/api/moderationQueues'
import * as mutes from '@/community/api/mutes'
import { pointsOrderConfirm, pointsOrderPay } from '@/community/api/pointsOrders'
import * as posts from '@/community/api/posts'
import * as profile from '@/community/api/profile'
import { doCashOut, withdrawToWallet } from '@/community/api/promotion'
import * as publishing from '@/community/api/publishing'
import * as questionnaires from '@/community/api/questionnaires'
import * as questions from '@/community/api/questions'
import * as reports from '@/community/api/reports'
import * as security from '@/community/api/security'
import { signnow } from '@/community/api/signIn'
import { OrderStage } from '@/community/api/records/order'
import { followTopic } from '@/community/api/topics'
import { conversionSecretKey, rechargeToken, withdraw } from '@/community/api/wallet'
import * as webhooks from '@/community/api/webhooks'
import { encrypt } from '@/community/core/cipherUtils'
import { collectEvent, toggleCollect, toggleLike } from '@/community/ui/post/postToggles'
import { outcomes } from './repeats'
import { type Sandbox, startSandbox } from './server'
import { type Event, events as allEvents } from './world/community/events'
import { identities, KNOWN, type Provider, STRANGER } from './world/community/identities'
import { ProblemType } from './world/community/questionnaires'
import { SAMPLE } from './world/community/samplePosts'
import { postbox } from './world/postbox'
import { riders } from './world/riders'
import { makeAllParts } from './world/world'

vi.mock('@/kit/feedback')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

let sandbox: Sandbox
const FAULTS = ['lost', 'malformed', 'repeated'] as const
type Fault = (typeof FAULTS)[number] | undefined
/** What becomes of the next answer. After a closed connection a browser repeats the request by itself. */
let nextFault: Fault
const send = fetch

beforeAll(async () => {
  sandbox = await startSandbox({ now: '2026-06-01T10:00:00+08:00' })
})
beforeEach(() => {
  vi.stubGlobal('fetch', async (url: string | URL, request: RequestInit) => {
    const fault = nextFault
    nextFault = undefined
    const address = String(url).replace(location.origin, sandbox.url)
    const response = await send(address, request)
    if (fault === 'lost') throw new TypeError('Failed to fetch')
    if (fault === 'malformed') return new Response((await response.text()).slice(0, -1))
    return fault === 'repeated' ? send(address, request) : response
  })
})
afterAll(() => sandbox.close())

function logIn(place: number): void {
  const rider = riders(sandbox.world).all[place]
  webStorage.set('token', rider ? riders(sandbox.world).openSession(rider) : '')
}

type Change = (fault: Fault) => Promise<unknown>

/** What a member taps, and taps again after a failure. */
const about =
  <Subject>(find: () => Promise<Subject>, tap: (subject: Subject) => Promise<unknown>): Change =>
  async (fault) => {
    const subject = await find()
    nextFault = fault
    return tap(subject).catch(() => tap(subject))
  }
const simply = (tap: () => Promise<unknown>): Change => about(async () => undefined, tap)

const address = {
  ...{ id: '', real_name: '林风', phone: '13800000001', province: '浙江省', city: '杭州市', district: '' },
  ...{ detail: '体育场路 1 号', is_default: false },
}
const terms = { time: 1, prohibit_reason: 1, other_reason: '' }
const circle = {
  ...{ name: '晨骑', title: '早', pid: 1, property: 0 },
  ...{ summary: '', logo: '', background: '', content: '' },
}
const problem = { title: '', image: '', is_required: 0, type: ProblemType.text } as const
const settings = {
  end_time: '',
  is_anonymous: 0,
  anonymous: 0,
  is_show: 0,
  message_type: 1,
  is_edit_power: 1,
  allow_rely: 1,
  allow_rely_anonymous: 0,
} as const
const subscription = {
  ...{
    id: '',
    name: '车友群',
    wechat: 'https://robot.example.com/a',
    wechat_sign: '',
    ding: '',
    ding_sign: '',
  },
  ...{ fly_book: '', fly_book_sign: '', channel: '12', fid: '345' },
}

/** A member of the world that a row needs, as the back office would find it. */
const first = <Row>(rows: Row[]): Row => rows[0] ?? expect.fail('There is no such record')

const PRIZE_TO_CLAIM = 4
const firstPage = { page: 1, row: 10, limit: 10 }

async function ownComment(): Promise<string> {
  const { rows } = await getThreadReply({ tid: SAMPLE.article, page: 1, type: 1 })
  return first(rows).id
}
const ownCircle = async () =>
  first((await circles.myCircles({ page: 1 })).filter(({ name }) => name === circle.name)).id
const cartLine = async () => first(await mallOrders.getCartList()).id
const orderAt = (type: number) => async () =>
  first(await mallOrders.getOrderList({ ...firstPage, type })).order_id
const scarf = async () => {
  const addressId = first(await pointsAddresses.list()).id
  return { id: 3001, addressId, mark: '', payPrice: '0', payPoints: 280 }
}
const ownSheet = async () => first(await questionnaires.getQuestionnaireList({ is_draft: 0 })).id
const draftSheet = async () => first(await questionnaires.getQuestionnaireList({ is_draft: 1 })).id
const firstProblem = async () =>
  first((await questionnaires.getProblemList({ id: await draftSheet() })).problems).id

/** The codes of those who have yet to come to an activity of the first rider's. */
const uncheckedCodes = ({ verifiers, enrolled }: Event) =>
  verifiers.includes(riders(sandbox.world).all[0]?.userId ?? '')
    ? [...enrolled.values()].filter(({ check }) => !check).map(({ code }) => code)
    : []

/** A code from a provider that this account has agreed to. */
const grant = (provider: Provider, openid: string) => async () =>
  identities(sandbox.world).grant(provider, openid)

async function codeFor(phone: string): Promise<string> {
  await logins.getVerifyCode({ phone: encrypt(phone) })
  return first(postbox(sandbox.world).sent.slice(-1)).code
}

async function logInAgain<Login extends { token: string }>(login: Promise<Login>): Promise<string> {
  webStorage.set('token', (await login).token)
  return 'in'
}

/** A toggle shows its own failure, and takes the change back. */
const toggled =
  <Subject, Flag extends keyof Subject>(toggle: (subject: Subject) => Promise<unknown>, flag: Flag) =>
  async (subject: Subject) => {
    const before = subject[flag]
    await toggle(subject)
    return subject[flag] !== before ? 'changed' : Promise.reject(new Error('taken back'))
  }
const aPost = async () => first(await posts.getindexPostList({ page: 3, row: 5 }))

const changes: Record<string, Change> = {
  'an address': simply(() => mallAddresses.save(address)),
  'a deleted address': simply(() => mallAddresses.remove('1')),
  'an application to a board': simply(() => joinBlock({ fid: 353, reason: '新车友' })),
  'an application to moderate': simply(() => moderation.forumAdminApply({ fid: 346, reason: '每天在线' })),
  'a certification': simply(() => applyForCertification(3, {})),
  'a push to a channel': simply(() => doRecommend({ channel_id: 12, thread_id: SAMPLE.article })),
  'the order of channels': simply(() => saveChannelList([12, 13])),
  'a chat message': simply(() =>
    chat.sendChatMessage({ to: 'im200003', key: 'k1', contentType: 'text', content: '周末去吗' }),
  ),
  'a deleted chat': about(async () => first(await chat.getChatList()).id, chat.delChat),
  'read chats': simply(chat.readAllChats),
  'a new circle': simply(() => circles.createCircle(circle)),
  'a changed circle': about(ownCircle, (id) => circles.editCircle({ ...circle, id, title: '更早' })),
  'an abandoned circle': about(ownCircle, circles.abandonCircle),
  'an invitation to a circle': simply(() => circles.inviteCircleMember({ id: 345, uid: '200003,200004' })),
  'an accepted invitation to a circle': simply(() => circles.getInviteCodeInfo({ code: 'ring902' })),
  'a redeemed card': simply(() => conversionSecretKey({ secret_key_num: '202612' })),
  'a collected column': simply(() => columns.collectColumn(1001)),
  'a shelved column': simply(() => columns.addBookShelf(1001)),
  'a free column': simply(() => columns.subscribeFreeColumn(1009)),
  'a comment on a column': simply(() => columns.addReaderComment({ content_id: 100901, comment: '好' })),
  'a mall coupon': simply(() => mallCoupons.receive('2')),
  'a column coupon': simply(() => columnCoupons.receive('7')),
  'a comment': simply(() => postAdd({ thread_id: SAMPLE.article, content: '下次一起' })),
  'a pinned comment': about(ownComment, (id) => setCommentTop({ id, top: 1 })),
  'a deleted comment': about(ownComment, (id) => deleteComment({ id })),
  'goods in the cart': simply(() => mallOrders.setCart({ productId: 1001, unique: '1001-0', num: 1 })),
  'another piece': about(cartLine, (id) => mallOrders.changeCartNum(id, 3)),
  'an emptied cart': about(cartLine, mallOrders.removeCart),
  'a received order': about(orderAt(OrderStage.shipped), mallOrders.receiveOrder),
  'a refund': about(orderAt(OrderStage.received), (uni) =>
    mallOrders.applyRefund({ uni, reason: '尺寸不合适', desc: '', pics: [] }),
  ),
  'a removed order': about(orderAt(OrderStage.refunded), mallOrders.removeOrder),
  'a collected product': simply(() => mallGoods.collectProduct(1002)),
  'a product that is collected no more': simply(() => mallGoods.collectDelete(1002)),
  'deleted visits': simply(() => mallGoods.deleteVisits('1017')),
  'a setting': simply(() => members.setUserPopup(0)),
  'read messages': simply(messages.readAllMessage),
  'a reward': simply(() =>
    moderation.forumManagement({
      ...{ id: SAMPLE.article, type: 'reward', is_on: 1 },
      reward: [{ flag: 'score', num: 5 }],
    }),
  ),
  'a pinned post': simply(() =>
    moderation.forumManagement({ id: SAMPLE.article, type: 'top', is_on: 1, end_time: 3 }),
  ),
  'a removed member': simply(() => moderation.removeForumMember({ fid: 345, uid: 200_008 })),
  'a mute': simply(() => mutes.prohibit({ uid: 200_008, fid: 345, ...terms })),
  'a lifted mute': simply(() => mutes.relieveProhibit({ id: 1 })),
  'an accepted member': about(
    async () => first(await queues.forumMemberApplyList({ fid: 345, ...firstPage })),
    ({ id }) => queues.reviewForumMember({ ids: [id], verdict: 'pass' }),
  ),
  'a refused moderator': about(
    async () => first(await queues.forumAdminApplyList({ fid: 345, ...firstPage })),
    ({ id }) => queues.reviewForumAdmin({ ids: [id], verdict: 'refuse', reason: '人数已满' }),
  ),
  'a published post': about(
    async () => first(await queues.reviewPostContentList({ fid: 345, ...firstPage })),
    ({ id }) => queues.reviewThreadContentApply({ ids: [id], verdict: 'pass' }),
  ),
  'a closed report': simply(() => queues.reviewReport({ ids: ['1'], verdict: 'pass' })),
  'a muted author': simply(() => queues.muteReported({ ids: ['2'], ...terms })),
  'a report on a post': simply(() =>
    reports.reportForum({ to_uid: 200_003, content: SAMPLE.short, reason: 1 }),
  ),
  'a report on a member': simply(() => reports.reportUser({ to_uid: 200_003, reason: 1 })),
  'a report on a comment': about(ownComment, (id) =>
    reports.reportComment({ to_uid: 200_003, content: id, reason: 1 }),
  ),
  'a deleted post': simply(() => posts.deletePostApi({ id: SAMPLE.own })),
  'a closed comment section': simply(() =>
    posts.commentSectionOpenClose({ tid: SAMPLE.article, field: 'is_close_comment', value: 0 }),
  ),
  'a moved post': simply(() => transferForum({ tid: SAMPLE.article, id: 347 })),
  'a nickname': simply(() => profile.perfectUserInfo('山野的清风', 1)),
  'a post': simply(() =>
    publishing.sendNormalPost({ type: 1, is_weibo: 1, fid: 350, content: '<p>出发</p>' }),
  ),
  'a draft': simply(() => publishing.sendNormalPost({ type: 1, content: '<p>未完</p>', draft: 1 })),
  'a deleted draft': about(
    async () => first(await publishing.getDraftList({ page: 1 })),
    publishing.draftDelete,
  ),
  'a questionnaire': simply(() =>
    questionnaires.addQuestionnaire({ title: '去哪儿', content: '', image: '', fid: 345 }),
  ),
  'its question': about(draftSheet, (q_id) => questionnaires.addProblem({ ...problem, q_id, title: '几点' })),
  'its next question': about(draftSheet, (q_id) =>
    questionnaires.addProblem({ ...problem, q_id, title: '几天' }),
  ),
  'a moved question': about(firstProblem, (id) => questionnaires.moveProblem({ id, type: 'next', place: 0 })),
  'a deleted question': about(firstProblem, (id) => questionnaires.deleteProblem({ id })),
  'its settings': about(draftSheet, (id) => questionnaires.setQuestionnaire({ ...settings, id })),
  'a reminder': about(ownSheet, (q_id) => questionnaires.sendRemind({ q_id })),
  'an answer to it': about(ownSheet, (q_id) =>
    questionnaires.answerProblem({ q_id, is_anonymous: 0, answer: '[]' }),
  ),
  'an answer that is taken back': about(ownSheet, (q_id) => questionnaires.deleteAnswerQuestion({ q_id })),
  'a deleted questionnaire': about(ownSheet, (id) => questionnaires.deleteQuestionnaire({ id })),
  'an invitation to answer': simply(() =>
    questions.inviteAnswer({ tid: SAMPLE.ownQuestion, uids: '200003' }),
  ),
  'an accepted answer': about(
    async () => first((await getThreadReply({ tid: SAMPLE.ownQuestion, page: 1, type: 1 })).rows).id,
    (answerId) => questions.acceptAnswer({ answerId, tid: SAMPLE.ownQuestion }),
  ),
  'a daily sign-in': simply(signnow),
  'a followed topic': simply(() => followTopic('62', true)),
  'a subscription': simply(() => webhooks.editWebhookMessage(subscription)),
  'a changed subscription': simply(() => webhooks.editWebhookMessage({ ...subscription, id: 1 })),
  'a deleted subscription': simply(() => webhooks.delWebhookMessage({ id: 1 })),
  'a like': about(aPost, toggled(toggleLike, 'is_support')),
  'a collected post': about(aPost, toggled(toggleCollect, 'is_collect')),
  'a collected activity': about(
    async () => first(await events.getEventList({})),
    toggled(collectEvent, 'is_collect'),
  ),
  'a tip': simply(() => posts.reward({ amount: 5, thread_id: SAMPLE.article })),
  'a paid post': simply(() => posts.createPayOrder({ tid: String(SAMPLE.paidInMoney), payPrice: '6' })),
  'answers to read': simply(() => questions.doPayLook({ tid: SAMPLE.paidAnswers, payPrice: '10' })),
  tokens: simply(() => rechargeToken({ id: 1, payPrice: '6.00' })),
  'a withdrawal': simply(() =>
    withdraw(
      { amount: '20', pay_type: 'alipay', account: '13800000001', real_name: '林风' },
      encrypt('246810'),
    ),
  ),
  'a commission in the wallet': simply(() => withdrawToWallet('1')),
  'a commission at Alipay': simply(() =>
    doCashOut('1', { type: 'alipay', account: '13800000001', real_name: '林风' }),
  ),
  'a blind box': about(async () => first(await blindBox.getRecommendList()).id, blindBox.createOrder),
  'a number in a hunt': about(
    async () => first(await blindBox.lootList()),
    ({ id, score }) => blindBox.createLootOrder({ id, payPrice: score }, 0),
  ),
  'a fortune': simply(() => blindBox.createLuckOrder(0, '1990-01-01')),
  'a paid board': about(
    async () => ({ fid: '359', system: '', payPrice: 20, key: (await forumconfirmorder(359)).order_key }),
    ({ key, ...order }) => forumcreateorder({ ...order, midkey: encrypt(key) }),
  ),
  'a membership': about(
    () => confirmOrder(1),
    ({ item_info: { id, selling_price: payPrice }, order_key }) =>
      createOrder({ id, order_key: encrypt(order_key), payPrice }),
  ),
  'a mall order': about(async () => {
    const goods = { productId: 1001, unique: '1001-0', num: 1, couponId: '', useIntegral: false }
    const { pay_price: payPrice, pay_integral: payPoints } = await mallOrders.quoteOrder(goods)
    return { ...goods, payPrice, payPoints, addressId: '2', mark: '', key: 'k' }
  }, mallOrders.createMallOrder),
  'a cancelled order': about(orderAt(OrderStage.unpaid), mallOrders.cancelOrder),
  'a column order': simply(() =>
    columnOrders.createColumnOrder({ id: 1001, plan: 0, couponId: '', payPrice: '99.00', payPoints: 0 }),
  ),
  'a cancelled column order': about(
    async () => first(await columnOrders.getColumnOrders(firstPage)).order_id,
    columnOrders.cancelColumnOrder,
  ),
  'an order for points': about(scarf, pointsOrderConfirm),
  'points for an order': about(
    async () => (await pointsOrderConfirm(await scarf())).order_id,
    pointsOrderPay,
  ),
  'a claimed prize': about(
    async () =>
      first((await blindBox.my_list(1, 20)).filter(({ order_status }) => order_status === PRIZE_TO_CLAIM)),
    ({ order_id }) =>
      blindBox.getAwardGoods({
        ...{ order_id, real_name: '林风', phone: '13800000001', address: '体育场路 1 号', remark: '' },
      }),
  ),
  'an enrolment': simply(() =>
    events.enroll({
      ...{ event_id: '35', answers: { name: '林风', mobile: '13800000001' } },
      ...{ isDeduction: false, payPrice: 0, payPoints: 0 },
    }),
  ),
  'a checked-in participant': about(
    async () => first(allEvents(sandbox.world).flatMap(uncheckedCodes)),
    events.sureCheckCode,
  ),

  'a birthday card': simply(() => getBlessCollect({ logId: '2', cover: '', content: '一路平安' })),
  'an unbound account': simply(() => security.unbindOtherLogin({ type: 'dingding' })),
  'a bound account': about(grant('dingding', 'another'), (code) => security.ddBindAccount({ code })),
  'a login with WeChat': about(grant('weixin', KNOWN), (code) =>
    logInAgain(logins.weChatOauth({ code, platform: '', invite_code: '' })),
  ),
  'a login with WeCom': about(grant('qy_weixin', KNOWN), (code) => logInAgain(logins.wechat_qy({ code }))),
  'a login with DingTalk': about(grant('dingding', KNOWN), (code) =>
    logInAgain(logins.dingdingLogin({ code })),
  ),
  'a registration': about(
    () => codeFor('13900000009'),
    (verify) =>
      logInAgain(
        logins.quickRegister({
          ...{ phone: encrypt('13900000009'), platform: '', invite_code: 'R100200', verify, type: 'mobile' },
        }),
      ),
  ),
  'an account of another service': about(grant('weixin', STRANGER), (code) =>
    logInAgain(logins.weChatOauth({ code, platform: '', invite_code: '' })),
  ),
  'its phone number': about(
    () => codeFor('13900000009'),
    (quick_verify) => logInAgain(logins.checkVerifyBind({ phone: encrypt('13900000009'), quick_verify })),
  ),
}

async function live(fault?: Fault) {
  sandbox.reset()
  localStorage.clear()
  logIn(0)
  const told: Record<string, string> = {}
  for (const [name, change] of Object.entries(changes)) {
    const answer = await change(fault).catch((reason: unknown) => `refused: ${failureText(reason)}`)
    told[name] = inspect(answer).replace('isRepeat: true', 'isRepeat: false')
  }
  const { world } = sandbox
  const parts = makeAllParts(world).filter((part) => part !== outcomes(world))
  const whole = { depth: Infinity, maxArrayLength: Infinity, maxStringLength: Infinity }
  // A post counts its look-ups as views, and invitation codes are random.
  const lines = parts.flatMap((part) =>
    inspect(part, whole)
      .replace(/(views|direct): .*/g, '')
      .split('\n'),
  )
  return { told, lines }
}

/** The lines that `known` doesn't have, or not as often. */
function more(lines: string[], known: string[]): string[] {
  const left = new Map<string, number>()
  for (const line of known) left.set(line, (left.get(line) ?? 0) + 1)
  return lines.filter((line) => {
    const count = left.get(line) ?? 0
    left.set(line, count - 1)
    return count <= 0
  })
}

it('makes every change once though its answer is lost, and tells the truth at the next try', async () => {
  const expected = await live()
  expect(Object.entries(expected.told).filter(([, answer]) => answer.includes('refused: '))).toEqual([])
  for (const fault of FAULTS) {
    const { told, lines } = await live(fault)
    expect(told).toEqual(expected.told)
    expect(more(lines, expected.lines)).toEqual([])
    expect(more(expected.lines, lines)).toEqual([])
  }
}, 60_000)
