import dayjs from 'dayjs'
import { asText } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { isPointKind, ledger, POINT_KINDS, toCents, toUnits } from '../world/community/ledger'
import { members } from '../world/community/members'
import { posts } from '../world/community/posts'
import { DAY, timeText } from '../world/time'
import { part } from '../world/world'

/** The days, as "2025-06-01", on which each rider has signed in. */
const signed = part(() => new Map<string, Set<string>>())

const dayOf = (time: number): string => dayjs(time).format('YYYY-MM-DD')

function daysOf({ world }: Pick<Call, 'world'>, uid: string): Set<string> {
  const known = signed(world).get(uid)
  if (known) return known
  const random = world.random(`signed ${uid}`)
  const streak = random.whole(0, 12)
  const days = new Set(Array.from({ length: streak }, (_, ago) => dayOf(world.now - (ago + 1) * DAY)))
  signed(world).set(uid, days)
  return days
}

/** How many days in a row a member has signed in, up to today or yesterday. */
export function streakOf(call: Pick<Call, 'world' | 'now'>, uid: string): number {
  const days = daysOf(call, uid)
  let streak = days.has(dayOf(call.now)) ? 1 : 0
  for (let ago = 1; days.has(dayOf(call.now - ago * DAY)); ago++) streak++
  return streak
}

const SIGN_IN_POINTS = 5

const tasks: Record<string, [name: string, explain: string, require: number, url: string, icon: string][]> = {
  1: [
    ['发一条动态', '说说今天的路', 1, '/packageB/publish/publish-select', 'memo'],
    ['评论三次', '和车友聊聊', 3, '/pages/index/index', 'speech-balloon'],
    ['点赞五次', '给好内容一点回应', 5, '/pages/index/index', 'thumbs-up'],
  ],
  2: [['参加一次活动', '线下见面更亲切', 1, '/packageC/activity/index', 'party-popper']],
  3: [
    ['完善资料', '头像、昵称和签名', 1, '/packageA/ucard/ucard-edit', 'clipboard'],
    ['加入一个版块', '找到同好', 1, '/pages/forum-page/classify-first', 'handshake'],
  ],
  4: [['帖子被加精一次', '写一篇值得收藏的攻略', 1, '/packageB/publish/publish-select', 'trophy']],
}

function done(call: RiderCall, name: string): number {
  const { uid } = members(call.world).of(call.rider)
  const own = posts(call.world).all.filter(({ author }) => author.uid === uid)
  if (name.startsWith('发一条')) return own.filter(({ time }) => dayOf(time) === dayOf(call.now)).length
  if (name.startsWith('帖子')) return own.filter(({ marks }) => marks.essence).length
  return name.startsWith('完善') || name.startsWith('加入') ? 1 : 0
}

export default answers({
  'GET /agapi/user/getSignList'(call) {
    const days = daysOf(call, call.rider.userId)
    const monday = dayjs(call.now).subtract((dayjs(call.now).day() + 6) % 7, 'day')
    const week = Array.from({ length: 7 }, (_, place) => monday.add(place, 'day').format('YYYY-MM-DD'))
    return {
      sign_list: week.map((day) => ({ sign: days.has(day) ? 1 : 0 })),
      sign_count: streakOf(call, call.rider.userId),
    }
  },
  'POST /agapi/user/signNow'(call) {
    const days = daysOf(call, call.rider.userId)
    if (days.has(dayOf(call.now))) return refuse(400, '今日已签到')
    days.add(dayOf(call.now))
    members(call.world).of(call.rider).exp += SIGN_IN_POINTS
    ledger(call.world)
      .of(call.rider.userId)
      .credit('score', toCents(SIGN_IN_POINTS), { type: 'income', info: '每日签到' })
    return {
      jifen: [{ name: '积分', one: SIGN_IN_POINTS }],
      scores: [
        { flag: 'score', num: SIGN_IN_POINTS },
        { flag: 'exp', num: SIGN_IN_POINTS },
      ],
    }
  },
  'GET /agapi/user/signDay'(call) {
    const month = dayOf(call.now).slice(0, 7)
    return [...daysOf(call, call.rider.userId)].filter((day) => day.startsWith(month)).map((day) => ({ day }))
  },
  'GET /agapi/user/getScoreType': open(() => [
    { name: '积分', flag: 'score', status: 1 },
    { name: '经验', flag: 'exp', status: 1 },
  ]),
  'GET /agapi/user/getCustomScoreType': open(() => []),
  'GET /agapi/user/userGrade'({ world, rider, origin }) {
    const { exp } = members(world).of(rider)
    const grade = Math.min(9, 1 + Math.floor(exp / 300))
    const next = grade * 300
    const icon = `${origin}/sandbox/pictures/portrait-sports-medal.svg`
    return { usergrade: { grade, icon, image: icon, diff: grade === 9 ? 0 : next - exp, next } }
  },
  'POST /agapi/user/getTaskList': (call) =>
    (tasks[asText(call.data.type)] ?? []).map(([name, explain, require, url, icon], place) => {
      const jifenflag = `task_${place}`
      return {
        name,
        explain,
        require,
        url,
        jifenflag,
        icon: `${call.origin}/sandbox/pictures/portrait-${icon}.svg`,
        [jifenflag]: done(call, name),
      }
    }),
  'GET /agapi/user/getTaskNav': open(() =>
    ['每日任务', '每周任务', '新手任务', '进阶任务'].map((name, place) => ({ id: place + 1, name })),
  ),
  'POST /agapi/user/addRewardAdScore': () => refuse(400, '暂无奖励广告'),
  'GET /commonapi/index/myScoreLog'({ world, rider, data }) {
    const kind = data.flag || 'score'
    const bills = ledger(world)
      .of(rider.userId)
      .bills.filter(({ currency }) => currency === kind)
    const list = rowsOfPage(bills, data).map(({ id, info, cents, time }) => ({
      id,
      explain: info,
      num: `${cents > 0 ? '+' : ''}${toUnits(cents)}`,
      create_time: timeText(time),
    }))
    return { list, count: bills.length }
  },
  'GET /commonapi/index/myScore'({ world, rider }) {
    const account = ledger(world).of(rider.userId)
    const kinds = Object.keys(POINT_KINDS).filter(isPointKind)
    return {
      list: kinds.map((flag) => ({ name: POINT_KINDS[flag], flag, num: toUnits(account.balance(flag)) })),
    }
  },
})
