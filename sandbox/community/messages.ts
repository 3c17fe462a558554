/*
 * Answers the message centre: a summary of counts and previews, the lists behind it, and the
 * actions that mark things as read. It draws on four sources, each with its own read state: the
 * member's inbox sorted by kind, the member's notices, the chats, and the bulletins shared by
 * everybody, for which a set of uids tells who has read them. The summary changes no read state
 * itself, while the notice and bulletin lists mark what they deliver. Code here takes notices
 * through `notices`, because that settles due applications first.
 */
import { asNumber } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { applicationsOf } from '../world/community/certifications'
import { chatBetween, conversationsOf, GREETER_UID, GREETING } from '../world/community/chats'
import { inboxOf, type Message, type MessageKind } from '../world/community/inbox'
import { memberOf, members, userRecord } from '../world/community/members'
import { commentMessage, interaction, mention } from '../world/community/messageRecords'
import { InviteStatus, type Notice, noticesOf } from '../world/community/notices'
import type { Post } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { profileOf } from '../world/community/profiles'
import { bit, pictureAddress, sinceText, viewOf } from '../world/community/records'
import { postsBy } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import { HOUR, timeText } from '../world/time'
import { part } from '../world/world'

/** The messages of the community's own channel, the latest first. */
const bulletins = part(({ now }) =>
  [
    {
      title: '冬季骑行话题征集',
      content: '保暖、防滑、电瓶养护，来聊聊你的过冬办法。',
      url: '/packageA/topic/topic-class',
      hours: 20,
    },
    {
      title: '车友入会周年，写张贺卡吧',
      content: '一句话，一张照片，当天就会送到。',
      url: '/packageD/bless/collect?type=5&logId=2',
      hours: 22,
    },
    {
      title: '节日快乐',
      content: '车友们的祝福都在这里。',
      url: '/packageD/bless/receive?type=3&logId=3',
      hours: 48,
    },
    {
      title: '冬季装备上新',
      content: '加热手套和防风内胆已经到货。',
      url: '/pages/mix-mall/index/index',
      hours: 96,
    },
    {
      title: '现在可以按单位和学校找车友了',
      content: '看看同事和校友里还有谁在骑车。',
      url: '/packageB/publish/people-search',
      hours: 120,
    },
    {
      title: '本月值得关注的车友和版块',
      content: '常发路书的、爱答疑的，都帮你找好了。',
      url: '/packageB/index/infollow/more',
      hours: 150,
    },
    {
      title: '好内容，版主有奖',
      content: '哪些帖子能得到积分奖励，规则都写在这里。',
      url: '/packageA/post-page/integral-reason',
      hours: 180,
    },
    { title: '钱包服务协议已更新', content: '', url: '/packageB/wallet/agreement', hours: 210 },
    { title: '社区已完成升级维护', content: '', url: '', hours: 240 },
  ].map(({ hours, ...bulletin }, place) => ({ ...bulletin, id: place + 1, time: now - hours * HOUR })),
)
/** The uids of those who have read the latest of them. */
const bulletinReaders = part(() => new Set<string>())

const inbox = (call: RiderCall) => inboxOf(call.world, memberOf(call))
/**
 * The kind is opened as a whole and cut into pages afterwards, so `open` doesn't depend on the
 * page that was asked for.
 */
const opened = (call: RiderCall, kind: MessageKind) => rowsOfPage(inbox(call).open(kind), call.data)

function notices(call: RiderCall): Notice[] {
  // Reading the applications settles those whose review time is over, which creates their notices.
  applicationsOf(call.world, memberOf(call))
  // Must stay after the call above, or a notice created by it would be missing until the next
  // request.
  return noticesOf(call.world, memberOf(call))
}

/**
 * Searches the caller's own notices, so the id of another member's notice is refused just like an
 * unknown one.
 */
const noticeOf = (call: RiderCall): Notice =>
  notices(call).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '消息不存在')

/**
 * If there is a comment, it alone decides: a signed comment under a nameless post still shows the
 * nickname. Without a comment the post decides, and with neither the nickname is shown.
 */
function nameOf({ author, post, comment }: Message): string {
  return (comment ?? post)?.isNameless ? '匿名骑士' : author.nickname
}

/**
 * `||` lets an empty title fall through to the summary. Without a post the result is an empty
 * string, so callers needn't check.
 */
function headline(call: RiderCall, post?: Post): string {
  const record = post && postRecord(post, viewOf(call))
  return record?.title || record?.summary || ''
}

/** The greeter's line shows until the chat has begun. */
function greeting(call: RiderCall) {
  // A missing greeter is treated like a chat that has begun: both give an empty array, the same
  // shape that the summary uses for a missing preview.
  const greeter = members(call.world).byId(GREETER_UID)
  if (!greeter || chatBetween(call.world, memberOf(call), greeter).lines.length) return []
  // Keeps what stands before the first bracket: "Hello[Smile] there" would give "Hello".
  const [title] = GREETING.split('[')
  return {
    user: userRecord(greeter, call.origin),
    title,
    send_time: sinceText(memberOf(call).add_time * 1000, call.now),
  }
}

