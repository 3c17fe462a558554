/*
 * Covers the daily sign-in with its points, the member's grade and the task lists. Most routes
 * start from the member behind the call, and the sign-in routes share that member's record through
 * `ownSignIns`: `signNow` adds to it, while `getSignList` and `signDay` read it.
 */
import { asNumber } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse, type RiderCall } from '../frame'
import { POINT_KINDS } from '../world/community/ledger'
import { level, memberOf, members } from '../world/community/members'
import { signInsOf, startOfWeek } from '../world/community/signIns'
import { earn, showTasks } from '../world/community/tasks'
import { DAY, timeText } from '../world/time'

const SIGN_IN_POINTS = 5
/** Each further day in a row brings one point more, up to this many. */
const MAX_STREAK_BONUS = 5

function badge(grade: number): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 29 16">
    <rect width="29" height="16" rx="8" fill="#ff6f2e"/>
    <text x="14.5" y="12" font-family="sans-serif" font-size="11" font-weight="700" text-anchor="middle" fill="#fff">V${grade}</text>
  </svg>`
  // Encoded because the colours contain `#`, which would otherwise end the data address.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

const ownSignIns = (call: RiderCall) => signInsOf(call.world, memberOf(call))

export default answers({
  'GET /agapi/user/getSignList'(call) {
    const signIns = ownSignIns(call)
    // Takes the middle of each of the seven days, 12 hours after the week's start for the first
    // and 156 for the last, so each time lies well inside its day.
    const noons = Array.from({ length: 7 }, (_, day) => startOfWeek(call.now) + (day + 0.5) * DAY)
    return {
      // A day that was signed has the time of it.
      sign_list: noons.map((time) => ({ sign: signIns.on(time) ? Math.floor(time / 1000) : 0 })),
      sign_count: signIns.streak,
    }
  },
  'POST /agapi/user/signNow'(call) {
    const signIns = ownSignIns(call)
    if (signIns.today) return refuse(400, '今日已签到')
    // Reads the streak before today is added, so it counts the earlier days only: a streak of 0
    // gives 5 points, 3 gives 8, and 5 or more gives 10.
    const points = SIGN_IN_POINTS + Math.min(signIns.streak, MAX_STREAK_BONUS)
    signIns.add(call.now)
    earn(call.world, memberOf(call), points, '每日签到')
    return {
      jifen: ['积分', '经验'].map((name) => ({ name, one: points })),
      scores: ['score', 'exp'].map((flag) => ({ flag, num: points })),
    }
  },
  'GET /agapi/user/signDay'(call) {
    // Keeps only the year and month, which the stored days start with, so the list covers the
    // current month.
    const month = timeText(call.now).slice(0, 7)
    return ownSignIns(call)
      .days.filter((day) => day.startsWith(month))
      .map((day) => ({ day }))
  },
  'GET /agapi/user/getScoreType': open(() =>
    Object.entries({ ...POINT_KINDS, exp: '经验' }).map(([flag, name]) => ({ name, flag, status: 1 })),
  ),
  'GET /agapi/user/getCustomScoreType': open(() => []),
  'GET /agapi/user/userGrade'(call) {
    const { exp } = memberOf(call)
    const grade = level(exp)
    // Each grade spans 300 points of experience: at grade 2 with 450, `next` is 600 and `diff` is
    // 150. Grade 9 is the top, so its `diff` is 0.
    const next = grade * 300
    const icon = badge(grade)
    return { usergrade: { grade, icon, image: icon, diff: grade === 9 ? 0 : next - exp, next } }
  },
  'POST /agapi/user/getTaskList': (call) =>
    showTasks(call.world, memberOf(call))
      .filter(({ kind }) => kind === asNumber(call.data.type))
      .map(({ flag, name, explain, require, url, icon, done }) => ({
        name,
        explain,
        require,
        url,
        icon: `${call.origin}/sandbox/pictures/portrait-${icon}.svg`,
        jifenflag: flag,
        [flag]: done,
      })),
  'GET /agapi/user/getTaskNav': open(() =>
    ['每日任务', '每周任务', '新手任务', '进阶任务'].map((name, place) => ({ id: place + 1, name })),
  ),
  'POST /agapi/user/addRewardAdScore': () => refuse(400, '暂无奖励广告'),
})

export const examples: Examples = {
  'user/sign-in/sign-in': [
    { query: { unsign: 1 } },
    {
      name: 'as a newcomer',
      query: { unsign: 1 },
      prepare: ({ world, rider }) =>
        void Object.assign(members(world).of(rider), { exp: 120, add_time: Math.floor(world.now / 1000) }),
    },
    {
      name: 'signed in',
      // Adds the sign-in directly, without going through `signNow`, so no points are earned for
      // it.
      prepare: ({ world, rider }) => signInsOf(world, members(world).of(rider)).add(world.now),
    },
  ],
}
