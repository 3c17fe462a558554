/*
 * Computes the site's rankings from the current state of the world on each request; no ranking is
 * stored. Each list gathers its rows, has `rank` sort them by one figure, and is then paged, cut
 * short or returned whole by its route. `previews` builds the overview cards from the same
 * functions, so a card shows the top of the full list. The routes are wrapped in `open` and take a
 * plain `Call`, so the functions here can't count on a rider.
 */
import dayjs from 'dayjs'
import { asNumber } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, type Situations } from '../frame'
import { rowsOfPage } from '../paging'
import { ledger, toUnits } from '../world/community/ledger'
import { type Member, members, userRecord } from '../world/community/members'
import type { Post } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { topicRecord, viewOf } from '../world/community/records'
import { visiblePosts } from '../world/community/rights'
import { searches } from '../world/community/searches'
import { signInsOf } from '../world/community/signIns'
import { topics } from '../world/community/topics'
import { DAY } from '../world/time'
import type { World } from '../world/world'

/**
 * A request's `type` is a position in this list counted from 1, so 2 asks for videos. The first
 * four cards in `previews` follow the same order.
 */
const kinds: Post['kind'][] = ['article', 'video', 'short', 'news']
/** The length of each ranking period in days; the last one means all time. */
const periods = [1, 7, 30, Infinity]

/** Sorts by `measure`, the highest first. A situation can limit the number of rows. */
function rank<Row>({ world }: Call, rows: Row[], measure: (row: Row) => number): Row[] {
  // The `map` makes a new array, so sorting leaves the caller's rows in their order, and each row
  // is measured just once. Rows with equal values keep the order they came in.
  return rows
    .map((row) => ({ row, value: measure(row) }))
    .sort((one, other) => other.value - one.value)
    .slice(0, asNumber(world.setting('rankingLength', rows.length)))
    .map(({ row }) => row)
}

function byComments(call: Call, type: unknown, period: unknown): Post[] {
  // `period` counts from 1: 2 picks 7 days, so posts must be newer than `now` minus seven days.
  // For 4, and for a missing or unknown number, the length is infinite and `since` becomes minus
  // infinity, which lets every post through.
  const since = call.now - (periods[Number(period) - 1] ?? Infinity) * DAY
  // A missing or unknown `type` finds no kind to compare with, so the ranking comes out empty
  // instead of mixing kinds.
  const found = visiblePosts(viewOf(call)).filter(
    ({ kind, time }) => kind === kinds[Number(type) - 1] && time > since,
  )
  return rank(
    call,
    found,
    ({ comments }) => comments.flatMap((comment) => [comment, ...comment.replies]).length,
  )
}

const byViews = (call: Call) =>
  rank(call, topics(call.world), ({ views }) => views).map((topic) => topicRecord(topic, viewOf(call)))

const bySearches = (call: Call) => rank(call, searches(call.world), ({ count }) => count)

/** Every member, with the figures that a ranking needs. */
function entries<Figures>(call: Call, figuresOf: (member: Member) => Figures) {
  return members(call.world).all.map((member) => {
    const user = userRecord(member, call.origin)
    // The record is there twice, spread into the row and whole under `user`, so it can be read
    // either way. The figures come last and win over a field of the same name.
    return { ...user, user, ...figuresOf(member) }
  })
}

function byFans(call: Call, type: unknown) {
  const everybody = members(call.world)
  const rows = entries(call, (member) => ({
    fans: everybody.fansOf(member).length,
    new_fans: everybody.newFansOf(member).length,
  }))
  // Only `week` ranks by new fans; anything else, such as the `all` from `previews`, ranks by the
  // total.
  return rank(call, rows, ({ fans, new_fans }) => (type === 'week' ? new_fans : fans))
}

function byScore(call: Call) {
  const rows = entries(call, ({ uid }) => ({
    score: toUnits(ledger(call.world).of(uid).balance('score')),
    score_name: '积分',
  }))
  return rank(call, rows, ({ score }) => score)
}

