import type { DataRecord } from '@/kit/data'
import { flag, number, readAll, record, text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, Switch } from './arguments'
import { addresses, id } from './records/kinds'

// Private messages. `to` is the partner's chat id, as `createChat` returns it.

const conversation = record({
  id: text,
  /** The partner: `id` is the chat id, `uid` the community's. */
  user: record({ id: text, uid: id, nickname: text, avatar: text }),
  /** Of the last message. */
  contentType: text,
  last_chat: text,
  update_time: siteWord,
  no_read: number,
})
export type Conversation = ReturnType<typeof conversation>

export const getChatList = () => http.post('/agapi/im/getChatList').then(rowsOf(conversation))

/** Deletes a conversation for this member only. The partner's next message brings it back, to be deleted anew. */
export async function delChat(id: string): Promise<void> {
  await settle({
    name: `delete-chat:${id}`,
    send: () => http.change('/agapi/im/delChat', { id }, 'harmless').then(infoOf),
    isDone: async () => !(await getChatList()).some((chat) => chat.id === id),
    byAnyone: true,
  })
}

export const readAllChats = () => http.change('/agapi/im/allRead', undefined, 'harmless').then(infoOf)

const messageFields = {
  /** Rises within a conversation. */
  id: text,
  /** What it was sent with; only the member's own messages have one. */
  key: text,
  self: flag,
  avatar: text,
  /** In seconds since 1970. */
  create_time: number,
  is_show_time: flag,
  /** "text", "img", or anything else for a post's card. */
  contentType: text,
  /** The text, or the picture's address. */
  content: text,
}
const postCard = record({ bind_thread: id, title: text, image: addresses, summary: text })

const chatMessage = (row: DataRecord) => ({ ...readAll(messageFields, row), card: postCard(row.content) })
export type ChatMessage = ReturnType<typeof chatMessage>

interface HistoryQuery {
  to: Id
  /** A message's id; without it, the latest come. */
  before?: Id
  row: number
  /** 1: opened from the welcome line, so the greeter speaks first. */
  new?: Switch
}

/** The latest first. Marks the conversation read. */
export const getChatHistory = (query: HistoryQuery) =>
  http.post('/agapi/im/getHistory', { ...query }).then(rowsOf(chatMessage))

/** All messages after the given one, the latest first. Marks the conversation read. */
export const getNewChatMessages = ({ to, after }: { to: Id; after: Id }) =>
  http.post('/agapi/im/getNew', { to, after }).then(rowsOf(chatMessage))

type Outgoing = Pick<ChatMessage, 'key' | 'contentType' | 'content'>

/** The back-end stores one message for each `key`, however often it is sent. */
export const sendChatMessage = ({ to, key, contentType, content }: Outgoing & { to: Id }) =>
  http.change('/agapi/im/send', { to, key, contentType, content }, 'harmless').then(dataOf(chatMessage))
