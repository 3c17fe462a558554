import { asText, type DataRecord, isRecord } from '@/kit/data'
import { flag, given, number, record, type RecordOf, records, text } from '@/kit/fields'
import { serviceClock } from '@/kit/serviceTime'
import { dataOf, http, infoOf, pageOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'

// Signing in every day, tasks, and the points and levels that they bring.

/** This week's sign-ins from Monday, and the current streak. */
export const weekSign = () =>
  http
    .get('/agapi/user/getSignList')
    .then(dataOf(record({ sign_list: records({ sign: given }), sign_count: number })))

const rewards = records({ name: siteWord, one: number })
export type Reward = ReturnType<typeof rewards>[number]

/** Signs the member in for today and returns the rewards, if the site names any. Rejects with "今日已签到" the second time. */
export const signnow = () =>
  http
    .change('/agapi/user/signNow', undefined, { once: { day: serviceClock().toDateString() } })
    .then(dataOf(({ jifen }) => (jifen ? rewards(jifen) : undefined)))

/**
 * The days of this month on which the member has signed in.
 * @public
 */
export const signDay = () => http.get('/agapi/user/signDay').then(rowsOf(({ day }) => asText(day)))

const pointKind = record({
  name: siteWord,
  /** The member's field that holds the balance. */
  flag: text,
  status: flag,
})
export type PointKind = ReturnType<typeof pointKind>

export const jftype = () => http.get('/agapi/user/getScoreType').then(rowsOf(pointKind))

/**
 * The community's custom kinds of points.
 * @public
 */
export const zdyflagok = () => http.get('/agapi/user/getCustomScoreType').then(rowsOf(pointKind))

export const gradeFields = {
  grade: number,
  icon: text,
  image: text,
  /** The experience still needed for the next level, and the total that it needs. */
  diff: number,
  next: number,
}
export type UserGrade = RecordOf<typeof gradeFields>

/** Undefined for a member without a level. */
export const userGrade = () =>
  http
    .get('/agapi/user/userGrade')
    .then(dataOf(({ usergrade }) => (isRecord(usergrade) ? record(gradeFields)(usergrade) : undefined)))

const readTask = (task: DataRecord) => {
  const jifenflag = asText(task.jifenflag)
  return {
    ...record({ name: siteWord, explain: siteWord, icon: text, require: number, url: text })(task),
    jifenflag,
    /** The task's `jifenflag` names the field that holds its count. */
    done: number(task[jifenflag]),
  }
}
export type TaskRecord = ReturnType<typeof readTask>

/** `type`: 1 daily, 2 weekly, 3 for newcomers, 4 for the advanced. */
export const renWu = (type: number) => http.post('/agapi/user/getTaskList', { type }).then(rowsOf(readTask))

/** @public */
export const getRenWuNav = () =>
  http.get('/agapi/user/getTaskNav').then(rowsOf(record({ id: number, name: siteWord })))

/**
 * The reward for an advert that was watched to its end.
 * @public
 */
export const addRewardAdJifen = (ad_unit_id: string) =>
  http.change('/agapi/user/addRewardAdScore', { ad_unit_id }, 'once').then(infoOf)

const entry = record({ id: text, explain: siteWord, num: text, create_time: text })

export const getMyScoreLog = ({ type, page, flag: kind }: { type?: Id; page: number; flag: string }) =>
  http.get('/commonapi/index/myScoreLog', { type, page, flag: kind }).then(pageOf(entry))

/** The types by which `getMyScoreLog` can filter. */
export const getScoreLogTypes = () =>
  http.get('/commonapi/index/myScoreLogType').then(rowsOf(record({ type: text, name: siteWord })))

const balance = ({ name, flag: kind, value }: DataRecord) => ({
  name: siteWord(name),
  /** "" where only `jftype` tells it. */
  flag: text(kind),
  num: number(value),
})
export type PointBalance = ReturnType<typeof balance>

/** The balances of all kinds of points. */
export const getMyScore = () => http.get('/commonapi/index/myScore').then(rowsOf(balance))
