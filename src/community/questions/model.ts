import { decimalOf } from '@/kit/views/field'

/** Bounties and fees name a type of points by its id, and these two by fixed ones. */
export const TOKEN = '10000'
export const FREE = '20000'

export type PayKind = 'points' | 'token' | 'free'

export interface Bounty {
  id: string
  amount: number
}

const toCents = (amount: number): number => Math.round(amount * 100)

/** What is left of a typed amount: whole points, or tokens with up to two decimals. */
export function cleanAmount(typed: string, kind: PayKind): string {
  const decimal = decimalOf(typed)
  if (kind !== 'token') return (decimal.split('.')[0] ?? '').replace(/\D/g, '')
  return /^\d*(\.\d{0,2})?/.exec(decimal.replace(/[^\d.]/g, ''))?.[0] ?? ''
}

/** A bounty is at least 1, and at most the balance. */
export function cleanBounty(typed: string, kind: PayKind, balance: number): string {
  const amount = cleanAmount(typed, kind)
  const allowed = Number(amount) > balance ? cleanAmount(String(balance), kind) : amount
  return Number(allowed) >= 1 ? allowed.replace(/^0+/, '') : ''
}

/** A published bounty has been paid already, so only a raise needs the balance. */
export function bountyLimit(published: Bounty, balance: Bounty): number {
  const paid = balance.id === published.id ? published.amount : 0
  return (toCents(balance.amount) + toCents(paid)) / 100
}

/** What changing a published bounty returns (positive) or costs (negative), in the published kind. */
export function adjustment(published: Bounty, chosen: Bounty): number {
  if (published.amount <= 0) return 0
  const kept = chosen.id === published.id ? chosen.amount : 0
  return (toCents(published.amount) - toCents(kept)) / 100
}

export interface FeeOffer {
  openScore: boolean
  openMoney: boolean
  areWalletsOpen: boolean
}

/** The fee that the page starts with: the question's own, as far as the site and the wallets still allow it. */
export function startingFee(
  { look_score_type: id, look_score }: { look_score_type: string; look_score: string },
  { openScore, openMoney, areWalletsOpen }: FeeOffer,
): { kind: PayKind; score: string } {
  const kind = id === TOKEN ? 'token' : id === FREE ? 'free' : 'points'
  const score = id && Number(look_score) > 0 ? cleanAmount(look_score, kind) : ''
  if (kind === 'token' && !openMoney) return { kind: openScore ? 'points' : 'free', score: '' }
  if (kind === 'points' && !openScore) return { kind: 'free', score: '' }
  return { kind: kind === 'token' && !areWalletsOpen ? 'free' : kind, score }
}
