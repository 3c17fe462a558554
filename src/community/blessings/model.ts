import dayjs from 'dayjs'
import { isChinese, t } from '@/kit/text'
import type { BlessInfo } from '@/community/api/blessings'

export type Occasion = 'birthday' | 'anniversary' | 'festival'

/** By the query's `type`, which the two pages number differently. */
export const COLLECTED: Partial<Record<number, Occasion>> = { 4: 'birthday', 5: 'anniversary' }
export const RECEIVED: Partial<Record<number, Occasion>> = { 1: 'birthday', 2: 'anniversary', 3: 'festival' }

/** Writing closes at the local midnight that ends the occasion's day. */
export const isWritingOpen = (day: string, now: number): boolean =>
  day !== '' && !dayjs(now).isAfter(day, 'day')

/** The person's name, with their date and what it marks. */
export function headlineOf({ user }: BlessInfo, occasion?: Occasion): string {
  if (!occasion || occasion === 'festival') return user.nickname
  const date = occasion === 'birthday' ? user.birth : user.joined
  return t(`bless.${occasion}`, { name: user.nickname, date: isChinese.value ? date : monthAndDay(date) })
}

/** "2024-08-03" or "08-03" → "Aug 3"; any other text stays. */
function monthAndDay(date: string): string {
  const [, month, day] = /(\d\d?)-(\d\d?)$/.exec(date) ?? []
  return month ? dayjs(new Date(2000, Number(month) - 1, Number(day))).format('MMM D') : date
}

/** Deals the cards into two rows in turn. A lone card in the top row is doubled, so that the row can move. */
export function roll<Card>(cards: Card[]): [topList: Card[], bottomList: Card[]] {
  const top = cards.filter((_, index) => index % 2 === 0)
  return [top.length === 1 ? [...top, ...top] : top, cards.filter((_, index) => index % 2 === 1)]
}