/**
 * Builds the whole summary in one object. For inbox messages `count` covers the unread ones, but
 * the preview shows the latest message whether it was read or not. `official` and `news` supply
 * only a preview; their counts are dropped.
 */
function counts(call: RiderCall) {
  const { world, now } = call
  /** The unread count of one kind of message, and a preview of the latest. */
  const line = (kind: MessageKind, words: (message: Message) => string) => {
    // Relies on the inbox listing the latest message first. An empty list leaves `latest`
    // undefined.
    const [latest] = inbox(call).list(kind)
    const count = inbox(call).unread(kind).length
    // `words` runs only if there is a message, so the callbacks below may rely on getting one.
    const text = latest && words(latest)
    // `is_read` carries the unread count, not a flag: 0 means that nothing is left to read. With
    // no message at all, `latest` is an empty array instead of an object.
    return {
      count,
      latest: latest
        ? { is_read: count, title: text, content: text, send_time: sinceText(latest.time, now) }
        : [],
    }
  }
  const at = line('mentions', (message) => `${nameOf(message)} 提到了你`)
  // A reply without text is previewed as a picture.
  const reply = line('received', (message) => `${nameOf(message)}：${message.comment?.text || '[图片]'}`)
  // The comment tells what was liked. If it is absent, the like belongs to the post.
  const support = line(
    'likes',
    ({ author, comment }) => `${author.nickname} 赞了你的${comment ? '评论' : '帖子'}`,
  )
  const follow = line('fans', ({ author }) => `${author.nickname} 关注了你`)
  const chats = conversationsOf(world, memberOf(call))
  // Adds up the unread lines as this member sees them: chats with 2, 0 and 3 give 5.
  const im_count = chats.reduce((sum, { chat }) => sum + chat.unread(memberOf(call)), 0)
  // The fallback object covers a member without conversations: `last` is then undefined and
  // `im_message` becomes empty. Otherwise the first conversation supplies the preview.
  const { last } = chats[0] ?? {}
  const [notice] = notices(call)
  const unreadNotices = notices(call).filter(({ isRead }) => !isRead).length
  const [bulletin] = bulletins(world)
  // With 1 mention, 2 replies, 0 likes, 1 fan, 3 chat lines and 2 notices unread, the total is 9.
  // Bulletins, official messages and news are left out of it, so an unread bulletin shows only in
  // its own `is_read`.
  return {
    message_count: at.count + reply.count + support.count + follow.count + im_count + unreadNotices,
    at_message: at.latest,
    reply_count: reply.count,
    reply: reply.latest,
    support_count: support.count,
    support: support.latest,
    follow_count: follow.count,
    follow: follow.latest,
    im_count,
    im_message: last ? { text: last.content, img: '[图片]', thread: '[帖子]' }[last.kind] : '',
    message_new: line('official', ({ post }) => headline(call, post)).latest,
    message: notice
      ? { is_read: unreadNotices, content: notice.content, send_time: sinceText(notice.time, now) }
      : [],
    notice: bulletin
      ? {
          is_read: bit(!bulletinReaders(world).has(call.rider.userId)),
          title: bulletin.title,
          create_time: sinceText(bulletin.time, now),
        }
      : [],
    message_new_send: line('news', ({ author, post }) => `${author.nickname}：${headline(call, post)}`)
      .latest,
    message_register: greeting(call),
  }
}

function noticeRecord({ id, title, content, route = '', thread_id, link_id, time, inviteStatus }: Notice) {
  // Only invitations report a status. For other notices the field is blank, even if `inviteStatus`
  // were set.
  const invite_status = route === 'invite' ? inviteStatus : ''
  return { id, title, content, route, thread_id, link_id, invite_status, create_time: timeText(time) }
}

