/*
 * Reads live rooms, their recordings and their posters from the back-end. Both room lists pass
 * through the same `room` reader, and a room's `roomid` is what the recording and poster requests
 * take.
 */
import { asRecords } from '@/kit/data'
import { number, record, records, text } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'

/**
 * `start_time` has to be multiplied by 1000 before it goes into a `Date`, which counts
 * milliseconds.
 */
const room = record({
  roomid: text,
  name: text,
  anchor_name: text,
  share_img: text,
  /** Unix seconds. */
  start_time: number,
  /** 101 live, 102 to come, 103 over. */
  live_status: number,
  goods: records({ name: text, cover_img: text, price: text, url: text }),
})
export type LiveRoom = ReturnType<typeof room>

/**
 * The rooms sit under `room_info` inside the data, so they are unwrapped by hand instead of with
 * `rowsOf`.
 */
export const getLiveInfo = () =>
  http.post('/agapi/weixin/get_live_info').then(dataOf(({ room_info }) => asRecords(room_info).map(room)))

/** @public */
export const getLiveList = ({ page, row }: PageQuery) =>
  http.post('/agapi/weixin/getLiveList', { page, row }).then(rowsOf(room))

/** The recordings of a room. */
export const getLiveReplayList = ({ roomid }: { roomid: Id }) =>
  http
    .post('/agapi/weixin/getLiveReplayList', { roomid })
    .then(rowsOf(record({ media_url: text, create_time: text, expire_time: text })))

/** The poster of a room. */
export const getLiveShare = ({ roomid }: { roomid: Id }) =>
  http.post('/agapi/weixin/getLiveShare', { roomid }).then(dataOf(record({ image: text, title: text })))
