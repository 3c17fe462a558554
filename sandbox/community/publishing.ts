/*
 * Takes what the editor sends and turns it into a stored draft, a published post or an order to be
 * paid first; it also lists drafts and answers small lookups for the editor. `send` is the way in:
 * a draft is saved unchecked, anything else goes through `review`, which checks it and hands back
 * a `publish` function. Bounties in points are debited before `publish` runs, while a bounty in
 * tokens creates an order that repeats the review when it is paid. Drafts keep the raw fields, and
 * `draftRecord` renders them through the same functions as a real post.
 */
import { asNumber, asText, type DataRecord } from '@/kit/data'
import { flag, words } from '@/kit/fields'
import type { Examples, Scene } from '../examples'
import { answers, open, refuse, type RiderCall, type Situations } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { bountyChange, bountyCoin, returnBounty } from '../world/community/bounties'
import { drafts, type SavedDraft } from '../world/community/drafts'
import { ledger, toUnits } from '../world/community/ledger'
import { mayPublish, mustNotBeMuted } from '../world/community/measures'
import { type Member, memberOf } from '../world/community/members'
import { orderType } from '../world/community/orders'
import { newPost, type Post } from '../world/community/post'
import { postDetailRecord } from '../world/community/postDetails'
import { posts } from '../world/community/posts'
import { questionnaireRecord, questionnaires } from '../world/community/questionnaires'
import { viewOf } from '../world/community/records'
import { mayManage, mayVisit } from '../world/community/rights'
import { pushToRobots } from '../world/community/robots'
import { SAMPLE } from '../world/community/samplePosts'
import { colourOf } from '../world/community/scenes'
import { type Topic, topics } from '../world/community/topics'
import { kindOf, priceOfParts, WHOLE_BOARD, written } from '../world/community/written'
import { town } from '../world/town/town'
import type { World } from '../world/world'

/** By the `type` that the list of drafts is asked for. */
const DRAFT_KINDS: Record<string, Post['kind']> = {
  post: 'article',
  weibo: 'short',
  video: 'video',
  answer: 'question',
}

function startTopic(world: World, title: string, starter: Member): Topic {
  // One above the highest id, so 12 is followed by 13. At least one topic must exist, because
  // `Math.max` of nothing is -Infinity.
  const id = 1 + Math.max(...topics(world).map((topic) => topic.id))
  const picture = `/sandbox/pictures/scene-noon-${id}.svg`
  const topic = {
    id,
    classId: 1,
    title,
    summary: '',
    picture,
    starter,
    views: 0,
    followers: new Set<string>(),
  }
  topics(world).push(topic)
  return topic
}

/** Validates a post. Nothing is stored and no bounty is refunded until `publish` is called. */
function review({ data, world }: RiderCall, member: Member) {
  // An id of zero or none means a new post. Any other id must belong to an existing post, so a
  // wrong one never creates something new.
  const edited = asNumber(data.id) ? (posts(world).byId(data.id) ?? refuse(400, '内容不存在')) : undefined
  const whole = written(world, data, edited)
  const post = { ...whole, price: priceOfParts(whole), isInReview: flag(data.artificial) }
  if (edited && !mayManage(member, edited)) return refuse(400, '没有权限')
  // Checks the board the post is going to, so an edit cannot move a post to a board the member may
  // not visit.
  if (post.board && !mayVisit(member, post.board)) return refuse(400, '没有权限')
  mustNotBeMuted(world, member, post.board)
  // A title, a paragraph or a picture is enough here. A video alone is not, so a video post needs
  // one of these besides the file checked below.
  if (!post.title && !post.paragraphs.length && !post.pictures?.length) return refuse(400, '请输入内容')
  if (post.kind === 'question' && !post.title) return refuse(400, '请输入标题')
  if (post.kind === 'video' && !post.video) return refuse(400, '请上传视频')
  const { owed, returned } = bountyChange(post, edited)
  // Once an answer is accepted the award has been paid out, so the bounty must stay as it was. It
  // is fixed for a manager editing somebody else's question too, since `send` would charge the
  // manager and not the author. Other changes to the post still go through.
  const isBountyFixed = edited && (edited.acceptedAnswer || edited.author !== member)
  if (isBountyFixed && (owed || returned)) return refuse(400, '该问题的悬赏不能修改')
  audit(data)

  // Runs after any payment. The refund comes before `Object.assign`, because `returnBounty` is
  // given the edited post and would otherwise see it with its new values.
  function publish(): { info: string; id: number } {
    // A new topic is started this late so that a refused or unpaid post leaves no empty topic
    // behind.
    if (!post.topic && data.topic) post.topic = startTopic(world, asText(data.topic), member)
    drafts(world).remove(member.uid, data.draft_id)
    if (edited) returnBounty(world, edited, returned)
    // An edit changes the stored object in place, so whatever refers to the post sees the new
    // content. Robots are told about new posts only.
    const stored = edited ? Object.assign(edited, post) : posts(world).publish(member, post)
    if (!edited) pushToRobots(world, stored)
    return { info: post.isInReview ? '已提交人工审核' : '发布成功', id: stored.id }
  }

  // `publish` does not charge anything, so the caller must collect `owed` before calling it.
  return { coin: bountyCoin(post), owed, publish }
}

