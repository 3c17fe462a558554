import { number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, infoOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { boardList, boardName } from './records/boardList'
import { authorFields } from './records/member'

// Muting members in a board, and lifting it again.

const reason = records({ id: text, name: siteWord })
const forbiddenFields = {
  reason,
  /** Days. */
  time: records({ id: text, name: siteWord, value: number }),
}
/** What a moderator chooses from when banning a member. */
export type ForbiddenSetting = RecordOf<typeof forbiddenFields>

export const getBanTimeAndReason = () =>
  http.post('/agapi/com/getBanTimeAndReason', {}).then(dataOf(record(forbiddenFields)))

export interface MuteTerms {
  /** The ids of a length and a reason of `ForbiddenSetting`; the reason 0 stands for `other_reason`. */
  time: Id
  prohibit_reason: Id
  other_reason: string
}

export const prohibit = ({
  uid,
  fid,
  time,
  prohibit_reason,
  other_reason,
}: MuteTerms & { uid: Id; fid: Id }) =>
  http.change('/agapi/com/prohibit', { uid, fid, time, prohibit_reason, other_reason }, 'once').then(infoOf)

/** Lifts a mute, by its id. */
export const relieveProhibit = ({ id }: { id: Id }) =>
  http.change('/agapi/com/relieveProhibit', { id }, 'once').then(infoOf)

/** Rejects with the reason when the member may not publish. */
export const isUserProhibit = () => http.post('/agapi/com/isUserProhibit').then(infoOf)

const muteLength = record({ num: text, time_type: text })

const ban = record({
  id: text,
  userInfo: record(authorFields),
  /** In words: "7天". */
  time(value) {
    const { num, time_type } = muteLength(value)
    return siteWord(num + time_type)
  },
  end_time: text,
  forum_name: boardName,
})
export type MuteRecord = ReturnType<typeof ban>

export const getBanUserList = boardList('/agapi/com/getBanUserList', ban)
