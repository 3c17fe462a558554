/*
 * Checks that a member's change takes effect once even if its answer is lost, and that operations
 * which change something say so by using `http.change`. The real client talks to a sandbox server
 * through a replaced `fetch`, which spoils one answer when `nextFault` is set. `live` plays the
 * table of changes in order in a fresh world, and the first test compares its answers and the
 * resulting world with those of an undisturbed run. The last test looks for changes that the table
 * or the client leaves undeclared.
 */
import { inspect } from 'node:util'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import * as account from '@/community/api/account'
import { mallAddresses, pointsAddresses } from '@/community/api/addresses'
import { userWebsiteAutoLogin } from '@/community/api/autoLogin'
import { getBlessCollect } from '@/community/api/blessings'
import * as blindBox from '@/community/api/blindBox'
import {
  forumconfirmorder,
  forumcreateorder,
  forumpayorder,
  joinBlock,
  joinExitForum,
  transferForum,
} from '@/community/api/boards'
import { applyForCertification } from '@/community/api/certification'
import { doRecommend, saveChannelList } from '@/community/api/channels'
import * as chat from '@/community/api/chat'
import * as circles from '@/community/api/circles'
import { removeFavouriteColumn } from '@/community/api/columnFavourites'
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
import * as payments from '@/community/api/payments'
import {
  getPointsOrders,
  pointsOrderConfirm,
  pointsOrderPay,
  receivePointsOrder,
} from '@/community/api/pointsOrders'
import * as posts from '@/community/api/posts'
import * as profile from '@/community/api/profile'
import { applySell, doCashOut, withdrawToWallet } from '@/community/api/promotion'
import * as publishing from '@/community/api/publishing'
import * as questionnaires from '@/community/api/questionnaires'
import * as questions from '@/community/api/questions'
import * as reports from '@/community/api/reports'
import * as security from '@/community/api/security'
import { signnow } from '@/community/api/signIn'
import { OrderStage } from '@/community/api/records/order'
import { followTopic } from '@/community/api/topics'
import { setReadOne } from '@/community/api/unreadMessages'
import * as uploads from '@/community/api/uploads'
import * as wallet from '@/community/api/wallet'
import * as webhooks from '@/community/api/webhooks'
import { encrypt } from '@/community/core/cipherUtils'
import { http } from '@/community/core/http'
import { toggleFollow } from '@/community/ui/author/follows'
import { collectEvent, toggleCollect, toggleLike } from '@/community/ui/post/postToggles'
import { anything, operations } from './communityOperations'
import { loadAnswers } from './features'
import { type Sandbox, startSandbox } from './server'
import { linesOf, more, sideEffects } from './sideEffects'
import { signAutoLogin } from './world/autoLogin'
import { SAMPLE_DRAWS } from './world/community/boxes'
import { type Event, events as allEvents } from './world/community/events'
import { identities, KNOWN, type Provider, STRANGER } from './world/community/identities'
import { InviteStatus } from './world/community/notices'
import { ProblemType } from './world/community/questionnaires'
import { SAMPLE } from './world/community/samplePosts'
import { postbox } from './world/postbox'
import { riders } from './world/riders'
import { MINUTE } from './world/time'

// Vitest moves both mocks above the imports, so the client's modules already load with them. The
// login check below is answered with yes, while the session itself is real and comes from `logIn`.
vi.mock('@/kit/feedback')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

let sandbox: Sandbox
/**
 * With `lost` the server has done its work but the client sees a network error; with `malformed`
 * the answer arrives without its last character; with `repeated` the server gets the same request
 * twice and the client sees the second answer.
 */
const FAULTS = ['lost', 'malformed', 'repeated'] as const
type Fault = (typeof FAULTS)[number] | undefined
/** What becomes of the next answer. After a closed connection a browser repeats the request by itself. */
let nextFault: Fault
/** The paths on which operations have said that they change something. */
const changing = new Set<string>()
/**
 * Absolute and relative addresses come down to the same path, without origin or query, so what
 * `http.change` notes can be compared with what `fetch` gets.
 */
const pathOf = (url: string) => new URL(url, sandbox.url).pathname
/**
 * The real function has to be kept before the stub takes its name, or the stub would call itself.
 */
const send = fetch