/** A question whose bounty is in tokens appears once they are paid. */
const bountyOrders = orderType<() => ReturnType<typeof review>>({
  prefix: 'Q',
  billType: 'bounty',
  // The post is reviewed again, as things may have changed since the order was made. If 500 was
  // owed then and an edit has since brought it down to 300, the order is closed instead of taking
  // the wrong sum.
  beforePay: ({ details: reviewAgain, price }) =>
    reviewAgain().owed !== price.token && refuse(400, '订单已关闭'),
  // Publishes from a fresh review, not from the one made when the order was created, so the checks
  // and the edited post are those of the moment of payment.
  onPaid: ({ details: reviewAgain }) => reviewAgain().publish(),
})

/** Saves a draft, publishes, or returns the order that has to be paid first. */
function send(call: RiderCall): DataRecord {
  const { world, data } = call
  const member = memberOf(call)
  const { uid } = member
  // Drafts branch off before `review`, so an unfinished one without title or content can be saved.
  if (Number(data.draft) === 1) return { info: '保存草稿成功', id: drafts(world).save(uid, data).id }

  const { coin, owed, publish } = review(call, member)
  const title = `悬赏：${asText(data.title)}`
  if (owed && coin === 'token') {
    // Nothing is published yet. The order keeps a function that repeats the review, not its
    // result, and `id` is the one that was sent, so a new post has none at this point.
    const order = bountyOrders.create(world, { uid, title, price: { token: owed } }, () =>
      review(call, member),
    )
    return { needPay: 1, orderId: order.id, title, money: toUnits(owed), successTip: '发布成功', id: data.id }
  }
  // The debit comes first: if it is refused, `publish` is never reached.
  if (owed) ledger(world).of(uid).debit(coin, owed, { type: 'bounty', info: title })
  return publish()
}

function draftRecord({ id, fields, time }: SavedDraft, call: RiderCall) {
  // The draft is dressed up as a post so that `postDetailRecord` can render it like a published
  // one.
  const post = newPost(id, memberOf(call), time, written(call.world, fields))
  const record = postDetailRecord(post, viewOf(call))
  const { content, from, is_anonymity, video_id, video_cover } = fields
  // The whole board is no member that could be looked up by id, so a mention of it is shown as one
  // made-up entry that replaces the list of mentioned people.
  const mentionsBoard = words(fields.at_attention_user || fields.at_user).includes(WHOLE_BOARD)
  const everybody = { uid: WHOLE_BOARD, nickname: `${post.board?.name}全体成员` }
  // The order of the spreads matters: the rendered record overrides the raw fields, then a few raw
  // values are put back because the editor has to get them as they were saved.
  return {
    ...fields,
    ...record,
    ...{ content, from, is_anonymity, video_id, video_cover },
    ...(mentionsBoard && { at_attention_user: [everybody] }),
    video_url: post.video ? record.video_url : '',
    topic: fields.topic ? [fields.topic] : record.topic,
    class_names: record.class_name,
    create_time: record.send_time,
  }
}

/**
 * Questionnaire drafts live among the questionnaires, not in `drafts`. The questionnaire's own
 * fields come second and win over those of its post.
 */
const questionnaireDrafts = (call: RiderCall) =>
  rowsOfPage(questionnaires(call.world).draftsOf(call.rider.userId), call.data).map((draft) => ({
    ...postDetailRecord(draft.post, viewOf(call)),
    ...questionnaireRecord(draft, viewOf(call)),
  }))

/**
 * Searches the rider's own drafts only, so somebody else's id is reported as missing.
 */
const draftOf = ({ world, rider, data }: RiderCall): SavedDraft =>
  drafts(world)
    .of(rider.userId)
    .find(({ id }) => id === Number(data.id)) ?? refuse(400, '草稿不存在')

