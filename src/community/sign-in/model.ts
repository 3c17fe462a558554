import type { DataRecord } from '@/kit/data'
import { flag, number, type RecordOf, records } from '@/kit/fields'
import type { PointKind, Reward } from '@/community/api/signIn'
import { siteWord } from '@/community/core/siteWords'

const MAX_REWARD_LINES = 4

/** A tile of the week's strip; `day` is 1 for Monday. */
const dayFields = { issign: flag, day: number }
export type SignDay = RecordOf<typeof dayFields>
export const readSignDays = records(dayFields)

/** The names are read anew from the cache, since the language may have changed. */
const balanceFields = { name: siteWord, number }
export type Balance = RecordOf<typeof balanceFields>
export const readBalances = records(balanceFields)

export interface Week {
  signnum: SignDay[]
  /** The days signed in a row. */
  signday: number
}

/** Each kind names the field of the member's record that holds its balance. */
export const balancesOf = (kinds: PointKind[], user: DataRecord): Balance[] =>
  kinds.filter(({ status }) => status).map((kind) => ({ name: kind.name, number: number(user[kind.flag]) }))

export const rewardLines = (rewards: Reward[]): Reward[] =>
  rewards.filter(({ one }) => one !== 0).slice(0, MAX_REWARD_LINES)

/** From 0 to 100; without a goal the bar stays empty. */
export const percentOf = (count: number, goal: number): number =>
  goal > 0 ? Math.min(100, Math.floor((count * 100) / goal)) : 0
