import type { DataRecord } from '@/kit/data'
import { refuse } from '../../frame'
import type { World } from '../world'
import { ledger, POINT_KINDS, type PointKind, toCents } from './ledger'
import type { Post } from './post'

/** What bounties and onlookers' fees are paid in. */
export type Coin = PointKind | 'token'

export const COINS: Record<Coin, { id: number; name: string; flag: Coin }> = {
  score: { id: 1, name: POINT_KINDS.score, flag: 'score' },
  fuel: { id: 2, name: POINT_KINDS.fuel, flag: 'fuel' },
  token: { id: 10_000, name: '岚币', flag: 'token' },
}

/** Sent in place of a coin's id when the answers are free to read. */
export const LOOK_FREE = 20_000

export const coinOf = (id: unknown): Coin =>
  Object.values(COINS).find((coin) => coin.id === Number(id))?.flag ?? refuse(400, '请选择积分类型')

type Bounty = Pick<Post, 'award' | 'awardIn'>

export const bountyCoin = ({ awardIn }: Bounty): Coin => awardIn ?? 'score'

/** The bounty that an editor's request offers. */
export function bountyOf({ award_score, award_score_type }: DataRecord): Bounty {
  const award = Number(award_score) > 0 ? Number(award_score) : undefined
  return { award, awardIn: award ? coinOf(award_score_type) : undefined }
}

/** How a changed bounty is settled, in cents: what the asker still owes, and what is refunded. */
export function bountyChange(offered: Bounty, held: Bounty = {}): { owed: number; returned: number } {
  const [wanted, paid] = [toCents(offered.award), toCents(held.award)]
  const kept = bountyCoin(offered) === bountyCoin(held) ? Math.min(wanted, paid) : 0
  return { owed: wanted - kept, returned: paid - kept }
}

/** Gives the asker back a bounty that no answer has won, or a part of it. */
export function returnBounty(world: World, post: Post, cents = toCents(post.award)): void {
  if (!cents || post.acceptedAnswer) return
  const note = { type: 'bountyReturned', info: '悬赏退回' } as const
  ledger(world).of(post.author.uid).credit(bountyCoin(post), cents, note)
}

/** Answers are waiting for the bounty, so the asker can't withdraw the question. */
export const isBountyContested = ({ award, acceptedAnswer, comments, author }: Post): boolean =>
  Boolean(award) && !acceptedAnswer && comments.some((comment) => comment.author !== author)