export default answers({
  'POST /agapi/com/sendThread': send,
  'POST /agapi/answer/sendQuestion': (call) => {
    // `needPay` is 0 unless `send` returned an order, whose own value then overrides it.
    const { id, ...sent } = send(call)
    return { needPay: 0, ...sent, threadId: id }
  },
  'POST /agapi/common/userComSitePower': () => ({
    set_pay_thread: 1,
    visit_jurisdiction: 1,
    nameless_send: 1,
    nameless_comment: 1,
    nameless_comment_dominate: 0,
    message_push: 0,
    close_comment: 1,
    upload_file: 1,
    at_friend: 1,
    at_friend_all: 1,
  }),
  'POST /agapi/com/sendThreadPower': mayPublish,
  'POST /agapi/user/getDraftList': (call) => {
    if (call.data.type === 'question') return questionnaireDrafts(call)
    // An unknown or missing type gives no kind, and the filter below then lets all drafts through.
    const kind = DRAFT_KINDS[asText(call.data.type)]
    const found = drafts(call.world)
      .of(call.rider.userId)
      .filter(({ fields }) => !kind || kindOf(fields) === kind)
    // Rendering follows paging, so only the drafts of the requested page are built.
    return rowsOfPage(found, call.data).map((draft) => {
      const record = draftRecord(draft, call)
      return { ...record, image: record.cover || (record.image_170_170[0]?.image ?? '') }
    })
  },
  'POST /agapi/com/user_draft_detail': (call) => draftRecord(draftOf(call), call),
  'POST /agapi/user/deleteDraft': (call) => {
    // `draftOf` refuses an unknown id before anything is removed.
    drafts(call.world).remove(call.rider.userId, draftOf(call).id)
    return { info: '删除成功' }
  },
  'POST /agapi/com/getRealyAddress': open(({ data }) => {
    const address = town().address({ lng: asNumber(data.lng), lat: asNumber(data.lat) })
    if (!address) return null
    const { street, number, city, district, province } = address
    return {
      address: street + number,
      address_city: city,
      address_district: district,
      address_province: province,
    }
  }),
  'POST /agapi/common/getImageColor': open(({ data }) => {
    const hex = colourOf(asText(data.image))
    // Expects `#` and six hex digits, and reads the pairs at 1, 3 and 5: `#3a7bd5` gives 58, 123
    // and 213.
    const [r, g, b] = [1, 3, 5].map((start) => parseInt(hex.slice(start, start + 2), 16))
    return { r, g, b, hex }
  }),
})

export const situations: Situations = {
  'muted on the whole site': (world) => (world.settings.muted = true),
}

function saveDrafts({ world, origin, rider }: Scene): void {
  // The given fields come last, so the first draft below can replace `android` with `pc`.
  const save = (fields: object) => drafts(world).save(rider.userId, { type: 1, from: 'android', ...fields })
  save({ title: '川西小环线七天路书', from: 'pc' })
  save({ is_weibo: 1, content: '下班绕湖一圈，晚霞刚刚好。' })
  // The examples below open this draft by tapping its title, so the two texts must stay the same.
  save({
    title: '雨天跑山的六条经验',
    content:
      '<p>第一条：<strong>白线和井盖</strong>比你想的更滑。</p><ol><li><p>提前减速</p></li><li><p>少用前刹</p></li></ol>',
    cover: `${origin}/sandbox/pictures/scene-rain:wide-3.svg`,
    cover_mode: 'big_cover',
    audio_url: '/sandbox/sounds/idle.wav',
    audio_time: 8,
    fid: 345,
    class_id: 2,
    oid: 70,
    address: '云顶山观景台',
    at_attention_user: '200002,200003',
  })
}

const board = { fid: 345, fname: '骑行', type: 1 }
const chosen = { type: 2, user: JSON.stringify([{ uid: 200_003, nickname: '老周修车铺' }]) }
const settingsOf = (from: string) => ({ from, taps: ['editor.settings.title'] })

export const examples: Examples = {
  'user/publish/publish': [
    {},
    { name: 'from a draft', prepare: saveDrafts, from: 'packageB/draft/draft', taps: ['雨天跑山的六条经验'] },
  ],
  'user/publish/publish-full': {
    prepare: saveDrafts,
    from: 'packageB/draft/draft',
    taps: ['雨天跑山的六条经验', 'editor.full.open'],
  },
  'user/publish/publish-setting': settingsOf('user/publish/publish'),
  'user/publish/weibo-setting': settingsOf('user/publish/weibo'),
  'user/publish/video-setting': settingsOf('user/publish/video'),
  'user/publish/quiz-setting': settingsOf('user/publish/quiz'),
  'packageB/tip-set/index': {
    from: 'user/publish/publish',
    taps: ['editor.settings.title', 'editor.pay.title'],
  },
  'user/publish/select-third': [
    { query: { type: 1 } },
    { name: 'to move a post', query: { type: 20, id: SAMPLE.own } },
  ],
  'packageA/publish/select-third': { query: { type: 6 } },
  'user/publish/classify': { query: board },
  'packageA/publish/classify': { query: board },
  'user/publish/user-select': { query: chosen },
  'user/publish/area-select': { query: { ...chosen, atFriendAll: 'false' } },
  'packageB/draft/draft': { prepare: saveDrafts },
}
