/*
 * Serves each rider's messages and one notice meant for everybody. Messages belong to the world
 * and are changed in place, so a new status shows in the next unread count. The notice has its own
 * shared state: a situation sets waiting, and phones that report it are collected in readBy.
 */
import { asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, open, refuse, type RiderCall, type Situations } from '../frame'
import { page } from '../paging'
import { type Message, messages } from '../world/messages'
import { part } from '../world/world'

/**
 * Makes a copy, so the stored message keeps its relative address. A message without an address
 * stays without one instead of pointing at the bare origin.
 */
const absolute = (message: Message, origin: string) => ({
  ...message,
  msgUrl: message.msgUrl && origin + message.msgUrl,
})

function messageOf({ world, rider, data }: RiderCall): Message {
  const found = messages(world)
    .of(rider)
    .find(({ msgId }) => msgId === data.msgId)
  return found ?? refuse(500, '消息不存在')
}

/** A notice for all riders. It is returned until a phone reports it as read. */
const notices = part(() => ({ waiting: false, readBy: new Set<string>() }))

export default answers({
  'POST /openApi/userMsgNotice/app/v1/queryPage'({ data, rider, world, origin }) {
    const found = page(messages(world).of(rider), data)
    return { ...found, list: found.list.map((message) => absolute(message, origin)) }
  },
  'POST /openApi/userMsgNotice/app/v1/queryByld': (call) => absolute(messageOf(call), call.origin),
  'POST /openApi/userMsgNotice/app/v1/updateStateByMsgId'(call) {
    // Status '1' is the one that getMsgUnreadState leaves out; a message with any other text
    // counts as unread.
    messageOf(call).status = asText(call.data.status)
  },
  'POST /openApi/userMsgNotice/app/v1/getMsgUnreadState': ({ rider, world }) =>
    messages(world)
      .of(rider)
      .filter(({ status }) => status !== '1').length,

  'POST /openApi/news/getUnNotifationNewsList': open(({ data, world }) => {
    const { waiting, readBy } = notices(world)
    // The check goes by clientId, not by rider, so two phones of one rider each get the notice
    // until they report it themselves.
    const unread = waiting && !readBy.has(asText(data.clientId))
    const notice = {
      id: 'n1',
      title: '台风天气出行提示',
      htmlContent: '未来两天有强风和暴雨。\n请尽量避免骑行，并把爱车停放在避风处。',
    }
    return page(unread ? [notice] : [], data)
  }),
  'POST /openApi/news/recordNotifationNewsClient': open(
    ({ data, world }) => void notices(world).readBy.add(asText(data.clientId)),
  ),
})

export const situations: Situations = {
  'notice waiting': (world) => {
    notices(world).waiting = true
  },
}

/**
 * Picks a message by its position in the rider's list when the scene is set up. A rider with too
 * few messages gets an empty id.
 */
const nth =
  (index: number) =>
  ({ world, rider }: Scene) => ({ msgId: messages(world).of(rider)[index]?.msgId ?? '' })

export const examples: Examples = {
  'pages/home/userPage/messageDetail': [
    { name: 'a web page', query: nth(0) },
    { name: 'a renewal', query: nth(1) },
  ],
}
