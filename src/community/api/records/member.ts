import { flag, given, number, record, type RecordOf, records, text, texts } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { count, id } from './kinds'

const ANONYMOUS = '匿名骑士'

/** A member's own name, or the one that the site gives to whoever stays anonymous. */
export const nickname = (value: unknown): string => (value === ANONYMOUS ? siteWord(value) : text(value))

/** What decides how a member's name shows. */
export const nameFields = {
  uid: id,
  nickname,
  /** As the organisation's directory has it. */
  real_name: text,
  /** Whether the member's real name and department are shown. */
  is_show_dep: given,
  user_position: text,
  /** The title of a certification. */
  rztx: siteWord,
  is_red: given,
}

/** A member as shown in any list row. */
export const authorFields = {
  ...nameFields,
  avatar: text,
  avatar_64: text,
  avatar_128: text,
  /** The frame around the picture. */
  avatar_icon: text,
  /** The badge of a certification. */
  icon: text,
  /** `new_name` starts with the level's number. */
  grade: record({ grade: text, icon: text, new_name: texts }),
  ip_home: record({ region: siteWord }),
  /** Followed by the signed-in member. */
  is_follow: flag,
}
export type PostAuthor = RecordOf<typeof authorFields>

const certifications = records({ rztx: siteWord, name: siteWord })

const followUserFields = {
  ...authorFields,
  signature: text,
  fans: count,
  admin: given,
  all_certification_entity_pc: certifications,
  /** Follows the signed-in member. */
  follow_me: flag,
}
export type FollowUserRow = RecordOf<typeof followUserFields>
export const readFollowUser = record(followUserFields)

const pictureRows = records({ id: text, path: text })

const cardFields = {
  /** This is the signed-in member's own card. */
  is_me: flag,
  is_follow: flag,
  /** The number of posts of all kinds. */
  forum_count: count,
  my_picture: pictureRows,
  visit_history: record({ count, data: records({ uid: id, avatar_35: text, icon: text }) }),
  certification: certifications,
  user: record({
    ...authorFields,
    signature: text,
    user_background: text,
    member_info: record({ status: number }),
    follow: count,
    fans: count,
  }),
}
export type UserCard = RecordOf<typeof cardFields>
export const readUserCard = record(cardFields)
