/*
 * Answers the activity routes: filtered lists, details, collecting, the rider's own lists and
 * replies. A route finds its events in the world, and lists and details pass through `record`,
 * which adds a reply count taken from the post kept about that event. The reply routes hand that
 * same post to the shared comment helpers. Views and collectors are changed in place on the event,
 * so the order of change and read matters within a handler.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { rowsOfPage } from '../paging'
import { boards } from '../world/community/boards'
import { type Event, events } from '../world/community/events'
import { commentCount } from '../world/community/post'
import { posts } from '../world/community/posts'
import { eventRecord, viewOf } from '../world/community/records'
import { eventCategories } from '../world/community/stock/activities'
import { commentPage, say } from './comments'

/**
 * The reply routes name their field `event_id`, hence the parameter. A missing field becomes NaN,
 * which equals no id, so it is refused like an unknown one.
 */
export const eventOf = ({ world, data }: Call, field = 'id'): Event =>
  events(world).find(({ id }) => id === Number(data[field])) ?? refuse(400, '活动不存在')

const record = (event: Event, call: Call) => ({
  ...eventRecord(event, viewOf(call)),
  reply: commentCount(posts(call.world).about(event)),
})

export const listed = (call: Call, found: Event[]) =>
  rowsOfPage(found, call.data).map((event) => record(event, call))

/** The highest first. Without an order, the activities that have ended come last. */
const orders: Record<string, (event: Event) => number> = {
  time: ({ id }) => id,
  view: ({ views }) => views,
  enroll: ({ enrolled }) => enrolled.size,
}

export default answers({
  'POST /agapi/event/get_cate_list': open(() => eventCategories),
  'POST /agapi/event/get_event_list': open((call) => {
    const { cate_id, price, order_type, search, type } = call.data
    // A two-digit category belongs to the group of its first digit: `cate_id` 3 matches categories
    // 3 and 30 to 39, while 31 matches only 31. An empty or zero filter lets everything through. A
    // `price` other than 'pay' selects the free events.
    const wanted = events(call.world).filter(
      (event) =>
        !event.isCancelled &&
        (!asNumber(cate_id) ||
          event.category === Number(cate_id) ||
          Math.floor(event.category / 10) === Number(cate_id)) &&
        (!price || event.price > 0 === (price === 'pay')) &&
        (!type || type === '-1' || (event.area ? 1 : 0) === Number(type)) &&
        event.title.includes(asText(search)),
    )
    // An unknown `order_type` falls back to 1 for events still to end and 0 for the rest.
    const order = orders[asText(order_type)] ?? (({ end }: Event) => Number(end > call.now))
    // The sort is stable, so events with equal keys keep the order they have in the world. It has
    // to come before paging, or only the rows within a page would be ordered.
    return listed(
      call,
      wanted.toSorted((one, other) => order(other) - order(one)),
    )
  }),
  'POST /agapi/event/get_event': open((call) => {
    const event = eventOf(call)
    // Raised before the record is built, so the answer already counts this visit.
    event.views++
    return record(event, call)
  }),
  'POST /agapi/event/check_event': open((call) =>
    eventOf(call).isCancelled ? refuse(400, '该活动已取消') : { info: '' },
  ),
  'POST /agapi/event/collect'(call) {
    const { collected } = eventOf(call)
    const { userId } = call.rider
    // `delete` returns true if the rider was in the set, so `is` is true only for someone who had
    // not collected the event and now gets added.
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
  'POST /agapi/event/is_my_check': ({ world, rider }) => ({
    is_show: Number(events(world).some(({ organiser }) => organiser.uid === rider.userId)),
  }),
})

export const examples: Examples = {
  'packageC/activity/index': [{}, { name: 'categories', taps: ['activities.allCategories'] }],
  'packageC/activity/wonderfuls': {
    query: ({ world }) => ({ fid: boards(world).find(({ name }) => name === '摩旅')?.id ?? 0 }),
  },
  'packageC/activity/detail': { query: { id: 32 } },
  'packageC/activity/my_activity': [{}, { name: 'organised', taps: ['activities.tab.my_event'] }],
}