beforeAll(async () => {
  // A fixed time makes the dates in the world equal from run to run, which comparing the runs
  // needs.
  sandbox = await startSandbox({ now: '2026-06-01T10:00:00+08:00' })
})
beforeEach(() => {
  changing.clear()
  // The function is taken out before the spy replaces it, so that the spy can still send the
  // request after noting its path.
  const { change } = http
  vi.spyOn(http, 'change').mockImplementation((url, ...rest) => {
    // This must happen before the request is sent, because the stub below asks whether the path is
    // a changing one.
    changing.add(pathOf(url))
    return change(url, ...rest)
  })
  vi.stubGlobal('fetch', async (url: string | URL, request: RequestInit) => {
    // The client addresses the page's own origin, where no server runs in a test, so the request
    // is redirected to the sandbox.
    const address = String(url).replace(location.origin, sandbox.url)
    // Requests on other paths pass untouched and leave the fault waiting, so a read in between
    // doesn't use it up.
    const fault = changing.has(pathOf(address)) ? nextFault : undefined
    // The fault is cleared before sending, so it strikes one request and the next try gets a
    // proper answer.
    if (fault) nextFault = undefined
    // Even a request that is about to fail reaches the server first. That is the hard case: the
    // change is made, but the client can't know it.
    const response = await send(address, request)
    if (fault === 'lost') throw new TypeError('Failed to fetch')
    // Without its closing bracket the JSON can't be parsed, so the client fails although an answer
    // came.
    if (fault === 'malformed') return new Response((await response.text()).slice(0, -1))
    // The client sees the answer to the second request, so the server must tell a repetition the
    // same as it told the first.
    return fault === 'repeated' ? send(address, request) : response
  })
})
afterAll(() => sandbox.close())

function logIn(place: number): void {
  // The place is the rider's position in the world's list, with 0 for the main member. A place
  // beyond the list stores an empty token, which means nobody is logged in.
  const rider = riders(sandbox.world).all[place]
  webStorage.set('token', rider ? riders(sandbox.world).openSession(rider) : '')
}

type Change = (fault: Fault) => Promise<unknown>

/** What a member taps, and taps again after a failure. */
const about =
  <Subject>(find: () => Promise<Subject>, tap: (subject: Subject) => Promise<unknown>): Change =>
  async (fault) => {
    // The subject is looked up before the fault is set, so preparations that are changes
    // themselves, such as creating an order, go through undisturbed. Both taps then share this one
    // subject.
    const subject = await find()
    nextFault = fault
    // A second failure isn't caught here and reaches `live`, which records it as a refusal. A real
    // refusal without any fault is therefore also tried twice.
    return tap(subject).catch(() => tap(subject))
  }
/**
 * For changes that need nothing looked up. The tap builds its arguments afresh each time, so the
 * retry is equal to the first try but not the same object.
 */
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
/**
 * The values are those of the edit form. The row for a changed subscription sends them again with
 * id 1, so the same fields serve for creating and editing.
 */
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

/**
 * Values of `order_status`, by which the rows below pick a prize in the state that their change
 * needs.
 */
const [PRIZE_TO_CLAIM, PRIZE_ON_ITS_WAY] = [4, 2]
/**
 * The page size stands under both names, `row` and `limit`, so that one object suits calls that
 * read either.
 */
const firstPage = { page: 1, row: 10, limit: 10 }

async function ownComment(): Promise<string> {
  const { rows } = await getThreadReply({ tid: SAMPLE.article, page: 1, type: 1 })
  return first(rows).id
}
/**
 * The circle is found by its name, so the row that creates it must have run, and the row that
 * edits it may change the title but not the name.
 */
const ownCircle = async () =>
  first((await circles.myCircles({ page: 1 })).filter(({ name }) => name === circle.name)).id
const cartLine = async () => first(await mallOrders.getCartList()).id
/**
 * Gives a function instead of an id, so that the order is looked up when its row runs. By then
 * earlier rows have moved orders on to other stages.
 */
const orderAt = (type: number) => async () =>
  first(await mallOrders.getOrderList({ ...firstPage, type })).order_id
const scarf = async () => {
  // The address is read from the server, since the order must name one that the member has. Price
  // and points are what the page would have shown: no money and 280 points.
  const addressId = first(await pointsAddresses.list()).id
  return { id: 3001, addressId, mark: '', payPrice: '0', payPoints: 280 }
}
const ownSheet = async () => first(await questionnaires.getQuestionnaireList({ is_draft: 0 })).id
const draftSheet = async () => first(await questionnaires.getQuestionnaireList({ is_draft: 1 })).id
/**
 * Looks up the draft first, then its first problem. After a question has been moved or deleted
 * this gives another id, so each row asks again.
 */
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
  // Takes the message sent last, so nothing else may be sent between the request and this line.
  // The slice is empty if none was sent, and `first` then fails with a clear message.
  return first(postbox(sandbox.world).sent.slice(-1)).code
}

