import { asNumber, asText } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { type Event, eventCategories, events } from '../world/community/events'
import { members, userRecord } from '../world/community/members'
import { posts } from '../world/community/posts'
import { eventRecord, viewOf } from '../world/community/records'
import { DAY, timeText } from '../world/time'
import { commentPage, say } from './comments'

const eventOf = ({ world, data }: Call, field = 'id'): Event =>
  events(world).find(({ id }) => id === Number(data[field])) ?? refuse(400, '活动不存在')

const record = (event: Event, call: Call) => ({
  ...eventRecord(event, viewOf(call)),
  reply: posts(call.world).about(event).comments.length,
})

const listed = (call: Call, found: Event[]) =>
  rowsOfPage(found, call.data).map((event) => record(event, call))

const orders: Record<string, (event: Event) => number> = {
  time: ({ id }) => id,
  view: ({ views }) => views,
  enroll: ({ enrolled }) => enrolled.size,
}

/** An admission code holds the ids of the activity and the member. */
const codeOf = ({ id }: Event, uid: string) => `E${id}${uid}`

function ticketOf({ world, data }: Call) {
  const [, id, uid] = /^E(\d{2})(\d{6,})$/.exec(asText(data.code)) ?? []
  const event = events(world).find((other) => other.id === Number(id))
  const member = members(world).byId(uid)
  if (!event || !member || !event.enrolled.has(member.uid)) return refuse(400, '核销码无效')
  return { event, member }
}

const organised = (call: RiderCall) =>
  events(call.world).filter(({ organiser }) => organiser.uid === call.rider.userId)

export default answers({
  'POST /agapi/event/get_cate_list': open(() => eventCategories),
  'POST /agapi/event/get_event_list': open((call) => {
    const { cate_id, price, order_type, search, type } = call.data
    const wanted = events(call.world).filter(
      (event) =>
        (!asNumber(cate_id) ||
          event.category === Number(cate_id) ||
          Math.floor(event.category / 10) === Number(cate_id)) &&
        (!price || event.price > 0 === (price === 'pay')) &&
        (!type || type === '-1' || (event.area ? 1 : 0) === Number(type)) &&
        event.title.includes(asText(search)),
    )
    const order = orders[asText(order_type)]
    return listed(call, order ? [...wanted].sort((one, other) => order(other) - order(one)) : wanted)
  }),
  'POST /agapi/event/get_event': open((call) => {
    const event = eventOf(call)
    event.views++
    return record(event, call)
  }),
  'POST /agapi/event/check_event': open((call) => ({ info: eventOf(call) && '' })),
  'POST /agapi/event/collect'(call) {
    const { collected } = eventOf(call)
    const { userId } = call.rider
    const is = !collected.delete(userId)
    if (is) collected.add(userId)
    return { info: is ? '收藏成功' : '取消收藏成功' }
  },
  'POST /agapi/event/my_event'(call) {
    const { userId } = call.rider
    const lists: Record<string, (event: Event) => boolean> = {
      enroll: ({ enrolled }) => enrolled.has(userId),
      collect: ({ collected }) => collected.has(userId),
      my_event: ({ organiser }) => organiser.uid === userId,
    }
    const belongs = lists[asText(call.data.type)] ?? refuse(400, '参数错误')
    return listed(call, events(call.world).filter(belongs))
  },
  'POST /agapi/event/threadReply': open((call) =>
    commentPage(call, posts(call.world).about(eventOf(call, 'event_id')).comments),
  ),
  'POST /agapi/event/postAdd': (call) => say(call, posts(call.world).about(eventOf(call, 'event_id'))),

  'POST /agapi/event/get_enroll_info': ({ rider }) => [
    { name: '姓名', form_type: 'text', content: rider.nickName },
    { name: '手机号', form_type: 'mobile', content: rider.telephone },
  ],
  'POST /agapi/event/get_check_code'(call) {
    const event = eventOf(call, 'event_id')
    const { userId } = call.rider
    return event.enrolled.has(userId) ? { code: codeOf(event, userId) } : refuse(400, '您还没有报名')
  },
  'POST /agapi/event/check_code'(call) {
    const { event, member } = ticketOf(call)
    return {
      event: record(event, call),
      check_user: { nickname: call.rider.nickName },
      user: { ...userRecord(member, call.origin), add_time: timeText(event.start - 3 * DAY) },
      datum: [{ name: '昵称', form_type: 'text', content: member.nickname }],
    }
  },
  'POST /agapi/event/sure_check_code': (call) => ({ info: ticketOf(call) && '核销成功' }),
  'POST /agapi/event/inspect_code': (call) => ({ info: ticketOf(call) && '' }),
  'POST /agapi/event/is_my_check': (call) => ({ is_show: organised(call).length ? 1 : 0 }),
  'POST /agapi/event/my_check': (call) =>
    listed(
      call,
      organised(call).filter(({ end }) => end > call.now === (Number(call.data.status) !== 2)),
    ),
  'POST /agapi/event/get_check_list': () => [],
  'POST /agapi/event/get_check_num': (call) => {
    const { enroll_reality_count, check_count } = record(eventOf(call, 'event_id'), call)
    return { enroll_reality_count, check_count }
  },
})
