import { refuse } from '../../../frame'
import { DAY } from '../../time'
import { part, type World } from '../../world'
import { type Column, columns } from '../goods'
import { toCents } from '../ledger'
import type { PricePlan } from '../mall/prices'
import { lessons } from '../stock/lessons'

export interface Issue {
  id: number
  column: Column
  /** Its number in the column, from 1. */
  phase: number
  type: number
  name: string
  paragraphs: string[]
  isTrial: boolean
  time: number
  views: number
}

export const columnOf = (id: unknown): Column =>
  columns.find((column) => column.id === Number(id)) ?? refuse(400, '课程不存在或已下架')

export const summaryOf = ({ id }: Column): string => lessons[id]?.[0] ?? ''

/** The first issue of a paid column is on trial. */
export const issues = part(({ now }): Issue[] =>
  columns.flatMap((column) => {
    const [, ...own] = lessons[column.id] ?? ['']
    return own.map(([type, name, ...paragraphs], place) => ({
      id: column.id * 100 + place + 1,
      column,
      phase: place + 1,
      type,
      name,
      paragraphs,
      isTrial: !column.type && !column.is_free && !place,
      time: now - (own.length - place) * 7 * DAY,
      views: Math.round((column.sales * 3) / (place + 1)),
    }))
  }),
)

export const issuesOf = (world: World, column: Column): Issue[] =>
  issues(world).filter((issue) => issue.column === column)

const POINTS_PLAN = { points: 200, offCents: 1000 }

/** Columns with a member price can also be paid partly with points, but only on top of money. */
export function plansOf(world: World, { price, member_price, is_member_discount }: Column): PricePlan[] {
  const [cents, memberCents] = [toCents(price), toCents(member_price)]
  const { points, offCents } = POINTS_PLAN
  const withPoints = { cents: cents - offCents, memberCents: memberCents - offCents, points }
  return [
    { cents, memberCents, points: 0 },
    ...(is_member_discount && cashType(world) === 1 ? [withPoints] : []),
  ]
}

/** A point for every two yuan. */
export const pointsGiven = ({ price }: Column): number => Math.floor(Number(price) / 2)

export const commissionCents = ({ price }: Column): number => Math.round(toCents(price) / 10)

/** 1 is money, 2 tokens. */
export const cashType = (world: World): number => Number(world.setting('columnCashType', 1))
