import { asRecord, asText, type DataRecord } from '@/kit/data'
import { flag, number, readAll, record, type RecordOf, text, texts } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'

/** What the app itself reads of a signed-in member. */
const userFields = {
  uid: text,
  id: text,
  nickname: text,
  /** The nickname with the organisation's additions. */
  newName: text,
  real_name: text,
  is_show_dep: flag,
  /** The name shows in red. */
  is_red: flag,
  /** 0 保密, 1 男, 2 女. */
  sex: number,
  signature: text,
  avatar: text,
  avatar_64: text,
  avatar_128: text,
  avatar_256: text,
  user_background: text,
  /** The badge of a certification, and its title. */
  icon: text,
  rztx: siteWord,
  grade: record({ icon: text }),
  exp: number,
  /** Unix seconds. */
  add_time: number,
  /** Has done today's daily sign-in. */
  qiandao: flag,
  draft_count: number,
  is_follow: flag,
  department_department: texts,
  ip_home: record({ region: siteWord }),
}

/** The back-end's user record, with the fields that the app reads converted to their types. */
export type CommunityUser = RecordOf<typeof userFields> & DataRecord

export function readCommunityUser(value: unknown): CommunityUser {
  return { ...asRecord(value), ...readAll(userFields, value) }
}

/** The result of every kind of login. */
export interface LoginSession {
  user: CommunityUser
  /** Sent with every request. */
  token: string
  /** The token's expiry in Unix seconds; "" if it never expires. */
  token_time: number | ''
  /** This login created the account. */
  is_new: boolean
  /** A text to show. */
  info: string
}

export function readLoginSession(data: DataRecord): LoginSession {
  return {
    user: readCommunityUser(data.user),
    token: asText(data.token),
    token_time: readTokenTime(data.token_time),
    is_new: flag(data.is_new),
    info: siteWord(data.info),
  }
}

export function readTokenTime(value: unknown): number | '' {
  return number(value) || ''
}
