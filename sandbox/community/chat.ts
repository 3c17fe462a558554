/*
 * Runs private chats between two members: the conversation list, history, polling for new lines,
 * and sending. Each chat route finds its chat from the partner's id, and lines are turned into
 * records from the caller's point of view. Handing out history or new lines also marks the chat as
 * read for the caller. Line ids order a chat and serve as the cursors for paging back and for
 * polling forward.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import {
  type Chat,
  chatBetween,
  type ChatLine,
  conversationsOf,
  GREETER_UID,
  GREETING,
} from '../world/community/chats'
import { memberOf, members, userRecord } from '../world/community/members'
import { postRecord } from '../world/community/postRecords'
import { profileOf } from '../world/community/profiles'
import { bit, pictureAddress, sinceText, viewOf } from '../world/community/records'
import { visiblePosts } from '../world/community/rights'
import { MINUTE } from '../world/time'
import { uploads } from '../world/uploads'

/** After such a pause, a message shows its time. */
const PAUSE_MS = 5 * MINUTE
/**
 * The limit is inclusive: 1000 characters pass and 1001 are refused.
 */
const MAX_TEXT_LENGTH = 1000

/** `to` is the id that `createChat` gives. */
function chatOf(call: RiderCall): Chat {
  // The prefix is optional, so im200008 and 200008 lead to the same member.
  const partner = members(call.world).byId(asText(call.data.to).replace(/^im/, ''))
  if (!partner || partner === memberOf(call)) return refuse(400, '用户不存在')
  return chatBetween(call.world, memberOf(call), partner)
}

/**
 * For kinds other than text and img, content holds a post id. Visibility is judged for the caller,
 * so one line can show the post to one member and the placeholder to the other.
 */
function contentOf(call: RiderCall, { kind, content }: ChatLine) {
  if (kind === 'text') return content
  if (kind === 'img') return pictureAddress(content, call.origin)
  const post = visiblePosts(viewOf(call)).find(({ id }) => id === Number(content))
  if (!post) return { bind_thread: content, title: '内容不存在', summary: '' }
  const { title, image, summary } = postRecord(post, viewOf(call))
  return { bind_thread: post.id, title, image, summary }
}

function lineRecord(call: RiderCall, chat: Chat, line: ChatLine) {
  const { id, sender, time, kind, key } = line
  // Relies on ids counting up from 1 without gaps: the line with id 3 sits at index 2 and its
  // predecessor at index 1. For id 1 the index is -1, which gives undefined, and the time is
  // shown.
  const before = chat.lines[id - 2]
  // The key goes back only to the sender, whose client can match the record to what it sent. The
  // partner gets an empty string.
  const self = sender === memberOf(call)
  return {
    id,
    key: self ? key : '',
    self,
    avatar: userRecord(sender, call.origin).avatar,
    create_time: Math.floor(time / 1000),
    is_show_time: bit(!before || time - before.time > PAUSE_MS),
    contentType: kind,
    content: contentOf(call, line),
  }
}

/** Whoever is sent the lines has read the chat. */
function handOut(call: RiderCall, chat: Chat, lines: ChatLine[]) {
  chat.read(memberOf(call))
  return lines.map((line) => lineRecord(call, chat, line))
}

function checkedContent({ world, data, origin }: RiderCall): Pick<ChatLine, 'kind' | 'content'> {
  const content = asText(data.content)
  if (data.contentType === 'img') {
    // The path is stored without the origin, and contentOf builds the address again when the line
    // is read. Anything that is not an existing upload of this world is refused.
    const path = content.replace(origin, '')
    const isUploaded = path.startsWith('/sandbox/uploads/') && uploads(world).find(path)
    return isUploaded ? { kind: 'img', content: path } : refuse(400, '图片不存在')
  }
  // Trimming only tests for blank text; accepted text is stored with its outer spaces.
  if (!content.trim()) return refuse(400, '请输入内容')
  return content.length > MAX_TEXT_LENGTH ? refuse(400, '内容过长') : { kind: 'text', content }
}

export default answers({
  'POST /agapi/im/getChatList': (call) =>
    conversationsOf(call.world, memberOf(call)).map(({ chat, last }) => {
      const { uid, nickname, avatar } = userRecord(chat.partnerOf(memberOf(call)), call.origin)
      return {
        id: chat.id,
        user: { id: `im${uid}`, uid, nickname, avatar },
        contentType: last.kind,
        last_chat: last.kind === 'text' ? last.content : '',
        update_time: sinceText(last.time, call.now),
        no_read: chat.unread(memberOf(call)),
      }
    }),
  'POST /agapi/im/delChat'(call) {
    // Searching only the caller's own conversations means the id of somebody else's chat is
    // answered as not found.
    const own = conversationsOf(call.world, memberOf(call)).find(
      ({ chat }) => chat.id === Number(call.data.id),
    )
    if (!own) return refuse(400, '会话不存在')
    own.chat.delete(memberOf(call))
    return '删除成功'
  },
  'POST /agapi/im/allRead'(call) {
    for (const { chat } of conversationsOf(call.world, memberOf(call))) chat.read(memberOf(call))
    return '已全部标为已读'
  },
  'POST /agapi/im/getHistory'(call) {
    const chat = chatOf(call)
    const sender = chat.partnerOf(memberOf(call))
    // The greeting is added only when the client asks with new, the partner is the greeter and the
    // chat has no lines, so opening it again does not repeat it.
    if (Number(call.data.new) && sender.uid === GREETER_UID && !chat.lines.length)
      chat.add({ sender, time: call.now, kind: 'text', content: GREETING, key: '' })
    // Without a cursor the bound is Infinity, which starts from the latest line.
    const before = asNumber(call.data.before) || Infinity
    const older = chat.shownTo(memberOf(call)).filter(({ id }) => id < before)
    // Takes the lines nearest to the cursor and returns the newest first. With ids 1 to 50, before
    // 41 and 30 rows, the result runs from 40 down to 11.
    return handOut(call, chat, older.slice(-asNumber(call.data.row, 30)).reverse())
  },
  'POST /agapi/im/getNew'(call) {
    const chat = chatOf(call)
    const newer = chat.shownTo(memberOf(call)).filter(({ id }) => id > asNumber(call.data.after))
    return handOut(call, chat, newer.reverse())
  },
  'POST /agapi/im/send'(call) {
    const chat = chatOf(call)
    const sender = memberOf(call)
    const key = asText(call.data.key) || refuse(400, '参数错误')
    // A retry with the same key gets the line already stored instead of adding a second. This
    // comes before the block and content checks, so a retry still succeeds if the partner has
    // blocked the sender in the meantime.
    const repeated = chat.lines.find((line) => line.sender === sender && line.key === key)
    if (repeated) return lineRecord(call, chat, repeated)
    if (profileOf(call.world, chat.partnerOf(sender)).blocked.has(sender.uid))
      return refuse(400, '对方已拒收你的消息')
    return lineRecord(call, chat, chat.add({ ...checkedContent(call), sender, key, time: call.now }))
  },
})

export const examples: Examples = {
  'packageA/im/index': [{}, { name: 'empty', account: '13800000003' }],
  'packageA/im/chat': [
    { query: { id: 'im200008', uid: 200008, uname: '小满在路上' } },
    { name: 'welcome', query: { id: `im${GREETER_UID}`, uid: GREETER_UID, uname: '岚峰官方', new: 1 } },
  ],
}