export default answers({
  'POST /agapi/Commessage/getIndexMessageInfo': counts,
  'POST /agapi/Commessage/getMessageList'(call) {
    // Returns before `isNew` is cleared, so notices held back now can still pop up once the member
    // wants popups again.
    if (!profileOf(call.world, memberOf(call)).wantsPopups) return []
    const news = notices(call).filter(({ isNew, isRead }) => isNew && !isRead)
    // Makes a notice pop up just once. `isRead` stays false, so it still counts as unread in the
    // summary.
    for (const notice of news) notice.isNew = false
    return news.map(noticeRecord)
  },
  'POST /agapi/commessage/readAllMessage'(call) {
    // Each source keeps its own read state, so all four have to be updated here; a source left out
    // would keep its unread mark.
    inbox(call).readAll()
    bulletinReaders(call.world).add(call.rider.userId)
    for (const notice of notices(call)) notice.isRead = true
    for (const { chat } of conversationsOf(call.world, memberOf(call))) chat.read(memberOf(call))
    return '已全部标为已读'
  },
  'POST /agapi/Commessage/setReadOne'(call) {
    noticeOf(call).isRead = true
    return ''
  },
  'POST /agapi/Commessage/getOfficialMessage': (call) =>
    opened(call, 'official').map(({ id, post, time }) => ({
      id,
      tid: id,
      title: post?.title,
      summary: post && postRecord(post, viewOf(call)).summary,
      logo: pictureAddress(post?.pictures[0] ?? 'scene-noon-1', call.origin),
      create_time: timeText(time),
    })),
  'POST /agapi/Commessage/getNotifyMessage'(call) {
    // Only the notices on the requested page become read. If it holds 10 of 25 unread ones, 15
    // still count.
    const shown = rowsOfPage(notices(call), call.data)
    for (const notice of shown) notice.isRead = true
    return shown.map(noticeRecord)
  },
  'POST /agapi/Commessage/inviteMessage'(call) {
    const notice = noticeOf(call)
    // Anything but 0 accepts. The lines below test `status` for truth, so `declined` has to remain
    // the falsy value of the two.
    const status = asNumber(call.data.status) ? InviteStatus.accepted : InviteStatus.declined
    if (notice.route !== 'invite') return refuse(400, '邀请不存在')
    // Only a pending invitation changes, so `onAccept` can't run a second time when the request is
    // repeated.
    if (notice.inviteStatus === InviteStatus.pending) {
      notice.inviteStatus = status
      if (status) notice.onAccept?.()
    }
    // Repeating the same answer succeeds without effect, whereas the opposite answer is refused:
    // after accepting, accepting again returns the same text and declining fails.
    if (notice.inviteStatus !== status) return refuse(400, '该邀请已处理')
    return status ? '已接受邀请' : '已婉拒邀请'
  },
  'POST /agapi/Commessage/getMessageNotice'({ world, rider, data }) {
    // Loading any page marks the bulletins as read as a whole, since the set records riders and
    // not single bulletins.
    bulletinReaders(world).add(rider.userId)
    return rowsOfPage(bulletins(world), data).map(({ time, ...rest }) => ({
      ...rest,
      create_time: timeText(time),
    }))
  },
  'POST /agapi/Commessage/getCommentMessage': (call) =>
    opened(call, asNumber(call.data.type) === 2 ? 'written' : 'received').flatMap(({ comment }) =>
      comment ? [commentMessage(call, comment)] : [],
    ),
  'POST /agapi/Commessage/getSupportMessage': (call) =>
    opened(call, 'likes').map((message) => interaction(call, message)),
  'POST /agapi/Commessage/getNewFollow': (call) =>
    opened(call, 'fans').map((message) => interaction(call, message)),
  // Those who liked a post with goods have looked at them.
  'POST /agapi/Commessage/getInteractiveMessage': (call) =>
    inbox(call)
      .list('likes')
      .flatMap((message) => {
        // Drops likes of comments and likes of posts without goods. The optional chaining also
        // drops a like whose post is absent.
        const { post, comment } = message
        if (comment || !post?.goods.length) return []
        return [{ ...interaction(call, message), post: postRecord(post, viewOf(call)) }]
      }),
  'POST /agapi/Commessage/getNewDynamic': (call) =>
    opened(call, 'news').map(({ id, post, time }) => ({
      id,
      post: post && postRecord(post, viewOf(call)),
      send_time: sinceText(time, call.now),
    })),
  'POST /agapi/Commessage/messageAt': (call) => ({
    notice: opened(call, 'mentions').map((message) => mention(call, message)),
  }),
})

/**
 * Has another member answer a sample post and mention the scene's rider, so that the page has
 * something to show. If the post or that member doesn't exist, nothing is added.
 */
function mentionWithPicture({ world, rider }: Scene): void {
  const [post, author] = [posts(world).byId(SAMPLE.article), members(world).byId(200004)]
  const said = {
    text: '上次说的就是这个机位[Smiling]',
    pictures: ['scene-dusk-3'],
    mentions: [members(world).of(rider)],
  }
  if (post && author) posts(world).answer(post, author, said)
}

/**
 * The interactive list shows only likes of posts with goods, so the rider's own posts get the
 * goods of the first post that has some. They then share one array, and changing it through one
 * post would show in the others. If no post has goods, they get an empty array and the list stays
 * empty.
 */
function shareGoods(scene: Scene): void {
  const goods = posts(scene.world).all.find((post) => post.goods.length)?.goods ?? []
  // `viewOf` also needs the time, which a scene doesn't carry itself, so it is taken from the
  // world.
  for (const post of postsBy(viewOf({ ...scene, now: scene.world.now }), scene.rider.userId))
    post.goods = goods
}

export const examples: Examples = {
  'pages/message-page/index': [{}, { name: 'as a guest', guest: true }],
  'user/message/at-my': { prepare: mentionWithPicture },
  'user/message/comments': [{}, { name: 'written', taps: ['inbox.written'] }],
  'user/message/alternate': { prepare: shareGoods },
}