async function logInAgain(login: Promise<{ token: string } | undefined>): Promise<string> {
  // Later rows act as the account that has just logged in. The answer is reduced to a fixed word,
  // because the token itself differs between runs and would spoil the comparison.
  webStorage.set('token', (await login)!.token)
  return 'in'
}

/** A toggle shows its own failure, and takes the change back. */
const toggled =
  <Subject, Flag extends keyof Subject>(toggle: (subject: Subject) => Promise<unknown>, flag: Flag) =>
  async (subject: Subject) => {
    // The toggle changes the subject itself, so the flag has to be remembered beforehand. If it is
    // the same afterwards, the toggle has taken the change back, and the rejection below makes
    // `about` tap again.
    const before = subject[flag]
    await toggle(subject)
    return subject[flag] !== before ? 'changed' : Promise.reject(new Error('taken back'))
  }
/**
 * Page 3 with 5 rows begins at the eleventh post. The rows that toggle likes and collections read
 * it anew, so they start from the flags the server has now.
 */
const aPost = async () => first(await posts.getindexPostList({ page: 3, row: 5 }))

const PAY_PASSWORD = '246810'
/**
 * Both taps of a row pass this same number, so the second one counts as the same attempt and not
 * as a new withdrawal.
 */
const FIRST_TRY = 1
/**
 * A reward creates an order that is still to be paid, and answers with its id. The payment rows
 * use it as their subject, so a retry pays the same order.
 */
const newOrder = () => posts.reward({ amount: 5, thread_id: SAMPLE.article })
const byWallet = (order_id: string) =>
  ({ order_id, paytype: 'yue', password: encrypt(PAY_PASSWORD) }) as const
const PICTURE = 'data:image/png;base64,iVBORw0KGgo='
const review = { goods_star: 5, service_star: 5, content: '很好', pics: [] }
const receiver = { real_name: '林风', phone: '13800000001', address: '体育场路 1 号', remark: '' }
/**
 * Like `orderAt`, but for hunts: the list is filtered by status when the row runs, and the test
 * fails if no hunt has that status.
 */
const huntAt = (status: number) => async () =>
  first((await blindBox.myLootList(1, 20)).filter(({ order_status }) => order_status === status)).order_id

const own = { phone: encrypt('13800000001'), type: 'mobile' } as const
/**
 * The code is requested once, before the fault. Both taps bring the same code, so a retry must
 * succeed although the server may have accepted that code already.
 */
const withOwnCode = (use: (check: security.CodeCheck) => Promise<unknown>) =>
  about(
    () => codeFor('13800000001'),
    (quick_verify) => use({ ...own, quick_verify }),
  )
/**
 * The token is derived from the `openid`, so the same id leads to the same account in every run.
 */
const logInWithApple = (openid: string) =>
  logInAgain(logins.iosLogin({ info: JSON.stringify({ identityToken: `apple-${openid}`, openid }) }))
const newPhone = (phone: string, bind: typeof logins.checkVerifyBind) =>
  about(
    async () => {
      // The phone number doubles as the id, which gives each of the three rows an account of its
      // own. Logging in here belongs to the preparation, so the fault strikes the binding and not
      // the login.
      await logInWithApple(phone)
      return codeFor(phone)
    },
    (quick_verify) => logInAgain(bind({ phone: encrypt(phone), quick_verify })),
  )

/** They need a mini program, an advert or another kind of order or member, which the stand-ins don't have. */
const ALWAYS_REFUSED = [
  '/agapi/Weixin/MiniProgram',
  '/agapi/Weixin/appWechatLogin',
  '/agapi/Weixin/getOpenId',
  '/agapi/Weixin/wechat_qy_mini',
  '/agapi/com/setTop',
  '/agapi/user/addRewardAdScore',
  '/columnapi/user_api/user_take_order',
]

