/*
 * Presents a fixed set of live rooms with their goods, replays and sharing data. Rooms are rebuilt
 * on each call from `plans`, with times relative to now, so they never go out of date.
 */
import { answers, type Call, open, refuse } from '../frame'
import { goods } from '../world/community/goods'
import { goodsRecord } from '../world/community/records'
import { DAY, HOUR } from '../world/time'

/**
 * Negative hours lie in the past: -0.5 is a broadcast that began half an hour ago.
 */
const plans: [name: string, anchor: string, hoursAhead: number, state: number][] = [
  ['老周修车铺：链条这样洗才干净', '老周修车铺', -0.5, 101],
  ['周末去哪儿？三条新路线', '山野骑士', 26, 102],
  ['新头盔开箱，边戴边聊', '阿橘不加班', -50, 103],
]

/**
 * Start times are in seconds, not milliseconds. Each room takes the next three goods: the second
 * room gets indexes 3 to 5.
 */
const rooms = ({ now, origin }: Call) =>
  plans.map(([name, anchor_name, hoursAhead, live_status], place) => ({
    roomid: place + 1,
    name,
    anchor_name,
    live_status,
    share_img: `${origin}/sandbox/pictures/scene-garage-${place + 30}.svg`,
    start_time: Math.floor((now + hoursAhead * HOUR) / 1000),
    goods: goods.slice(place * 3, place * 3 + 3).map((entry) => {
      const { name: label, image, price } = goodsRecord(entry, origin)
      return { name: label, cover_img: image, price, url: `/packageB/product/product?id=${entry.id}` }
    }),
  }))

const roomOf = (call: Call) =>
  rooms(call).find(({ roomid }) => roomid === Number(call.data.roomid)) ?? refuse(400, '直播间不存在')

export default answers({
  'POST /agapi/weixin/get_live_info': open((call) => ({ room_info: rooms(call) })),
  'POST /agapi/weixin/getLiveList': open((call) => (Number(call.data.page) > 1 ? [] : rooms(call))),
  'POST /agapi/weixin/getLiveReplayList': open((call) => {
    const { live_status, start_time } = roomOf(call)
    // Only a room in state 103 has a replay; the others get an empty list.
    if (live_status !== 103) return []
    // The division turns milliseconds into seconds to match `start_time`: 30 days are 2,592,000.
    const expire_time = start_time + (30 * DAY) / 1000
    return [{ media_url: `${call.origin}/sandbox/videos/ride-1.webm`, create_time: start_time, expire_time }]
  }),
  'POST /agapi/weixin/getLiveShare': open((call) => {
    const { name, share_img } = roomOf(call)
    return { title: name, image: share_img }
  }),
})
