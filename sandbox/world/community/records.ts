/*
 * Turns the world's objects into the flat records that the back-end's answers consist of: goods,
 * columns, boards, topics and events, along with their pictures. A View carries what the builders
 * need besides the object itself, and viewOf makes it from a call. Flags go through bit, so a
 * guest without a viewer simply gets 0 for joined, liked or followed. Addresses are made absolute
 * against the view's origin. Counts and phases are worked out anew for each record, so they follow
 * the world's current state and the given time.
 */
import dayjs from 'dayjs'
import type { Call } from '../../frame'
import { DAY, HOUR, MINUTE, timeText } from '../time'
import type { World } from '../world'
import { type Board, isClosed } from './boards'
import { closesAt, type Event, mayEnrol, opensAt } from './events'
import type { Column, Goods } from './goods'
import { type Member, members, userRecord } from './members'
import { posts } from './posts'
import { sizeOf } from './scenes'
import type { Topic } from './topics'

/** What a record is built for: the viewer, for their likes; the time, for ages; the origin, for absolute addresses. */
export interface View {
  world: World
  origin: string
  now: number
  /**
   * Absent for a guest; builders must allow for that.
   */
  viewer?: Member
}

export const viewOf = ({
  world,
  origin,
  now,
  rider,
}: Pick<Call, 'world' | 'origin' | 'now' | 'rider'>): View => ({
  world,
  origin,
  now,
  viewer: rider && members(world).of(rider),
})

/**
 * Goes by truthiness, so undefined, 0 and an empty string give 0 and any object gives 1. Callers
 * pass optional values such as a price directly.
 */
export const bit = (is: unknown): 0 | 1 => (is ? 1 : 0)

/** "35分钟前", as the back-end words it. */
export function sinceText(time: number, now: number): string {
  // Parts are rounded down, so 2 days and 20 hours read as 2 days. A time slightly in the future
  // gives a negative age and falls into the first case.
  const age = now - time
  if (age < MINUTE) return '刚刚'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (age < DAY) return `${Math.floor(age / HOUR)}小时前`
  if (age < 7 * DAY) return `${Math.floor(age / DAY)}天前`
  // From a week on the date is shown, and the year is added from 300 days, before a month and day
  // could come round again.
  return dayjs(time).format(age < 300 * DAY ? 'MM-DD' : 'YYYY-MM-DD')
}

/** A drawn scene by its name, or any other file by its path. */
export const pictureAddress = (picture: string, origin: string): string =>
  new URL(picture.startsWith('scene-') ? `/sandbox/pictures/${picture}.svg` : picture, origin).href

export function pictureRecord(picture: string, origin: string) {
  // Cuts off the six characters of "scene-", so "scene-lake-70010" is looked up as "lake-70010".
  // Other files get a fixed 900 by 900, whatever their real size.
  const [width, height] = picture.startsWith('scene-') ? sizeOf(picture.slice(6)) : [900, 900]
  return { image: pictureAddress(picture, origin), width, height, format: '' }
}

export const goodsRecord = ({ picture, ...product }: Goods, origin: string) => {
  const image = `${origin}/sandbox/pictures/goods-${picture}.svg`
  // The product is spread first, so the fixed stock of 86 replaces one that it may bring along.
  // The bare picture name is taken out beforehand and doesn't reach the record.
  return { ...product, image, image_150: image, name: product.store_name, stock: 86, is_free: 0 }
}

export const columnRecord = ({ picture, ...column }: Column, origin: string) => {
  const image = pictureAddress(picture, origin)
  return {
    ...column,
    image,
    image_150: image,
    name: column.store_name,
    free_show: column.is_free,
    author: { nickname: '岚峰骑行学院' },
    author_id: 9,
    category_id: 3,
  }
}

export function logosOf({ picture }: Board, origin: string) {
  const logo = new URL(picture, origin).href
  // The same picture serves all sizes; the keys exist so that a client finds whichever one it asks
  // for.
  const sizes = ['35', '46', '68', '98', '130'].map((size) => [`logo_src_pc_${size}`, logo])
  return { logo, logo_src: logo, pc_logo_src: logo, ...Object.fromEntries(sizes) }
}

