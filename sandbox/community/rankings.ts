import { asText } from '@/kit/data'
import { answers, type Call, open } from '../frame'
import { rowsOfPage } from '../paging'
import { type Member, members, userRecord } from '../world/community/members'
import type { Post } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { topicRecord, viewOf } from '../world/community/records'
import { topics } from '../world/community/topics'
import { DAY } from '../world/time'
import { hotSearches } from './home'
import { streakOf } from './signIn'

const kinds: Post['kind'][] = ['article', 'video', 'short', 'news']
/** The length of each ranking period in days; the last one means all time. */
const periods = [1, 7, 30, Infinity]

/** The most discussed posts first. */
function hottest(call: Call, type: unknown, period: unknown): Post[] {
  const since = call.now - (periods[Number(period) - 1] ?? Infinity) * DAY
  const kind = kinds[Number(type) - 1]
  return posts(call.world)
    .all.filter((post) => post.kind === kind && post.time > since)
    .sort((one, other) => other.comments.length - one.comments.length)
}

function ranked(call: Call, member: Member, score: number, score_name: string) {
  const user = userRecord(member, call.origin, viewOf(call).viewer)
  const fans = members(call.world).fansOf(member).length
  return { ...user, user, score, score_name, fans, new_fans: fans % 4, last_fans: fans - (fans % 4) }
}

function rankedBy(call: Call, measure: (member: Member) => number, unit: string) {
  return members(call.world)
    .all.map((member) => ranked(call, member, measure(member), unit))
    .sort((one, other) => other.score - one.score)
}

const byFans = (call: Call) => rankedBy(call, (member) => members(call.world).fansOf(member).length, '粉丝')
const byScore = (call: Call) => rankedBy(call, ({ exp }) => exp, '积分')

const titles = [
  '热议帖子',
  '热议视频',
  '热议动态',
  '热议资讯',
  '热门话题',
  '人气榜',
  '热搜榜',
  '积分榜',
  '签到榜',
]

export default answers({
  'GET /commonapi/rank/RankList': open((call) => {
    const rows = [
      ...kinds.map((_, place) =>
        hottest(call, place + 1, 4)
          .slice(0, 3)
          .map((post) => ({ thread: postRecord(post, viewOf(call)) })),
      ),
      [...topics(call.world)]
        .sort((one, other) => other.views - one.views)
        .slice(0, 3)
        .map((topic) => ({ topic: topicRecord(topic, viewOf(call)) })),
      byFans(call).slice(0, 3),
      hotSearches,
      byScore(call).slice(0, 3),
      [],
    ]
    return titles.map((title_one, place) => ({
      id: place + 1,
      sort: place,
      title_one,
      title_two: place < 4 ? '热议榜' : '',
      rank_list: rows[place],
    }))
  }),
  'POST /commonapi/rank/ThreadRankList': open((call) =>
    rowsOfPage(hottest(call, call.data.type, call.data.time_type), call.data).map((post) => ({
      ...postRecord(post, viewOf(call)),
      user_nickname: post.author.nickname,
    })),
  ),
  'POST /commonapi/rank/UserRankList': open((call) => {
    const list = byFans(call)
    return {
      list: rowsOfPage(list, call.data),
      rank: list.find(({ uid }) => uid === call.rider?.userId) ?? [],
    }
  }),
  'GET /commonapi/rank/ScoreRankList': open((call) => byScore(call).slice(0, 10)),
  'POST /commonapi/rank/SignRankList': open((call) => {
    const type = asText(call.data.type)
    return rankedBy(call, (member) => streakOf(call, member.uid), '天')
      .filter(({ score }) => score > 0)
      .map((row) => ({ ...row, today: '07:12', continuous: row.score, accumulate: row.score * 6 }))
      .slice(0, type === 'today' ? 10 : 20)
  }),
})
