import { asNumber } from '@/kit/data'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { inboxOf, type Message } from '../world/community/inbox'
import { members, userRecord } from '../world/community/members'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { pictureAddress, sinceText, viewOf } from '../world/community/records'
import { timeText } from '../world/time'

const inbox = ({ world, rider }: RiderCall) => inboxOf(world, members(world).of(rider))
const news = ({ world }: RiderCall) => posts(world).all.filter(({ kind }) => kind === 'news')

function counts(call: RiderCall) {
  const own = inbox(call)
  /** The unread count of one kind of message, and a preview of the latest. */
  const line = (kind: Parameters<typeof own.list>[0], words: (message: Message) => string) => {
    const [latest] = own.list(kind)
    const text = latest && { content: words(latest), send_time: sinceText(latest.time, call.now) }
    return { count: own.unread(kind).length, text: text ?? { content: '', send_time: '' } }
  }
  const at = line('mentions', ({ author }) => `${author.nickname} 提到了你`)
  const reply = line('received', ({ text }) => text)
  const support = line('likes', ({ author }) => `${author.nickname} 赞了你的动态`)
  const follow = line('fans', ({ author }) => `${author.nickname} 关注了你`)
  const dynamic = line('news', ({ author, text }) => `${author.nickname}：${text}`)
  const [report] = news(call)
  const [notice] = own.notices()
  const standard = {
    message_count: at.count + reply.count + support.count + follow.count,
    at_message: { is_read: at.count, ...at.text },
    reply_count: reply.count,
    reply: reply.text,
    support_count: support.count,
    support: support.text,
    follow_count: follow.count,
    follow: follow.text,
    im_count: 0,
    im_message: '',
    message_new: report
      ? { is_read: 0, title: report.title, send_time: sinceText(report.time, call.now) }
      : [],
    message: notice ? { is_read: 0, content: notice.title, send_time: sinceText(notice.time, call.now) } : [],
    notice: [],
    message_new_send: { is_read: dynamic.count, ...dynamic.text },
    message_register: [],
  }
  return call.world.setting('messageCounts', standard)
}

/** A message about another member's action, with the post that it concerns. */
function interaction(call: RiderCall, { id, author, time, text, comment, post = comment?.post }: Message) {
  const view = viewOf(call)
  const record = post && postRecord(post, view)
  return {
    id,
    own_post_id: id,
    post_id: post?.id ?? '',
    user: userRecord(author, call.origin, view.viewer),
    create_time: sinceText(time, call.now),
    own_post_content: {
      content: text,
      image: (comment?.pictures ?? []).map((picture) => pictureAddress(picture, call.origin)),
    },
    post: record
      ? { tid: record.id, title: record.title, image: record.image || [], type_name: { name: '帖子' } }
      : [],
    post_content: record ? { content: record.title || record.summary, image: [] } : [],
  }
}

const interactions = (call: RiderCall, found: Message[]) =>
  rowsOfPage(found, call.data).map((message) => interaction(call, message))

const noticeRows = (call: RiderCall) =>
  inbox(call)
    .notices()
    .map(({ time, ...notice }) => ({
      ...notice,
      create_time: timeText(time),
      thread_id: notice.route === 'thread' ? posts(call.world).all[0]?.id : '',
      link_id: '',
    }))

export default answers({
  'POST /agapi/Commessage/getIndexMessageInfo': counts,
  'POST /agapi/Commessage/getMessageList': ({ world }) => world.setting('popupMessages', []),
  'POST /agapi/Commessage/getNewMessage': ({ world }) => world.setting('popupMessages', []),
  'POST /agapi/commessage/readAllMessage': (call) => {
    inbox(call).readAll()
    return '已全部标为已读'
  },
  'POST /agapi/Commessage/setReadOne': () => '',
  'POST /agapi/Commessage/getOfficialMessage': (call) =>
    rowsOfPage(news(call), call.data).map(({ id, title, paragraphs, pictures, time }) => ({
      id,
      tid: id,
      title,
      summary: paragraphs[0],
      logo: pictureAddress(pictures[0] ?? 'scene-noon-1', call.origin),
      create_time: timeText(time),
    })),
  'POST /agapi/Commessage/getNotifyMessage': (call) => rowsOfPage(noticeRows(call), call.data),
  'POST /agapi/Commessage/inviteMessage'(call) {
    const status = asNumber(call.data.status)
    if (!inbox(call).answer(asNumber(call.data.id), status)) return refuse(400, '邀请不存在')
    return status ? '已接受邀请' : '已婉拒邀请'
  },
  'POST /agapi/Commessage/getMessageNotice': () => [],
  'POST /agapi/Commessage/getCommentMessage': (call) =>
    interactions(call, inbox(call).open(asNumber(call.data.type) === 2 ? 'written' : 'received')),
  'POST /agapi/Commessage/getSupportMessage': (call) => interactions(call, inbox(call).open('likes')),
  'POST /agapi/Commessage/getInteractiveMessage': () => [],
  'POST /agapi/Commessage/getNewFollow': (call) => interactions(call, inbox(call).open('fans')),
  'POST /agapi/Commessage/getNewDynamic': (call) =>
    rowsOfPage(inbox(call).open('news'), call.data).flatMap(({ id, post }) => {
      const record = post && postRecord(post, viewOf(call))
      return record ? [{ id, post: record, send_time: record.send_time }] : []
    }),
  'POST /agapi/Commessage/messageAt'(call) {
    const { userId: uid, nickName: nickname } = call.rider
    const notice = rowsOfPage(inbox(call).open('mentions'), call.data).flatMap((message) =>
      message.comment
        ? [
            {
              ...interaction(call, message),
              post: { id: message.id, content: message.text, image: [], at_user: [{ uid, nickname }] },
              thread: postRecord(message.comment.post, viewOf(call)),
            },
          ]
        : [],
    )
    return { notice }
  },
})
