import { isChinese, t } from '@/kit/text'
import type { MemberRankEntry } from '@/community/api/rankings'
import { fileAddress } from '@/community/core/appConfig'
import { numFormat } from '@/community/core/format'
import { displayName } from '@/community/ui/author/userNameDisplay'

/** A member as a podium or a row shows them. */
export interface RankedUser {
  uid: string
  avatar: string
  avatar_icon: string
  nickname: string
  score: number | string
  /** The unit after the score. */
  score_name: string
}

/** The field that a ranking goes by. */
export type Measure = 'score' | 'fans' | 'new_fans' | 'today' | 'continuous' | 'accumulate'

function unitOf(entry: MemberRankEntry, measure: Measure): string {
  if (measure === 'score') return entry.score_name
  if (measure === 'today') return ''
  return t(measure === 'fans' || measure === 'new_fans' ? 'rankings.fans' : 'rankings.days', {
    count: entry[measure],
  })
}

/** Some rankings have the member's own fields in the entry, others in its `user`. */
export function toRankedUser(entry: MemberRankEntry, measure: Measure): RankedUser {
  const { uid, user } = entry
  return {
    uid,
    avatar: fileAddress(entry.avatar_128 || entry.avatar || user.avatar),
    avatar_icon: entry.avatar_icon || user.avatar_icon,
    nickname: user.is_show_dep ? displayName({ user }) : entry.nickname || user.nickname,
    score: entry[measure],
    score_name: unitOf(entry, measure),
  }
}

/** What a place on the podium has room for. */
const MAX_EXACT_DIGITS = 7

/**
 * In English a thousand is "1k" already, so that neighbours in a ranking would look equal. Where there is room, no score
 * is shortened.
 */
export function scoreText({ score }: Pick<RankedUser, 'score'>, hasRoom = false): string {
  const isExact = !isChinese.value && /^\d+$/.test(String(score)) && String(score).length <= MAX_EXACT_DIGITS
  if (isExact) return Number(score).toLocaleString('en-US')
  return hasRoom ? String(score) : numFormat(score)
}