export const boardRecord = (board: Board, { world, origin, viewer }: View) => {
  // An empty background counts as none here, and the board's picture takes its place.
  const background = new URL(board.circle?.background || board.picture, origin).href
  const joined = bit(viewer && board.members.has(viewer.uid))
  const own = posts(world).all.filter((post) => post.board === board)
  const { others = 0 } = board
  // Followers that exist only as a number are added to the real members. With 600 of them, the
  // post count below grows by 200 on an open board and by 10 on a closed one.
  const followers = board.members.size + others
  // Fewer write on a board that isn't open to all.
  const older = Math.round(others / (isClosed(board) ? 60 : 3))
  // The hot flag looks at real members alone, with a lower bar for circles: more than 2 instead of
  // more than 24. A pay_forum_type of 1 needs a price with a number of days; boards without a
  // price get 2 as well.
  return {
    id: board.id,
    name: board.name,
    title: board.title,
    summary: board.circle?.summary ?? `${board.title}。`,
    content: board.rules,
    type: '1,2,6,11,12',
    attribute: board.isRestricted ? 2 : 1,
    independent_forum: '0',
    is_anonymous: 1,
    pay_forum_open: bit(board.price),
    pay_forum_type: board.price?.days ? 1 : 2,
    date_subscribed: board.price?.days ? `${board.price.days}天` : '',
    is_hot: bit(board.members.size > (board.circle ? 2 : 24)),
    is_official: board.circle ? 2 : 1,
    is_member: joined,
    is_follow: joined,
    post_count: own.length + older,
    follow_count: followers,
    member_count: followers,
    background,
    background_pc_1184_300: background,
    ...logosOf(board, origin),
  }
}

/**
 * The follower count adds five per id to the real followers: topic 4 with 3 followers shows 23.
 */
export const topicRecord = (topic: Topic, { world, origin, viewer }: View) => ({
  id: topic.id,
  title: topic.title,
  summary: topic.summary,
  image: new URL(topic.picture, origin).href,
  view_count: topic.views,
  post_count: posts(world).all.filter((post) => post.topic === topic).length,
  // Most followers are older than this world.
  follow_count: topic.followers.size + topic.id * 5,
  is_follow: bit(viewer && topic.followers.has(viewer.uid)),
  nickname: topic.starter.nickname,
  real_name: '',
  is_show_dep: 0,
})

export function eventRecord(event: Event, { world, origin, now, viewer }: View) {
  const everybody = members(world).all
  const closes = closesAt(event)
  // Tested from the latest moment back to the earliest, because an event that has ended is also
  // past its start and its closing time; another order would give the wrong phase. At the exact
  // closing time enrolment still counts as open, which agrees with is_end_enroll below.
  const phase =
    now > event.end
      ? '活动已结束'
      : now > event.start
        ? '活动进行中'
        : now > closes
          ? '报名已结束'
          : now < opensAt(event)
            ? '报名未开始'
            : '报名进行中'
  const times = { start: event.start, end: event.end, opens: opensAt(event), closes }
  // The deadline counts whole days left, so 36 hours give 1 and a passed deadline gives 0.
  // Enrolled people appear in the order of the member list, not of enrolling. A guest gets
  // is_power 1; for members mayEnrol decides.
  return {
    id: event.id,
    title: event.title,
    cover: pictureAddress(event.picture, origin),
    type: event.area ? 1 : 0,
    summary: event.text,
    content: `<p>${event.text}</p>`,
    create_time: timeText(times.opens),
    start_time: timeText(times.start).slice(0, 16),
    end_time: timeText(times.end).slice(0, 16),
    enroll_start_time: timeText(times.opens).slice(0, 16),
    enroll_end_time: timeText(closes).slice(0, 16),
    enroll_start_time_show: dayjs(times.opens).format('M月D日 HH:mm'),
    enroll_end_time_show: dayjs(closes).format('M月D日 HH:mm'),
    is_start_enroll: bit(now >= times.opens),
    is_end_enroll: bit(now > closes),
    enroll_deadline: Math.max(0, Math.floor((closes - now) / DAY)),
    enroll_count: event.places,
    enroll_reality_count: event.enrolled.size,
    enroll_condition: [
      ...(event.places ? [`${event.places} 人`] : []),
      event.isForCertified ? '认证车友' : '社区成员',
    ],
    enroll_people: everybody
      .filter(({ uid }) => event.enrolled.has(uid))
      .map(({ uid, nickname, avatar }) => ({ uid, nickname, avatar: new URL(avatar, origin).href })),
    is_enroll: bit(viewer && event.enrolled.has(viewer.uid)),
    is_power: bit(!viewer || mayEnrol(event, viewer)),
    price_type: bit(event.price),
    price_project: {
      item: [
        {
          is_cash: bit(event.price),
          is_jifen: bit(event.points),
          jifen_num: event.points ?? 0,
          jifen_name: '积分',
          cash_type: event.isInTokens ? 2 : 1,
          amount: event.price.toFixed(2),
          member_price: '',
        },
      ],
    },
    price: event.price,
    score_type: event.isInTokens ? '岚币' : '元',
    address: event.area,
    detailed_address: event.address,
    uid: event.organiser.uid,
    user: userRecord(event.organiser, origin, viewer),
    is_collect: bit(viewer && event.collected.has(viewer.uid)),
    collect: event.collected.size,
    is_support: bit(viewer && event.liked.has(viewer.uid)),
    support: event.liked.size,
    reply: 0,
    view: event.views,
    check_count: [...event.enrolled.values()].filter(({ check }) => check).length,
    status_value: phase,
    is_recommend: bit(event.id < 34),
    is_new: bit(now - times.opens < 10 * DAY),
    is_follow: bit(viewer?.follows.has(event.organiser.uid)),
    cate_id: event.category,
  }
}