/** Today's ranking goes by who came first. */
function bySignIns(call: Call, type: unknown) {
  // `lead` turns "earlier is better" into "more is better" for `rank`. At 10:00, a sign-in at
  // 08:00 gives 26 hours and one at 09:30 gives 24.5. The added day keeps it above zero even for a
  // sign-in this very moment, so zero can stand for not signed in today.
  const rows = entries(call, (member) => {
    const { today, streak, days } = signInsOf(call.world, member)
    return {
      today: today ? dayjs(today).format('HH:mm') : '',
      continuous: streak,
      accumulate: days.length,
      lead: today ? call.now + DAY - today : 0,
    }
  })
  const field = type === 'continuous' || type === 'accumulate' ? type : 'lead'
  // Rows at zero are left out, so members without a sign-in that counts don't fill the end of the
  // list.
  return rank(
    call,
    rows.filter((row) => row[field] > 0),
    (row) => row[field],
  )
}

function previews(call: Call): [title: string, rows: unknown[]][] {
  // `periods.length` is 4, the number that a request would send for all time.
  const threads = (type: number) =>
    byComments(call, type, periods.length)
      .slice(0, 3)
      .map((post) => ({ thread: postRecord(post, viewOf(call)) }))
  // A card's place here, counted from 1, becomes its id, so moving an entry changes ids and breaks
  // the match with `order`.
  return [
    ['热议帖子', threads(1)],
    ['热议视频', threads(2)],
    ['热议动态', threads(3)],
    ['热议资讯', threads(4)],
    [
      '话题榜',
      byViews(call)
        .slice(0, 5)
        .map((topic) => ({ topic })),
    ],
    ['人气榜', byFans(call, 'all').slice(0, 5)],
    [
      '热搜榜',
      bySearches(call)
        .slice(0, 10)
        .map(({ keyword }) => keyword),
    ],
    ['积分榜', byScore(call).slice(0, 5)],
    ['签到榜', []],
  ]
}

/** The rankings' ids in the order of their cards. */
const order = [1, 2, 3, 4, 6, 5, 9, 7, 8]

/**
 * `sort` is the place of a card's id in `order`: the topics have id 5 and sort 5, the fans have id
 * 6 and sort 4, so the fans come first.
 */
export default answers({
  'GET /commonapi/rank/RankList': open((call) =>
    previews(call).map(([title_one, rank_list], place) => ({
      id: place + 1,
      sort: order.indexOf(place + 1),
      title_one,
      title_two: place < kinds.length ? '热评榜' : '',
      rank_list,
    })),
  ),
  'POST /commonapi/rank/ThreadRankList': open((call) =>
    rowsOfPage(byComments(call, call.data.type, call.data.time_type), call.data).map((post) =>
      postRecord(post, viewOf(call)),
    ),
  ),
  'GET /commonapi/rank/TopicRankList': open((call) => rowsOfPage(byViews(call), call.data)),
  'POST /commonapi/rank/SearchRankList': open((call) => rowsOfPage(bySearches(call), call.data)),
  'POST /commonapi/rank/UserRankList': open((call) => ({
    list: rowsOfPage(byFans(call, call.data.type), call.data),
  })),
  'GET /commonapi/rank/ScoreRankList': open((call) => byScore(call).slice(0, 10)),
  'POST /commonapi/rank/SignRankList': open((call) => bySignIns(call, call.data.type)),
})

/** Adds further rounds of the site's topics, each with fewer views than the last. */
function haveFortyTopics(world: World): void {
  const all = topics(world)
  // Rounds two and three get ids 2000 and 3000 above the originals and a half or a third of their
  // views. Each copy needs its own `followers`, because the spread would otherwise share one set
  // between the copy and its original.
  const sequels = [2, 3].flatMap((round) =>
    all.map((topic) => ({
      ...topic,
      id: topic.id + round * 1000,
      title: `${topic.title}第${round}季`,
      views: Math.floor(topic.views / round),
      followers: new Set<string>(),
    })),
  )
  all.push(...sequels.slice(0, 40 - all.length))
}

/**
 * The first two work through the setting that `rank` reads, so they shorten every ranking at once,
 * including those on the cards.
 */
export const situations: Situations = {
  'rankings empty': (world) => void (world.settings.rankingLength = 0),
  'rankings of two': (world) => void (world.settings.rankingLength = 2),
  'forty topics': haveFortyTopics,
}

const empty = { name: 'empty', situations: ['rankings empty'] }

export const examples: Examples = {
  'packageA/ranking/index': [{}, empty],
  'packageA/ranking/forum': { query: { type: 2 } },
  'packageA/ranking/popular': [{}, { name: 'of two', situations: ['rankings of two'] }, empty],
}