/**
 * The rows run from top to bottom in one world, and many need what earlier ones left: goods are
 * put in the cart before their number is changed, and the cart is emptied after that. Logins also
 * change who acts in the rows below them. So a new row belongs after those it depends on, and
 * moving one can break others. Each key is the name under which the answer is compared.
 */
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
  'an accepted invitation to a circle': simply(() =>
    circles.getInviteCodeInfo({ code: 'ring902', fid: 902, audit: false }),
  ),
  'an answered invitation': about(
    async () => {
      const notices = await messages.getNotifyMessage(firstPage)
      // Notices that were answered stay in the list, so the pending ones are filtered out before
      // the first is taken.
      return first(notices.filter(({ invite_status }) => invite_status === InviteStatus.pending)).id
    },
    (id) => messages.inviteMessage({ id, status: 1 }),
  ),
  'a new invitation code': simply(async () => {
    // The braces drop the answer, so this row compares only that the request succeeded.
    await circles.getInviteUrl({ id: 345, audit: 0, refresh: 1 })
  }),
  'a joined board': simply(() => joinExitForum('351', true)),
  'a redeemed card': simply(() => wallet.conversionSecretKey({ secret_key_num: '202612' })),
  'a collected column': simply(() => columns.collectColumn(1001)),
  'a column that is collected no more': simply(() => removeFavouriteColumn(1001)),
  'a shelved column': simply(() => columns.addBookShelf(1001)),
  'a free column': simply(() => columns.subscribeFreeColumn(1009)),
  'a comment on a column': simply(() => columns.addReaderComment({ content_id: 100901, comment: '好' })),
  'a liked comment on a column': simply(() => columns.likeReaderComment(1009010, true)),
  'a mall coupon': simply(() => mallCoupons.receive('2')),
  'a column coupon': simply(() => columnCoupons.receive('7')),
  'a comment': simply(() => postAdd({ thread_id: SAMPLE.article, content: '下次一起' })),
  'a comment on an activity': simply(() => events.activityPostAdd({ event_id: 31, content: '几点集合？' })),
  'a pinned comment': about(ownComment, (id) => setCommentTop({ id, top: 1 })),
  'a deleted comment': about(ownComment, (id) => deleteComment({ id })),
  'goods in the cart': simply(() => mallOrders.setCart({ productId: 1001, unique: '1001-0', num: 1 })),
  'another piece': about(cartLine, (id) => mallOrders.changeCartNum(id, 3)),
  'an emptied cart': about(cartLine, mallOrders.removeCart),
  'a received order': about(orderAt(OrderStage.shipped), mallOrders.receiveOrder),
  'a review': about(orderAt(OrderStage.received), (uni) =>
    mallOrders.reviewOrderLine({ ...review, uni, unique: '0' }),
  ),
  'a refund': about(orderAt(OrderStage.received), (uni) =>
    mallOrders.applyRefund({ uni, reason: '尺寸不合适', desc: '', pics: [] }),
  ),
  'a removed order': about(orderAt(OrderStage.refunded), mallOrders.removeOrder),
  'a collected product': simply(() => mallGoods.collectProduct(1002)),
  'a product that is collected no more': simply(() => mallGoods.collectDelete(1002)),
  'deleted visits': simply(() => mallGoods.deleteVisits('1017')),
  'a setting': simply(() => members.setUserPopup(0)),
  'another setting': simply(() => members.setUserRecommendOpen(0)),
  'a follow': about(
    async () => {
      // The current state is read from the server, so that the toggle starts from what is true
      // there.
      const { is_follow } = await members.getUserCardInfo({ uid: '200012' })
      return { uid: '200012', is_follow }
    },
    toggled((member) => {
      // `toggleFollow` gets the values and not the object, so its result is picked up from the bus
      // and written into the member, where `toggled` compares the flag. The listener is removed
      // after each tap, or a retry would leave two of them.
      const stop = bus.on('followChanged', (_, isOn) => (member.is_follow = isOn))
      return toggleFollow(member.uid, member.is_follow).finally(stop)
    }, 'is_follow'),
  ),
  'a blocked member': simply(() => members.blackList('200013', true)),
  'a chat': simply(() => members.createChat(200_003)),
  'a read message': about(async () => first(await messages.getNotifyMessage(firstPage)).id, setReadOne),
  'read messages': simply(messages.readAllMessage),
  'a reward, with more at the next try': about(
    async () => [5, 10],
    (offers) =>
      moderation.forumManagement({
        ...{ id: SAMPLE.article, type: 'reward', is_on: 1 },
        reward: [{ flag: 'score', num: offers.shift() ?? 0 }],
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
  "a post at the top of its author's page": simply(() => posts.topHomePage({ tid: SAMPLE.own, top: 1 })),
  'a deleted post': simply(() => posts.deletePostApi({ id: SAMPLE.own })),
  'a closed comment section': simply(() =>
    posts.commentSectionOpenClose({ tid: SAMPLE.article, field: 'is_close_comment', value: 0 }),
  ),
  'a moved post': simply(() => transferForum({ tid: SAMPLE.article, id: 347 })),
  'a nickname': simply(() => profile.perfectUserInfo('山野的清风', 1)),
  'a signature': simply(() => profile.editUserCardInfo({ signature: '慢慢骑', picture: '1' })),
  'an avatar': simply(() => profile.uploadAvatar(PICTURE)),
  'a background': simply(() => profile.uploadUserBackground(PICTURE)),
  'a picture': simply(() => uploads.uploadPictureApi(PICTURE).then(() => 'stored')),
  'a picture from WeChat': about(
    async () => new URL((await uploads.uploadPictureApi(PICTURE)).path).pathname,
    (id) => uploads.wechatJsSDKUpload(id).then(() => 'stored'),
  ),
  // An editor that was killed has left its draft by the next try.
  'a post': about(
    async () => ['7'],
    (drafts) =>
      publishing.sendNormalPost({
        ...{ type: 1, is_weibo: 1, fid: 350, content: '<p>出发</p>' },
        draft_id: drafts.pop() ?? 0,
      }),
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
  'a question to riders': simply(() =>
    publishing.sendNormalQuestion({
      type: 12,
      fid: 350,
      title: '链条多久上一次油？',
      content: '<p>新手</p>',
    }),
  ),
  'a price for answers': simply(() =>
    questions.setLookPay({ tid: SAMPLE.ownQuestion, isOpen: 1, lookScore: 5, lookScoreType: 1 }),
  ),
  'an invitation to answer': simply(() =>
    questions.inviteAnswer({ tid: SAMPLE.ownQuestion, uids: '200003' }),
  ),
  'an accepted answer': about(
    async () => first((await getThreadReply({ tid: SAMPLE.ownQuestion, page: 1, type: 1 })).rows).id,
    (answerId) => questions.acceptAnswer({ answerId, tid: SAMPLE.ownQuestion }),
  ),
  'a daily sign-in': simply(signnow),
  'a followed topic': simply(() => followTopic('62', true)),
  'a topic that is followed no more': simply(() => followTopic('62', false)),
  'a subscription': simply(() => webhooks.editWebhookMessage(subscription)),
  'a changed subscription': simply(() => webhooks.editWebhookMessage({ ...subscription, id: 1 })),
  'a deleted subscription': simply(() => webhooks.delWebhookMessage({ id: 1 })),
  'a like': about(aPost, toggled(toggleLike, 'is_support')),
  'a collected post': about(aPost, toggled(toggleCollect, 'is_collect')),
  'a post that is collected no more': about(aPost, toggled(toggleCollect, 'is_collect')),
  'a collected activity': about(
    async () => first(await events.getEventList({})),
    toggled(collectEvent, 'is_collect'),
  ),
  'a tip': simply(() => posts.reward({ amount: 5, thread_id: SAMPLE.article })),
  'a paid post': simply(() => posts.createPayOrder({ tid: String(SAMPLE.paidInMoney), payPrice: '6' })),
  'answers to read': simply(() => questions.doPayLook({ tid: SAMPLE.paidAnswers, payPrice: '10' })),
  tokens: simply(() => wallet.rechargeToken({ id: 1, payPrice: '6.00' })),
  'a payment in tokens': about(newOrder, (order_id) =>
    payments.startTokenPayment(byWallet(order_id)).then(() => 'paid'),
  ),
  'a payment from the wallet': about(newOrder, (order_id) =>
    payments.storePayOrder(byWallet(order_id)).then(() => 'paid'),
  ),
  'a payment in WeChat': about(newOrder, async (id) => {
    // The configuration itself isn't compared, since the braces drop it; a refusal would still be
    // recorded.
    await payments.getPointsWeChatConfig(id)
  }),
  'a payment that is given up': about(newOrder, (orderId) => payments.cancelPay({ orderId })),
  'a confirmed pay password': simply(async () => {
    // The ticket is random, so it is dropped here instead of being compared between runs.
    await wallet.checkPayPassword({ password: encrypt(PAY_PASSWORD) })
  }),
  'a new pay password': about(
    () => wallet.checkPayPassword({ password: encrypt(PAY_PASSWORD) }),
    (ticket) => wallet.setPayPassword({ password: encrypt('135790'), ticket }),
  ),
  'a forgotten pay password': about(
    () => codeFor('13800000001'),
    (verify) => wallet.resetPayPassword({ password: encrypt(PAY_PASSWORD), verify }),
  ),
  'a withdrawal': simply(() =>
    wallet.withdraw(
      { amount: '20', pay_type: 'alipay', account: '13800000001', real_name: '林风' },
      encrypt(PAY_PASSWORD),
      FIRST_TRY,
    ),
  ),
  'an application to promote': simply(applySell),
  'a commission in the wallet': simply(() => withdrawToWallet('1', FIRST_TRY)),
  'a commission at Alipay': simply(() =>
    doCashOut('1', { type: 'alipay', account: '13800000001', real_name: '林风' }, FIRST_TRY),
  ),
  'a blind box': about(
    async () => first(await blindBox.getRecommendList()),
    ({ id, price }) => blindBox.createOrder({ id, payPrice: price }),
  ),
  'a number in a hunt': about(
    async () => first(await blindBox.lootList()),
    ({ id, score }) => blindBox.createLootOrder({ id, payPrice: score }, 0),
  ),
  'a fortune': simply(() => blindBox.createLuckOrder(0, '1990-01-01')),
  'a paid board': about(
    async () => ({ fid: '359', system: '', payPrice: 20, key: (await forumconfirmorder(359)).order_key }),
    ({ key, ...order }) => forumcreateorder({ ...order, midkey: encrypt(key) }),
  ),
  'points for a board': about(
    async () => {
      // Creating this order is part of the preparation. The fault strikes the payment in points
      // that follows, and a retry pays the same order.
      const midkey = encrypt((await forumconfirmorder(359)).order_key)
      return forumcreateorder({ fid: '359', system: '', payPrice: 20, midkey })
    },
    (order_id) => forumpayorder({ order_id, paytype: 'integral', flag: 'score' }),
  ),
  'a membership': about(
    () => confirmOrder(1),
    ({ item_info: { id, selling_price: payPrice }, order_key }) =>
      createOrder({ id, order_key: encrypt(order_key), payPrice }),
  ),
  'a mall order': about(async () => {
    const goods = { productId: 1001, unique: '1001-0', num: 1, couponId: '', useIntegral: false }
    // The quote gives the price and points that the page would show, and the order sends them
    // back. The fixed `key` is part of the subject, so a second tap sends the order under the same
    // key.
    const { pay_price: payPrice, pay_integral: payPoints } = await mallOrders.quoteOrder(goods)
    return { ...goods, payPrice, payPoints, addressId: '2', mark: '', key: 'k' }
  }, mallOrders.createMallOrder),
  'a mall order in WeChat': about(orderAt(OrderStage.unpaid), async (id) => {
    await payments.getMallWeChatConfig(id)
  }),
  'a cancelled order': about(orderAt(OrderStage.unpaid), mallOrders.cancelOrder),
  'a column order': simply(() =>
    columnOrders.createColumnOrder({ id: 1001, plan: 0, couponId: '', payPrice: '99.00', payPoints: 0 }),
  ),
  'a cancelled column order': about(
    async () => first(await columnOrders.getColumnOrders(firstPage)).order_id,
    columnOrders.cancelColumnOrder,
  ),
  'a review of a column': about(
    async () => {
      // A review needs a column that was bought, so the preparation does all of it: it asks for
      // the price, creates the order and pays from the wallet. The fault comes only with the
      // review itself.
      const order = { id: 1002, plan: 0, couponId: '' }
      const { totalPrice: payPrice } = await columnOrders.quoteColumnOrder(order)
      const { order_id } = await columnOrders.createColumnOrder({ ...order, payPrice, payPoints: 0 })
      await payments.storePayOrder(byWallet(order_id))
      return order_id
    },
    (uni) => columnOrders.reviewColumnOrder({ ...review, uni }),
  ),
  'an order for points': about(scarf, pointsOrderConfirm),
  'points for an order': about(
    async () => (await pointsOrderConfirm(await scarf())).order_id,
    pointsOrderPay,
  ),
  'received goods': about(async () => {
    // Moves the world's clock, so the rows after this one run a minute later as well. This happens
    // in each run at the same place, which keeps the times comparable.
    sandbox.world.advance(MINUTE)
    return first(await getPointsOrders(firstPage)).order_id
  }, receivePointsOrder),
  'a claimed prize': about(
    async () =>
      first((await blindBox.my_list(1, 20)).filter(({ order_status }) => order_status === PRIZE_TO_CLAIM)),
    ({ order_id }) => blindBox.getAwardGoods({ ...receiver, order_id }),
  ),
  'a claimed course': about(
    async () => first((await blindBox.getColumnList(SAMPLE_DRAWS.course, 1, '')).rows).id,
    (id) => blindBox.getAwardColumn(SAMPLE_DRAWS.course, id),
  ),
  'a received prize': simply(() => blindBox.getSetReceipt(SAMPLE_DRAWS.shipped)),
  "a hunt's claimed prize": about(huntAt(PRIZE_TO_CLAIM), (order_id) =>
    blindBox.getGoods({ ...receiver, order_id }),
  ),
  "a hunt's received prize": about(huntAt(PRIZE_ON_ITS_WAY), blindBox.setReceipt),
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
  'a bound WeCom account': about(grant('qy_weixin', 'another'), (code) => security.bindWechat({ code })),
  'a bound WeChat account': about(grant('weixin', 'another'), (code) =>
    logInAgain(logins.weChatOauthBind({ uid: '100200', code })),
  ),
  'a login with WeChat': about(grant('weixin', KNOWN), (code) =>
    logInAgain(logins.weChatOauth({ code, platform: '', invite_code: '' })),
  ),
  'a login with WeCom': about(grant('qy_weixin', KNOWN), (code) => logInAgain(logins.wechat_qy({ code }))),
  'a login with DingTalk': about(grant('dingding', KNOWN), (code) =>
    logInAgain(logins.dingdingLogin({ code })),
  ),
  'an unbound WeChat account': simply(security.wechatBindDel),
  'a login with a password': simply(() =>
    logInAgain(logins.passwordLogin({ ...own, password: encrypt('ride2025') })),
  ),
  'a SIM card': simply(() => logins.onekeyLogin({ access_token: 'carrier-1', openid: '1' })),
  'its number': simply(() => logins.getCarrierPhone({ token_key: 'carrier-1' })),
  'a login with it': simply(() => logInAgain(logins.loginAccount({ phone: '13800000001', platform: '' }))),
  'a login from another platform': about(
    async () => signAutoLogin(sandbox.world, first(riders(sandbox.world).all)),
    (fields) => logInAgain(userWebsiteAutoLogin(fields)),
  ),
  'a code for the own phone': simply(() => logins.quickVerify(own)),
  'a code for the own address': simply(() => security.bindingEmailSend(encrypt('wind@example.com'))),
  'a code for a new address': simply(() => security.getEmailSend({ email: encrypt('a@b.cn') })),
  "a code for a guest's address": simply(() => logins.getEmailSends({ email: encrypt('a@b.cn') })),
  'a code for a new phone': simply(() => logins.getVerifyCodeBind({ phone: encrypt('13900000008') })),
  'a login with a code': withOwnCode((code) => logins.quickCheckVerify(code).then(() => 'in')),
  'a code that confirms an address': withOwnCode(security.checkEmailCode),
  'a code that confirms a phone': withOwnCode(security.checkVerifyBindDel),
  'a changed password': simply(() => security.changePassword({ ...own, password: encrypt('ride2026') })),
  'a forgotten password': withOwnCode((code) =>
    logins.forgetPassword({ ...code, ...own, password: encrypt('ride2027') }),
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
  'an invitation by a friend': simply(() => account.weiXinInvite({ type: 1, invite_code: 'R100201' })),
  'an account of Apple': simply(() => logInWithApple('1')),
  'an abandoned account': simply(logins.cancelBind),
  'a phone number for WeChat': newPhone('13900000011', logins.wechatBindPhone),
  'a phone number for DingTalk': newPhone('13900000012', logins.ddBindPhone),
  'a phone number for Apple': newPhone('13900000013', logins.iosBindAccount),
  'a request to close the account': simply(security.applyCancellation),
  'a closed account': about(
    () => codeFor('13900000013'),
    (quick_verify) => security.unbindAccount({ phone: encrypt('13900000013'), quick_verify, type: 'mobile' }),
  ),
}

/**
 * Plays the whole table once, with the given fault for each row or without any, and returns what
 * the member was told and what the world contains afterwards.
 */
async function live(fault?: Fault) {
  // The reset and the emptied storage keep a run from seeing anything of the one before. The login
  // comes after them, as its session has to be opened in the new world.
  sandbox.reset()
  localStorage.clear()
  logIn(0)
  const told: Record<string, string> = {}
  for (const [name, change] of Object.entries(changes)) {
    // Forgets the calls of earlier rows but keeps the spy's implementation, so the expectation
    // below concerns this row alone.
    vi.mocked(http.change).mockClear()
    // A refusal becomes part of the answers instead of ending the run, so the comparison shows it
    // under the name of its row.
    const answer = await change(fault).catch((reason: unknown) => `refused: ${failureText(reason)}`)
    // `inspect` turns the answer into text that can be compared and searched. A server may say
    // truthfully that a request was a repetition, so this one difference between the runs is
    // levelled out.
    told[name] = inspect(answer).replace('isRepeat: true', 'isRepeat: false')
    expect(http.change, `${name} is sent as a change`).toHaveBeenCalled()
  }
  return { told, lines: linesOf(sandbox.world) }
}

it('makes every change once though its answer is lost, and tells the truth at the next try', async () => {
  // The undisturbed run is the measure for the other three.
  const expected = await live()
  // Without this check a row that is refused in each run would look the same everywhere and prove
  // nothing.
  expect(Object.entries(expected.told).filter(([, answer]) => answer.includes('refused: '))).toEqual([])
  for (const fault of FAULTS) {
    const { told, lines } = await live(fault)
    expect(told).toEqual(expected.told)
    // Compared in both directions: lines that the disturbed run has in excess point to a change
    // made twice, and lines that it lacks point to a change that was lost.
    expect(more(lines, expected.lines)).toEqual([])
    expect(more(expected.lines, lines)).toEqual([])
  }
}, 120_000)

// Each entry has a name for the title, a way to save and a way to load. Without an id `save`
// creates the record, and with one it edits it.
it.each([
  [
    'questionnaire',
    (title: string, id?: string) =>
      questionnaires.addQuestionnaire({ id, title, content: '周末', image: '', fid: '' }),
    (id: string) => questionnaires.getQuestionnaireDetail({ id }),
  ],
  [
    'post',
    (title: string, id?: string) => publishing.sendNormalPost({ id, type: 1, title, content: '<p>周末</p>' }),
    posts.getThreadInfo,
  ],
])('stores an edited %s also if an equal edit had lost its answer before', async (_, save, load) => {
  sandbox.reset()
  logIn(0)
  const { id } = await save('去哪儿')
  // The next edit is made by the server, but its answer can't be read. There is no second tap
  // here, so the client is left with an edit whose outcome it doesn't know.
  nextFault = 'malformed'
  await expect(save('去山里', id)).rejects.toBeDefined()
  // A different edit comes in between, so the last one equals the failed edit in its content but
  // is a new wish of the member's. If it were taken for a repetition, the title would stay at the
  // one saved here.
  await save('去海边', id)
  await save('去山里', id)
  expect(await load(id)).toMatchObject({ title: '去山里' })
})

it('makes every change by an operation that says so', async () => {
  await live()
  // The set is copied because `changing` goes on growing below. The copy holds the paths that the
  // table's rows have used.
  const tried = new Set(changing)
  // From here on changes are only noted and then fail, so calling operations with senseless
  // arguments can't alter the world through them.
  vi.mocked(http.change).mockImplementation(async (url) => {
    changing.add(pathOf(url))
    throw new Error('Only the path is of interest.')
  })
  // The operations are called without knowing their parameters: the first argument is tried as an
  // object, an id and a list, and the flag as on and off, which makes six calls each. Different
  // branches may lead to different paths.
  for (const { operation } of operations) {
    for (const first of [anything, anything.id, [anything.id]]) {
      // The inner async function turns an error thrown at once into a rejection, so both kinds are
      // swallowed. Errors are expected, as the spy itself throws.
      for (const isOn of [1, 0]) await (async () => operation(first, isOn, 1))().catch(() => {})
    }
  }
  // An operation that declares a change but has no row in the table shows up here as an extra
  // path. The match is exact, so a path that gets a row must leave the list, which has to stay
  // sorted.
  expect([...changing].filter((path) => !tried.has(path)).sort()).toEqual(ALWAYS_REFUSED)

  // Routes begin with their method, which is cut off to compare the path: `POST
  // /agapi/com/topicList` becomes `/agapi/com/topicList`. What remains are the answers that no
  // client operation has declared as changes.
  const reading = Object.entries(await loadAnswers('community')).flatMap(([route, answer]) =>
    changing.has(route.replace(/^\w+ /, '')) ? [] : [answer],
  )
  // Ids of different kinds of records, so that an answer finds something to work on and doesn't
  // merely refuse an unknown id.
  const ids = [1, 31, 61, 345, 1001, 3001, SAMPLE.own, SAMPLE.article, SAMPLE.ownQuestion, '200003']
  // An answer that alters the world is reported here, unless the client sends its request as a
  // change.
  expect(await sideEffects(reading, ids)).toEqual([])
}, 120_000)
